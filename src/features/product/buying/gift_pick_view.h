#pragma once

#include "core/images/image_view.h"
#include "features/product/buying/buy_product_view.h"
#include "features/product/buying/buying_parts.h"
#include "kit/labels/lined_labels.h"
#include "kit/palette.h"
#include "services/product/promo_model.h"
#include "ui/tables/table_view.h"

bool isInStock(const GiftExchangeProductInProductPage &gift);

class SingleGiftCell : public ui::TableCell {
public:
    static constexpr double Height = 84;

    SingleGiftCell();
    void bindPromotionProduct(const GiftExchangeProductInProductPage &gift, bool isChosen);
    void hideSelectButton() { selectMark_->setHidden(true); }

private:
    const Ref<VLImageView> giftImageView_ = make<VLImageView>(QRectF(BuyingPanel::Margin, 12, 60, 60));
    const Ref<ui::Label> giftNameLabel_ = make<ui::Label>(QRectF(85, 13, 142, 36), "", 14, Palette::ink);
    const Ref<StrikeThroughLabel> giftPriceLabel_
        = make<StrikeThroughLabel>(QRectF(85, 54, 100, 16), "", 12, Palette::mid);
    const Ref<ui::Label> outOfStockLabel_ = make<ui::Label>(QRectF(187, 54, 40, 16), "缺货", 12, Palette::orange);
    const Ref<ui::ImageView> selectMark_ = make<ui::ImageView>(QRectF(237, 33, 18, 18));
};

// The panel with a promotion's gifts or trade-ups, made for one showing. Its owner slides it in, and closes it once it
// is confirmed.
class GiftPickView : public ui::View, public ui::TableDataSource {
public:
    struct Actions {
        Action<const QString &> didChoose; // With the gift's id.
        Action<> confirm; // The button that only EnterType::BuyNow has.
    };

    // The gift with the id `giftId`, if the promotion has it, shows as chosen.
    GiftPickView(const PromoModelV2 &promotion, const QString &giftId, EnterType type, const Actions &actions);

private:
    int numberOfRows(ui::TableView &, int) override { return gifts_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    const Records<GiftExchangeProductInProductPage> gifts_;
    const Action<const QString &> didChoose_;
    QString giftId_;
    const Ref<ui::TableView> tableView_ = make<ui::TableView>();
    const Ref<ui::Button> confirmButton_;
};
