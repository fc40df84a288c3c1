/*
 * Declares two table cells whose subviews are made together with the cell, at fixed frames, and
 * stay for its whole life. Later calls change just what those views show.
 */
#pragma once

#include "core/images/image_view.h"
#include "kit/palette.h"
#include "ui/controls/spinner.h"
#include "ui/tables/table_cell.h"
#include "ui/views/label.h"

struct CommonProduct;

// A favourite, with its price and whether it can be had.
class MyWishTableCell : public ui::TableCell {
public:
    // The picture fits it exactly: 10 above, 80 of picture, 10 below.
    static constexpr double Height = 100;

    MyWishTableCell();
    void bindCommonProduct(const CommonProduct &product);

private:
    const Ref<VLImageView> productImage_ = make<VLImageView>(QRectF(15, 10, 80, 80));
    // Lies over the picture's lower right: the picture ends at y = 90, the mark runs from 69 to
    // 94.
    const Ref<ui::ImageView> ebookLabel_ = make<ui::ImageView>(QRectF(55, 69, 25, 25), "ebookSignList");
    const Ref<ui::Label> nameLabel_ = make<ui::Label>(QRectF(105, 8, 200, 40), "", ui::bold(14), Palette::ink);
    const Ref<ui::Label> priceLabel_ = make<ui::Label>(QRectF(105, 48, 170, 16), "", 14, Palette::ink);
    // Has no colour here because binding picks one by stock.
    const Ref<ui::Label> stateLabel_ = make<ui::Label>(QRectF(105, 72, 70, 16), "", 14);
};

// The row below the favourites, while the server has more.
class MyWishMoreCell : public ui::TableCell {
public:
    MyWishMoreCell();
    void setLoading(bool isLoading);

private:
    const Ref<ui::Label> label_ = make<ui::Label>(QRectF(0, 0, 320, 90), "", ui::bold(16), Palette::dark);
    const Ref<ui::Spinner> indicator_ = make<ui::Spinner>();
};
