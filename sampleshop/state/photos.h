#pragma once

#include <QString>

namespace sampleshop {

class World;

QString photoType(const QByteArray &bytes); // "image/jpeg" or "image/png", by how they begin. Null for all else.
QString keepPhoto(World &world, const QByteArray &bytes); // Gives the path at which it is served from now on.

}
