#pragma once

namespace sampleshop {

class World;

void addPastOrders(World &world); // The orders of "data/orders.json".

}
