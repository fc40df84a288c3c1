#pragma once

#include "base/action.h"
#include "features/product/rows/single_product_base_cell.h"

class VLTextField;
struct ProductV2;

// What the customer pays, and how many they want. Goods with variants have their quantity in the variants' panel.
class PriceAndQuantityCell : public SingleProductBaseCell {
public:
    PriceAndQuantityCell(const ProductV2 &product, Action<int> didChangeQuantity);
    ~PriceAndQuantityCell() override;

    void setPrice(const QString &text) { priceLabel_->setText(text); }
    void setQuantity(int quantity);

private:
    void addPrices(const ProductV2 &product, double right);
    void addPaperBookPrice(const QString &price);

    const Ref<ui::Label> priceLabel_ = make<ui::Label>(QRectF(), "", 20, Palette::red);
    Ref<VLTextField> quantityTextField_; // Null if it has none.
};
