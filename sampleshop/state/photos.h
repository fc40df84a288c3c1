#pragma once

#include <QString>

namespace sampleshop {

class World;

QString keepPhoto(World &world, const QByteArray &jpeg); // Gives the path at which it is served from now on.

}
