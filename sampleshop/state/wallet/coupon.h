#pragma once

#include "sampleshop/units.h"

#include <optional>

namespace sampleshop {

// One that a customer owns.
struct Coupon {
    QString number; // Clients know a merchant's coupon by its length of 40 or more.
    QString name;
    Fen value = 0;
    Fen leastSpent = 0;
    std::optional<Id> seller; // Without one it is good everywhere.
    Time begins = 0;
    Time ends = 0;
    Id usedFor = 0; // An order.
    Id category = 0; // Only its products count; 0 for all.
    Id offer = 0; // Of the club, if it comes from one.
    QString source = {};

    bool isUsableAt(Time now) const { return usedFor == 0 && begins <= now && now < ends; }
};

}
