#pragma once

#include "sampleshop/json_fwd.h"
#include "sampleshop/shapes/viewer.h"

namespace sampleshop {

Json productShape(const Viewer &viewer, const Item &item); // An entry of a list.
Json productShapes(const Viewer &viewer, const QList<const Product *> &products);
Json shortProductShape(const Viewer &viewer, const Item &item);

// Parts that other shapes have, too.
Json starsShape(const Ratings &ratings);
QString discountText(const Quote &quote); // "7.5"
void addPriceRange(Json &shape, const Viewer &viewer, const Item &item); // Only if its variants differ in price.

}
