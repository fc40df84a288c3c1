#pragma once

#include "sampleshop/json_fwd.h"
#include "sampleshop/shapes/viewer.h"

namespace sampleshop {

struct Order;
struct Package;

Id sequenceIdOf(const Package &package); // By which clients name a pending order. Never 0.

// A draft, or an order that has just been placed, with at least one package. It serves both forms that clients read.
Json settlementShape(const Viewer &viewer, const Order &order);
Json deliveriesShape(const Viewer &viewer, const Order &order, const Package &package);
Json paymentsShape(const Viewer &viewer, const Order &order);

}
