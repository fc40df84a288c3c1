/*
 * Turns a region, or a change to one, into JSON.
 */
#pragma once

#include "sampleshop/catalogue/regions.h"
#include "sampleshop/json_fwd.h"

namespace sampleshop {

Json regionShape(const Region &region);
Json regionChangeShape(const RegionChange &change);

}
