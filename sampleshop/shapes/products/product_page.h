#pragma once

#include "sampleshop/json_fwd.h"
#include "sampleshop/shapes/viewer.h"

namespace sampleshop {

// Everything on a product's page. A variant has the page of its product, with its own pictures.
Json productPageShape(const Viewer &viewer, const Item &item);

// Products of the same top category; the same ones each time for one purpose. All of them can be bought.
QList<const Product *> companionsOf(const World &world, const Product &product, const char *purpose, int count);

}
