#pragma once

#include "sampleshop/json_fwd.h"
#include "sampleshop/search/words.h"

namespace sampleshop {

class Viewer;

Products productsOf(const Seller &seller, const QString &keyword = {});

Json sellerRatingsShape(const Seller &seller); // Its own, and how they compare with the average.
Json sellerServicesShape(const Seller &seller); // What it promises.
Json sellerShape(const Viewer &viewer, const Seller &seller); // Who it is, with both of these.

}
