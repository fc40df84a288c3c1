#pragma once

#include "features/product/rows/row_plan.h"
#include "features/product/rows/single_product_base_cell.h"
#include "kit/products/product_item_view.h"

// The first products of one of the page's recommendations, two side by side. A tap on one opens it.
class GridCell : public SingleProductBaseCell, public ProductItemViewDelegate {
public:
    static QString headingOf(RowKind kind);

    GridCell(RowKind kind, const ProductPageContent &page);

private:
    void display() override; // Pictures are fetched only when the customer has come this far.
    void productItemViewDidSelected(ProductItemView &tile) override;

    const RowKind kind_;
    const QString mainProductId_;
    Records<CommonProduct> products_;
};
