/*
 * Fills a two-column row, in which row n shows products 2n and 2n + 1; the favourites' variant
 * differs in tile style and background.
 */
#include "kit/products/product_list_cell.h"

#include "kit/palette.h"

VLProductListCell::VLProductListCell(ProductItemView::Style style)
    : left_(make<ProductItemView>(QPointF(10, 10), style))
    , right_(make<ProductItemView>(QPointF(165, 10), style))
{
    setBackground(Palette::gridGround);
    setSelectionColor(Palette::clear);
    content().add(left_);
    content().add(right_);
}

void VLProductListCell::updateView(
    const Records<CommonProduct> &products, int row, Weak<ProductItemViewDelegate> delegate)
{
    int index = 2 * row;
    for (const auto &tile : { left_, right_ }) {
        tile->setInfo(products.value(index++));
        // Hides a tile that gets no product: with 5 products, row 2 shows number 4 alone on the
        // left.
        tile->setHidden(!tile->info());
        tile->setDelegate(delegate);
    }
}

VLWishListCell::VLWishListCell()
    : VLProductListCell(ProductItemView::Style::WishList)
{
    setBackground(Palette::mist);
}
