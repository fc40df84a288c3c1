#pragma once

#include "sampleshop/units.h"

#include <optional>

namespace sampleshop {

// One that a customer owns.
struct Coupon {
    QString number;
    QString name;
    Fen value = 0;
    Fen leastSpent = 0;
    std::optional<Id> seller; // Without one it is good everywhere.
    Time begins = 0;
    Time ends = 0;
    Id usedFor = 0; // An order.
};

}
