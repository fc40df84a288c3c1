#pragma once

#include "sampleshop/json_fwd.h"
#include "sampleshop/shapes/viewer.h"

namespace sampleshop {

struct Cart;

Json cartShape(const Viewer &viewer, const Cart &cart);
Json shortCartShape(const Viewer &viewer, const Cart &cart, int addedCount); // What a change is answered with.

}
