#include "features/cart/promotions/promotion_cells.h"

#include "core/support/money.h"
#include "core/support/utilities.h"
#include "features/cart/cart_parts.h"
#include "kit/products/price_text.h"
#include "kit/products/promotion_badge.h"
#include "kit/view_parts.h"

using namespace CartParts;

static constexpr double GiftLineHeight = 24;

CartGift CartGift::of(const GiftProduct &gift)
{
    return { false, gift.g_p_id, gift.g_p_name, gift.image_url, gift.g_o_price, {}, gift.gift_count,
        integerOf(gift.gift_stock) != 0, integerOf(gift.selected) != 0 };
}

CartGift CartGift::of(const ExchangeProduct &tradeUp)
{
    return { true, tradeUp.gift_id, tradeUp.gift_name, tradeUp.image_url, tradeUp.gift_original_price,
        tradeUp.gift_exchange_price, tradeUp.gift_count, integerOf(tradeUp.gift_stock) != 0,
        integerOf(tradeUp.selected) != 0 };
}

CollectPromotionCell::CollectPromotionCell()
{
    setSelectionColor(Palette::line);
    content().add(badge_);
    content().add(message_).setLines(2);
    addArrow(content(), 16);
    addBottomLine(*this, Line::Inset);
}

void CollectPromotionCell::show(const PromoCollectV2 &promotion)
{
    badge_->setImage(promotionBadge(promotion.promotion_type));
    message_->setText(promotion.promo_msg);
}

ChosenGiftCell::ChosenGiftCell()
{
    setSelectionColor(Palette::clear);
    content().add(picture_).setFit(ui::ImageView::Whole);
    content().add(name_).setLines(2);
    name_->setAlignment(Qt::AlignTop);
    content().add(price_);
    content().add(count_).setAlignment(Qt::AlignRight);
    addBottomLine(*this, Line::Inset);
}

void ChosenGiftCell::show(const PromotionType &choice)
{
    const CartGift gift = choice.gift_product ? CartGift::of(*choice.gift_product) : CartGift::of(*choice.exch_product);
    picture_->setImageURL(gift.picture);
    name_->setText((gift.isTradeUp ? "【换购】" : "【赠品】") + gift.name);
    price_->setText(
        gift.isTradeUp ? moneyText(gift.exchangePrice, Yuan::WideSpaced) : spacedPriceText(gift.originalPrice));
    price_->setTextColor(gift.isTradeUp ? Palette::red : Palette::ink);
    price_->setStrikeThroughEnabled(!gift.isTradeUp);
    count_->setText(" X" + gift.count);
}

GiftChoiceCell::GiftChoiceCell()
{
    setSelectionColor(Palette::line);
    content().add(badge_);
    content().add(message_);
    addArrow(content(), 13);
    addBottomLine(*this, Line::Full);
}

void GiftChoiceCell::show(const PromotionType &choice)
{
    badge_->setImage(promotionBadge(choice.promoType));
    message_->setText(QString("购买本商品可以选择%1件%2")
                          .arg(choice.promoQuantity, Utilities::promotionTextForType(choice.promoType)));
}

double FixedGiftsCell::heightFor(const CommonProduct &product)
{
    return GiftChoiceCell::Height + GiftLineHeight * product.gift_list.count() + 10;
}

FixedGiftsCell::FixedGiftsCell()
{
    setSelectionColor(Palette::clear);
    content().add(badge_);
    content().add(
        make<ui::Label>(QRectF(113, 0, 192, GiftChoiceCell::Height), "购买本商品赠送以下商品", 12, Palette::mid));
    content().add(lines_).setY(GiftChoiceCell::Height);
    addBottomLine(*this, Line::Full);
}

void FixedGiftsCell::show(const CommonProduct &product)
{
    badge_->setImage(promotionBadge(product.promotion_type));
    lines_->removeSubviews();
    lines_->setSize({ Width, GiftLineHeight * product.gift_list.count() });
    double y = 0;
    for (const Value &gift : product.gift_list.elements()) {
        const QString count = gift["gift_stock"].integer() != 0 ? "X" + gift["gift_count"].text() : "暂时缺货";
        lines_->add(make<ui::Label>(QRectF(48, y, 200, 14), "[赠品]" + gift["gift_name"].text(), 12, Palette::dark));
        addLabel(*lines_, { 255, y, 50, 14 }, count, 12, Palette::dark, Qt::AlignRight);
        y += GiftLineHeight;
    }
}
