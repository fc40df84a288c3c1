#pragma once

#include "sampleshop/units.h"

namespace sampleshop {

struct Review {
    Id id = 0;
    Id product = 0;
    Id customer = 0;
    Id order = 0;
    int stars = 5; // 5 is the best. On the wire it is the other way round.
    QString title;
    QString body;
    Time written = 0;
};

}
