#pragma once

#include "sampleshop/json_fwd.h"
#include "sampleshop/search/selection.h"

// The ways to narrow a list, each with the number of its products that would be left. None leads to an empty list.
namespace sampleshop::Facets {

Json categories(const Products &products, const Category *parent); // Null gives the top ones.
Json brands(const Products &products);
Json attributes(const Products &products);
Json priceBands(const Products &products, const Viewer &viewer);

}
