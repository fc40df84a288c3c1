#pragma once

#include "sampleshop/catalogue/product.h"
#include "sampleshop/json_fwd.h"

namespace sampleshop {

// The count is that of its products in the list at hand.
Json categoryShape(const Category &category, qsizetype count);
Json brandShape(const Brand &brand, qsizetype count);

}
