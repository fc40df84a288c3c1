#pragma once

#include "sampleshop/json_fwd.h"
#include "sampleshop/shapes/viewer.h"

// The parts of a product's page that say what can be had, and for how much.
namespace sampleshop {

Json offerShape(const Viewer &viewer, const Product &product); // Prices and promotions.
Json shopPromotionShape(const Viewer &viewer, const Product &product); // Null unless its merchant runs one.
Json variantsShape(const Viewer &viewer, const Product &product);
Json stockShape(const Viewer &viewer, const Item &item);

}
