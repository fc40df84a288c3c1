#pragma once

#include "sampleshop/units.h"

#include <QStringList>

namespace sampleshop {

// What a device has done in the shake game.
struct Shaking {
    QList<Time> draws;
    QStringList unboundCoupons; // Their captchas.
};

}
