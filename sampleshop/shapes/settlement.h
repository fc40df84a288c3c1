#pragma once

#include "sampleshop/json_fwd.h"
#include "sampleshop/shapes/viewer.h"

namespace sampleshop {

struct Order;
struct Package;
enum class Payment;

Id sequenceIdOf(const Package &package); // By which clients name a pending order. A merchant's id; never 0.
int payTypeOf(Payment payment); // Clients take 0 for cash on delivery.

// A draft, or an order that has just been placed, with at least one package. It serves both forms that clients read.
Json settlementShape(const Viewer &viewer, const Order &order);
Json deliveriesShape(const Viewer &viewer, const Order &order, const Package &package);
Json paymentsShape(const Viewer &viewer, const Order &order);

}
