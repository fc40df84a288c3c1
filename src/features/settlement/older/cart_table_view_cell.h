#pragma once

#include "core/images/image_view.h"
#include "kit/labels/lined_labels.h"
#include "kit/palette.h"
#include "services/trade/cart_info.h"
#include "ui/controls/button.h"
#include "ui/entry/text_field.h"
#include "ui/tables/table_cell.h"

// The rows of the older cart and settlement screens.

// A product, a gift or a trade-up, with its quantity. While the table is editing, that can be typed.
class CartTableViewCell : public ui::TableCell, public ui::TextDelegate {
public:
    static constexpr double Height = 88;

    struct Host {
        Action<const QString & /*id*/, const QString & /*quantity*/> editCell = {};
        Action<const QString & /*id*/> collect = {};
    };

    CartTableViewCell();

    void setHostController(const Host &host) { host_ = host; } // Spare.
    void setNewCartItem(const CommonProduct &product);
    void setNewCartItemChooseOrder(const CommonProduct &product); // With the line's sum.
    void setGiftProduct(const GiftProduct &gift);
    void setExchangeProduct(const ExchangeProduct &tradeUp);

private:
    void setExtra(
        const QString &id, const QString &kind, const QString &name, const QString &price, const QString &count);
    void placeParts(EditState state);

    void willTransitionToState(EditState state) override { placeParts(state); }
    void didChangeText(ui::TextField &) override { host_.editCell(id_, txtField_->text()); }

    Host host_;
    QString id_;
    bool isGift_ = false;

    const Ref<VLImageView> productImageView_ = make<VLImageView>(QRectF(6, 12, 64, 64));
    const Ref<ui::Label> labelName_ = make<ui::Label>(QRectF(), "", ui::bold(14), Palette::ink);
    const Ref<ui::Label> labelPrice_ = make<ui::Label>(QRectF(), "", ui::bold(14), Palette::red);
    const Ref<ui::TextField> txtField_ = make<ui::TextField>();
    const Ref<ui::Button> btnWish_ = make<ui::Button>(QRectF(234, 26, 48, 35), "收藏", 14);
    const Ref<ui::ImageView> arrow_ = make<ui::ImageView>(QRectF(301, 38, 8, 12), "arrow");
};

// A badge and a sentence, which lead to what a promotion offers.
class PromotionEntryCell : public ui::TableCell {
public:
    static constexpr double Height = 39;

    PromotionEntryCell();

protected:
    void show(const QString &promotionType, const QString &text);

private:
    const Ref<ui::ImageView> indicatorImg_ = make<ui::ImageView>(QRectF(12, 12, 50, 15));
    const Ref<ui::Label> promoLabel_ = make<ui::Label>(QRectF(70, 10, 225, 20), "", ui::bold(14), Palette::orange);
};

struct GiftListEntryCell : PromotionEntryCell {
    void setTipText(const PromotionType &promotion); // Spare.
};

struct PromoCollectEntryCell : PromotionEntryCell {
    // Spare.
    void setPromoCollect(const PromoCollectV2 &promotion) { show(promotion.promotion_type, promotion.promo_msg); }
};

// A gift or a trade-up that can be chosen. Whoever wants the tap listens to its button.
class GiftProductListCell : public ui::TableCell {
public:
    static constexpr double Height = 88;

    GiftProductListCell();

    ui::Button &actionButton() const { return *actionButton_; }
    void setGiftProduct(const GiftProduct &gift);
    void setExchangeProduct(const ExchangeProduct &tradeUp);
    void setGiftAtProductPage(const QString &gift_name, const QString &gift_sale_price);

private:
    void setButton(const QString &selected, const QString &stock, QColor chosenTitleColor);

    const Ref<VLImageView> productImageView_ = make<VLImageView>(QRectF(6, 12, 64, 64));
    const Ref<ui::Label> labelName_ = make<ui::Label>(QRectF(77, 7, 165, 46), "", ui::bold(14), Palette::ink);
    const Ref<StrikeThroughLabel> labelPrice_
        = make<StrikeThroughLabel>(QRectF(77, 55, 165, 21), "", ui::bold(14), Palette::red);
    const Ref<ui::Button> actionButton_ = make<ui::Button>(QRectF(250, 26, 60, 30), "", 14);
};
