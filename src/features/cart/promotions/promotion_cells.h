#pragma once

#include "core/images/image_view.h"
#include "kit/labels/lined_labels.h"
#include "kit/palette.h"
#include "services/trade/cart_info.h"
#include "ui/tables/table_cell.h"

// The rows that stand above and below the products of one promotion.

// A gift or a trade-up. The server names their fields differently.
struct CartGift {
    static CartGift of(const GiftProduct &gift);
    static CartGift of(const ExchangeProduct &tradeUp);

    bool isTradeUp = false;
    QString id, name, picture, originalPrice, exchangePrice, count;
    bool isInStock = false;
    bool isChosen = false; // As far as the server knows.
};

// "数码满 500 减 80，还差 72 元"
class CollectPromotionCell : public ui::TableCell {
public:
    static constexpr double Height = 44;

    CollectPromotionCell();
    void show(const PromoCollectV2 &promotion);

private:
    const Ref<ui::ImageView> badge_ = make<ui::ImageView>(QRectF(15, 13, 55, 18));
    const Ref<ui::Label> message_ = make<ui::Label>(QRectF(80, 0, 203, Height), "", 12, Palette::mid);
};

class ChosenGiftCell : public ui::TableCell {
public:
    static constexpr double Height = 70;

    ChosenGiftCell();
    void show(const PromotionType &choice);

private:
    const Ref<VLImageView> picture_ = make<VLImageView>(QRectF(63, 10, 50, 50));
    const Ref<ui::Label> name_ = make<ui::Label>(QRectF(123, 9, 145, 29), "", 12, Palette::ink);
    const Ref<StrikeThroughLabel> price_ = make<StrikeThroughLabel>(QRectF(123, 43, 145, 15), "", 12);
    const Ref<ui::Label> count_ = make<ui::Label>(QRectF(270, 35, 35, 20), "", 12, Palette::mid);
};

// Leads to the panel with the gifts or trade-ups.
class GiftChoiceCell : public ui::TableCell {
public:
    static constexpr double Height = 39;

    GiftChoiceCell();
    void show(const PromotionType &choice);

private:
    const Ref<ui::ImageView> badge_ = make<ui::ImageView>(QRectF(48, 10.5, 55, 18));
    const Ref<ui::Label> message_ = make<ui::Label>(QRectF(113, 0, 175, Height), "", 12, Palette::mid);
};

// The gifts that all come along with a product.
class FixedGiftsCell : public ui::TableCell {
public:
    static double heightFor(const CommonProduct &product);

    FixedGiftsCell();
    void show(const CommonProduct &product);

private:
    const Ref<ui::ImageView> badge_ = make<ui::ImageView>(QRectF(48, 10.5, 55, 18));
    const Ref<View> lines_ = make<View>();
};
