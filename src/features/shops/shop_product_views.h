/*
 * Declares the two views that make up a shop's product list: a bar that reports the chosen order
 * by its key, and a row that shows one product. Neither loads a list itself; the owner supplies
 * products and reacts to the key.
 */
#pragma once

#include "cms/components/small_views.h"
#include "core/images/url_image_view.h"
#include "kit/palette.h"
#include "services/content/shop_service.h"
#include "ui/controls/button.h"
#include "ui/tables/table_cell.h"
#include "ui/views/label.h"

// The five orders of a shop's list. Each has one direction.
class SortTabView : public ui::View {
public:
    // Public so that a list's first request can use the same key as the tab marked at the start.
    static constexpr auto FirstSort = "sale";

    explicit SortTabView(Action<const QString & /*key*/> didSelectSort);

private:
    void choose(int index);

    QList<Ref<ui::Button>> tabs_;
    // Five marks of 64 fill the bar's 320, and 37 + 2 = 39 puts the mark on its lower edge.
    const Ref<ui::View> slideMark_ = make<ui::View>(QRectF(0, 37, 64, 2));
};

class ShopProductCell : public ui::TableCell {
public:
    // Leaves 10 above and below the picture, which is 90 high.
    static constexpr double Height = 110;

    ShopProductCell();

    void setCellData(const Shared<Storeproduct> &product);

private:
    const Ref<VLURLImageView> picture_ = make<VLURLImageView>(QRectF(15, 10, 90, 90));
    const Ref<ui::Label> nameLabel_ = make<ui::Label>(QRectF(115, 15, 195, 40), "", 14, Palette::ink);
    const Ref<ui::Label> priceLabel_ = make<ui::Label>(QRectF(113, 60, 200, 20), "", 15, Qt::red);
    const Ref<CMSStarView> stars_ = make<CMSStarView>(QRectF(115, 85, 86, 13));
    const Ref<ui::Label> reviewCountLabel_ = make<ui::Label>(QRectF(207, 81.5, 50, 20), "", 13, Palette::mid);
};
