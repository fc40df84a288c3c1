/*
 * Shows a product with its cover on the left and a column of name, price and stars with the review
 * count beside it. The views are made once with fixed frames, except for the stars, which get
 * theirs at an update.
 */
#pragma once

#include "core/images/image_view.h"
#include "kit/controls/star_views.h"
#include "kit/palette.h"
#include "ui/tables/table_cell.h"
#include "ui/views/label.h"

struct CommonProduct;

// One product in a row of its own, with its rating.
class SearchResultProductCell : public ui::TableCell {
public:
    // The cover is 90 high, with 10 above it and 10 below.
    static constexpr double Height = 110;

    SearchResultProductCell();
    void show(const CommonProduct &product) { updateProduct(product); }
    void updateProduct(const CommonProduct &product);

private:
    const Ref<VLImageView> cover_ = make<VLImageView>(QRectF(15, 10, 90, 90));
    const Ref<ui::ImageView> ebookBadge_ = make<ui::ImageView>(QRectF(55, 69, 25, 25), "ebookSignList");
    const Ref<ui::Label> titleLabel_ = make<ui::Label>(QRectF(115, 10, 190, 40), "", 14, Palette::ink);
    const Ref<ui::Label> priceLabel_ = make<ui::Label>(QRectF(115, 55, 200, 16), "", 14, Palette::red);
    const Ref<StarsView> stars_ = make<StarsView>();
    const Ref<ui::Label> reviewCountLabel_ = make<ui::Label>(QRectF(175, 71, 100, 16), "", 12, Palette::mid);
};
