#pragma once

#include "sampleshop/state/account/address.h"

#include <QList>

#include <optional>

namespace sampleshop {

struct PickUpPoint {
    Id id = 0;
    Id town = 0;
    QString name;
    QString street;
};

// Two in the address's town, then those of the first other towns of its city.
QList<PickUpPoint> pickUpPointsNear(const Regions &regions, const Address &address);
std::optional<PickUpPoint> pickUpPointOf(const Regions &regions, const Address &address, Id chosen); // 0: the first.

}
