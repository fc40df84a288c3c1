#pragma once

#include "sampleshop/pages/page.h"

namespace sampleshop {

class Viewer;
struct Order;

Html checkoutView(const Viewer &viewer, const Order &draft); // With a hidden sheet for each thing that can be chosen.
Html placedView(const Order &order);
QString payLink(const Order &order); // Empty if nothing waits for payment.

}
