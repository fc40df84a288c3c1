#pragma once

namespace sampleshop {

class World;

void addPastOrders(World &world); // The orders and coupons of "data/orders.json".

}
