#pragma once

#include "sampleshop/json_fwd.h"
#include "sampleshop/shapes/viewer.h"

namespace sampleshop {

struct Order;
struct OrderLine;
struct Package;

Json orderGroupShape(const Viewer &viewer, const Order &order); // An entry of a list, with all its packages.
Json orderDetailShape(const Viewer &viewer, const Order &order, const Package &package);
Json parcelShape(const Order &order, const Package &package); // An entry of the list of parcels.
Json trackingShape(const Viewer &viewer, const Order &order, const Package &package);
Json taskResultShape(const Order &order); // What placing it has earned.

QString lineName(const OrderLine &line); // With colour and size.

}
