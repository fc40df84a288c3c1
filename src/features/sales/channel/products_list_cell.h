/*
 * Declares a table row of two product cards that share one tap action. The row passes its products
 * on, and each card keeps its own.
 */
#pragma once

#include "base/action.h"
#include "base/value.h"
#include "core/images/url_image_view.h"
#include "kit/labels/lined_labels.h"
#include "ui/tables/table_cell.h"

// One product of a channel.
class ProductView : public ui::View {
public:
    ProductView(QPointF corner, bool showsName, Action<const Value &> chosen);

    void setViewWithProduct(const Value &product); // Without one it hides.

private:
    // Kept from the last fill, to be handed to the action on a tap.
    Value product_;
    const Ref<VLURLImageView> productImageView_ = make<VLURLImageView>(QRectF(0, 0, 145, 145));
    const Ref<ui::Label> productNameLbl_;
    const Ref<ui::Label> priceLbl_;
    const Ref<VLStrikeLabel> markPrice_Lab_;
};

class ProductsListCell : public ui::TableCell {
public:
    // Whether names show is fixed here for both cards, as it decides their height.
    ProductsListCell(bool showsNames, Action<const Value &> chosen);

    void setViewWithProduct(const Value &left, const Value &rightProduct);

private:
    const Ref<ProductView> left_;
    const Ref<ProductView> right_;
};
