/*
 * Lays out a product list in rows of two: rowsFor() gives the number of rows, and updateView()
 * fills one of them from the same list.
 */
#pragma once

#include "kit/products/product_item_view.h"
#include "ui/tables/table_cell.h"

// Two products side by side.
class VLProductListCell : public ui::TableCell {
public:
    // The tiles start at 10 and are 209 high, which leaves 1 below.
    static constexpr double Height = 220;

    explicit VLProductListCell(ProductItemView::Style style = ProductItemView::Style::List);

    // Rounds up, so that an odd product still gets a row: 5 products make 3 rows.
    static int rowsFor(const Records<CommonProduct> &products) { return (products.size() + 1) / 2; }
    void updateView(const Records<CommonProduct> &products, int row, Weak<ProductItemViewDelegate> delegate);

private:
    const Ref<ProductItemView> left_;
    const Ref<ProductItemView> right_;
};

class VLWishListCell : public VLProductListCell {
public:
    VLWishListCell();
};
