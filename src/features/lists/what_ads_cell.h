#pragma once

#include "kit/palette.h"
#include "kit/products/product_list_cell.h"

// Two advertised products, set off by a darker ground.
class VLproductListWhatAdsCell : public VLProductListCell {
public:
    VLproductListWhatAdsCell() { setBackground(Palette::grey(228)); }
};
