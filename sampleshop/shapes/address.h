/*
 * Declares the JSON form of an address; World need only be named here.
 */
#pragma once

#include "sampleshop/json_fwd.h"
#include "sampleshop/state/account/address.h"

namespace sampleshop {

class World;

Json addressShape(const World &world, const Address &address);

}
