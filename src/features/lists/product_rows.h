#pragma once

#include "kit/products/product_list_cell.h"

// The rows of a table of products: two in each, and below them one that stands for the next page.
struct ProductRows {
    static constexpr double LoadMoreHeight = 35;

    int count() const { return products.isEmpty() ? 0 : VLProductListCell::rowsFor(products) + 1; }
    bool isLoadMore(ui::IndexPath path) const { return path.row >= VLProductListCell::rowsFor(products); }
    double height(ui::IndexPath path) const { return isLoadMore(path) ? LoadMoreHeight : VLProductListCell::Height; }

    const Records<CommonProduct> &products;
};
