/*
 * Turns one cart entry of the server into a product record and answers what the cart needs to know
 * of it: whether it can be ticked, which price applies, what comes along and what it costs in all.
 * `from` does the building: it reads the plain fields first, then derives the variant texts, the
 * gifts and the price from them. The other functions only read a product; sumOf relies on the
 * real_price that `from` has decided for checkable ones.
 */
#include "services/trade/cart_product.h"

#include "core/request/identity.h"

namespace CartProduct {

bool isCheckable(const CommonProduct &product)
{
    return integerOf(product.checkable) == 1 && integerOf(product.is_ebook) == 0;
}

bool paysPhonePrice(const CommonProduct &product)
{
    // A phone price counts only if it is above zero and really lower: 45 against 50 does, 0 or 50
    // doesn't.
    const double phonePrice = realOf(product.mobile_exclusive_price);
    return phonePrice > 0 && phonePrice < realOf(product.price);
}

bool isOfPartner(const CommonProduct &product)
{
    // A null string equals an empty one in Qt, so without the first test a product lacking a shop
    // id would match an empty prefix.
    return !product.shop_id.isNull() && product.shop_id == Client::prefix(Prefix::PartnerShopId);
}

bool isCollected(const CommonProduct &product, const RecordDict<PromoCollectV2> &promotions)
{
    return integerOf(product.promotion_type) > 0 && promotions.contains(product.promotion_id);
}

qint64 countOf(const QString &text)
{
    constexpr qint64 Most = 999'999'999; // Fits any server's integer.
    // The limit also lets sumUp multiply two counts without overflow. "2000000000" becomes
    // 999999999.
    return std::clamp(integerOf(text), -Most, Most);
}

// Makes two texts of the same attributes. Colour red and size L give "red / L" without names, and
// "colour：red    size：L    " with them. If there is no list, both fields stay as they were.
static void describeVariant(CommonProduct &product, const Value &attributes)
{
    if (!attributes.isList())
        return;
    QStringList values;
    // Emptied first, because the loop only appends.
    product.hasName_prod_sale_attrib_string = "";
    for (const Value &attribute : attributes.elements()) {
        values.append(attribute["self_attr_value_name"].text());
        product.hasName_prod_sale_attrib_string
            += QString("%1：%2    ").arg(attribute["attr_name"].text(), values.last());
    }
    product.prod_sale_attrib_string = values.join(" / ");
}

template <class Gift>
static Records<Gift> giftsFrom(const Value &list, const QString &mainProductId, const QString &count)
{
    const Records<Gift> gifts = recordsFrom<Gift>(list);
    for (const auto &gift : gifts) {
        gift.edit().mp_id = mainProductId;
        gift.edit().gift_count = count;
    }
    return gifts;
}

// The promotion type decides which of three fields receives the list; with other types, none is
// filled. The plain fields must be read by now, as the gifts take over the product's id and, for a
// gift of choice, its count.
static void assembleGiftList(CommonProduct &product, const Value &list)
{
    switch (integerOf(product.promotion_type)) {
    case GiftPromotion::GiftOfChoice: // One for each piece, whatever count the server names.
        product.gifts = giftsFrom<GiftProduct>(list, product.vl_id, product.product_count);
        break;
    case GiftPromotion::TradeUp:
        // One for the whole entry, not for each piece; sumOf likewise adds its price once.
        product.tradeUps = giftsFrom<ExchangeProduct>(list, product.vl_id, "1");
        break;
    case GiftPromotion::FixedGifts:
        product.gift_list = Value::list(list.elements());
        break;
    }
}

static void decideRealPrice(CommonProduct &product)
{
    // With a price of 50, a phone price of 45 and a VIP price of 48, this gives 45; without the
    // phone price, 48.
    product.real_price = paysPhonePrice(product) ? product.mobile_exclusive_price : product.vip_price;
    if (paysPhonePrice(product) && !product.cart_change.isEmpty())
        product.cart_change = ""; // It speaks of a price that this customer doesn't pay.
}

Shared<CommonProduct> from(const Value &entry)
{
    const auto shared = recordFrom<CommonProduct>(entry);
    // The cart files products by this id, so an entry without one yields no record.
    if (shared->vl_id.isNull())
        return {};
    CommonProduct &product = shared.edit();
    // An empty dictionary is passed over, so `promotion` is set here only when it has content.
    if (entry["promotion"].isDictionary() && entry["promotion"].count() > 0)
        product.promotion = entry["promotion"];
    describeVariant(product, entry["prod_sale_attrib"]);
    assembleGiftList(product, entry["gift_list"]);
    if (isCheckable(product))
        decideRealPrice(product);
    return shared;
}

bool bringsSomethingAlong(const CommonProduct &product)
{
    return !product.gifts.isEmpty() || !product.tradeUps.isEmpty() || product.gift_list.count() > 0;
}

// Picks what the customer has ticked. If several entries are marked, the last one wins; if none
// is, the field stays null.
Shared<PromotionType> choiceOf(const CommonProduct &product)
{
    PromotionType choice;
    choice.promoType = product.promotion_type;
    for (const auto &gift : product.gifts) {
        if (integerOf(gift->selected) == 1)
            choice.gift_product = gift;
    }
    for (const auto &tradeUp : product.tradeUps) {
        if (integerOf(tradeUp->selected) != 0)
            choice.exch_product = tradeUp;
    }
    return Shared<PromotionType>::create(choice);
}

// Only the product's price is multiplied by the count. Two pieces at 30 yuan with a trade-up at
// 9.90 make 69.90, or 60 if the trade-up's stock is 0.
Money sumOf(const CommonProduct &product)
{
    const auto tradeUp = choiceOf(product)->exch_product;
    const bool comesAlong = integerOf(tradeUp->gift_stock) != 0;
    return Money::fromYuan(product.real_price) * countOf(product.product_count)
        + (comesAlong ? Money::fromYuan(tradeUp->gift_exchange_price) : Money());
}

}
