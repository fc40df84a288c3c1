#pragma once

#include "sampleshop/units.h"

namespace sampleshop {

struct Customer {
    Id id = 0;
    QString name; // To log in with.
};

}
