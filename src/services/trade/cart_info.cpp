#include "services/trade/cart_info.h"

#include "core/request/identity.h"
#include "core/support/money.h"

static bool isCheckable(const CommonProduct &product)
{
    return integerOf(product.checkable) == 1 && integerOf(product.is_ebook) == 0;
}

// Capped, so that no reply can make a sum overflow.
static qint64 countOf(const QString &text)
{
    constexpr qint64 Most = 1'000'000;
    return std::clamp(integerOf(text), -Most, Most);
}

static void describeVariant(CommonProduct &product, const Value &attributes)
{
    if (!attributes.isList())
        return;
    QStringList values;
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

static void assembleGiftList(CommonProduct &product, const Value &list)
{
    switch (integerOf(product.promotion_type)) {
    case GiftPromotion::GiftOfChoice: // One for each piece, whatever count the server names.
        product.gifts = giftsFrom<GiftProduct>(list, product.vl_id, product.product_count);
        break;
    case GiftPromotion::TradeUp:
        product.tradeUps = giftsFrom<ExchangeProduct>(list, product.vl_id, "1");
        break;
    case GiftPromotion::FixedGifts:
        product.gift_list = Value::list(list.elements());
        break;
    }
}

static void decideRealPrice(CommonProduct &product)
{
    const double phonePrice = realOf(product.mobile_exclusive_price);
    const bool paysPhonePrice = phonePrice > 0 && phonePrice < realOf(product.price);
    product.real_price = paysPhonePrice ? product.mobile_exclusive_price : product.vip_price;
    if (paysPhonePrice && !product.cart_change.isEmpty())
        product.cart_change = ""; // It speaks of a price that this customer doesn't pay.
}

static Shared<CommonProduct> cartProductFrom(const Value &entry)
{
    const auto shared = recordFrom<CommonProduct>(entry);
    if (shared->vl_id.isNull())
        return {};
    CommonProduct &product = shared.edit();
    if (entry["promotion"].isDictionary() && entry["promotion"].count() > 0)
        product.promotion = entry["promotion"];
    describeVariant(product, entry["prod_sale_attrib"]);
    if (isCheckable(product)) {
        assembleGiftList(product, entry["gift_list"]);
        decideRealPrice(product);
    }
    return shared;
}

static bool bringsSomethingAlong(const CommonProduct &product)
{
    return !product.gifts.isEmpty() || !product.tradeUps.isEmpty() || product.gift_list.count() > 0;
}

static Shared<PromotionType> choiceOf(const CommonProduct &product)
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

// The group that the product belongs in, as yet empty.
static VLCollectInfo groupFor(const CommonProduct &product, const VLCartInfo &cart)
{
    VLCollectInfo group;
    const qint64 type = integerOf(product.promotion_type);
    if (bringsSomethingAlong(product)) {
        group.collectType = type == GiftPromotion::FixedGifts ? CollectType::FixedGifts : CollectType::GiftOrTradeUp;
        group.promotion_id = product.vl_id;
        group.promotionType = choiceOf(product);
    } else if (type > 0 && cart.promationDict.contains(product.promotion_id)) {
        group.collectType = CollectType::Collect;
        group.promotion_id = product.promotion_id;
    }
    return group;
}

static void addToShop(VLShopInfo &shop, const VLCollectInfo &group, const Shared<CommonProduct> &product)
{
    const QString key = group.collectType == CollectType::NoPromotion ? "0" : group.promotion_id;
    if (!shop.collectDict.contains(key))
        shop.collectDict.insert(key, Shared<VLCollectInfo>::create(group));
    shop.collectDict[key].edit().productDict.insert(product->vl_id, product);
    shop.productDict.insert(product->vl_id, product);
}

static void addCheckable(VLCartInfo &cart, const Shared<CommonProduct> &product)
{
    cart.productDict.insert(product->vl_id, product);
    if (!product->shop_id.isNull() && product->shop_id == Client::prefix(Prefix::PartnerShopId))
        cart.zudaProductArray.append(product->vl_id);

    const VLCollectInfo group = groupFor(*product, cart);
    if (const auto shop = cart.shopDict[product->shop_id])
        addToShop(shop.edit(), group, product);
    if (!product->gifts.isEmpty() && !group.promotionType->gift_product)
        cart.unselectGiftProDict.insert(product->promotion_id, product);

    const qint64 count = countOf(product->product_count);
    cart.checkableCount += count;
    cart.checkablePoint += countOf(product->productpoints) * count;
    cart.checkableTotalPrice += centsOf(product->real_price, count);
}

VLCartInfo assembleCartInfo(const Value &reply)
{
    VLCartInfo cart;
    Utilities::setValueForModel(cart, reply);

    const Value content = reply["cartinfo"];
    for (const auto &promotion : recordsFrom<PromoCollectV2>(content["promo"]["collect"]))
        cart.promationDict.insert(promotion->promotion_id, promotion);
    const Records<VLShopInfo> shops = recordsFrom<VLShopInfo>(content["shop"]);
    for (const auto &shop : shops)
        cart.shopDict.insert(shop->shop_id, shop);

    for (const auto &product : recordsFrom(content["products"], cartProductFrom)) {
        if (isCheckable(*product))
            addCheckable(cart, product);
        else
            cart.uncheckableProDict.insert(product->vl_id, product);
    }

    for (const auto &shop : shops) {
        if (cart.shopDict[shop->shop_id]->productDict.isEmpty())
            cart.shopDict.remove(shop->shop_id);
    }
    return cart;
}
