/*
 * Builds the cart from the server's reply and sorts its checkable products into shops and, within
 * these, into promotion groups. The order matters: promotions and shops are read first, because
 * grouping a product looks both up; the sums follow once the products are in, and shops without a
 * checkable product go last. addCheckable files one product, with groupFor choosing the group and
 * addToShop entering it.
 */
#include "services/trade/cart_info.h"

#include "core/logs/logger.h"
#include "core/support/money.h"
#include "services/trade/cart_product.h"

using namespace CartProduct;

// The group that the product belongs in, as yet empty.
static VLCollectInfo groupFor(const CommonProduct &product, const VLCartInfo &cart)
{
    VLCollectInfo group;
    const qint64 type = integerOf(product.promotion_type);
    // Bringing something along outranks a shared promotion. Such a group is named after the
    // product's own id, so that other products don't join it.
    if (bringsSomethingAlong(product)) {
        group.collectType = type == GiftPromotion::FixedGifts ? CollectType::FixedGifts : CollectType::GiftOrTradeUp;
        group.promotion_id = product.vl_id;
        group.promotionType = choiceOf(product);
    } else if (isCollected(product, cart.promationDict)) {
        group.collectType = CollectType::Collect;
        group.promotion_id = product.promotion_id;
    }
    return group;
}

static void addToShop(VLShopInfo &shop, const VLCollectInfo &group, const Shared<CommonProduct> &product)
{
    const QString key = group.collectType == CollectType::NoPromotion ? "0" : group.promotion_id;
    // The first product with a key founds the group. Later ones join it, and the group made for
    // them is dropped.
    if (!shop.collectDict.contains(key))
        shop.collectDict.insert(key, Shared<VLCollectInfo>::create(group));
    shop.collectDict[key].edit().productDict.insert(product->vl_id, product);
    shop.productDict.insert(product->vl_id, product);
}

static void addCheckable(VLCartInfo &cart, const Shared<CommonProduct> &product)
{
    cart.productDict.insert(product->vl_id, product);
    if (isOfPartner(*product))
        cart.zudaProductArray.append(product->vl_id);

    const VLCollectInfo group = groupFor(*product, cart);
    if (const auto shop = cart.shopDict[product->shop_id])
        addToShop(shop.edit(), group, product);
    // A product with gifts has taken the first branch of groupFor, so its promotionType is set by
    // now. It lands here if none of the gifts is selected.
    if (!product->gifts.isEmpty() && !group.promotionType->gift_product)
        cart.unselectGiftProDict.insert(product->promotion_id, product);
}

void sumUp(VLCartInfo &cart)
{
    // Half the range leaves room for the next addition. Two counts of at most 999,999,999 multiply
    // to less than 10^18, and the limit is about 4.6 × 10^18, so the sum stays below the maximum
    // of about 9.2 × 10^18 before it is clamped.
    constexpr qint64 MostPoints = std::numeric_limits<qint64>::max() / 2;
    // The sums start from zero each time, as this runs again on a cart that already has some.
    cart.checkableCount = 0;
    cart.checkablePoint = 0;
    cart.checkableTotalPrice = {};
    for (const auto &product : cart.productDict.values()) {
        const qint64 count = countOf(product->product_count);
        cart.checkableCount += count;
        cart.checkablePoint
            = std::clamp(cart.checkablePoint + countOf(product->productpoints) * count, -MostPoints, MostPoints);
        cart.checkableTotalPrice += sumOf(*product);
    }
}

RecordDict<PromoCollectV2> assemblePromotionDict(const Value &promo)
{
    RecordDict<PromoCollectV2> promotions;
    for (const auto &promotion : recordsFrom<PromoCollectV2>(promo["collect"]))
        promotions.insert(promotion->promotion_id, promotion);
    return promotions;
}

VLCartInfo assembleCartInfo(const Value &reply)
{
    VLCartInfo cart;
    Utilities::setValueForModel(cart, reply);

    const Value content = reply["cartinfo"];
    cart.promationDict = assemblePromotionDict(content["promo"]);
    const Records<VLShopInfo> shops = recordsFrom<VLShopInfo>(content["shop"]);
    for (const auto &shop : shops) {
        if (shop->shop_id.isNull())
            VLLogger::logIncident(VLLogger::LogType::NullKey, " value: VLShopInfo");
        cart.shopDict.insert(shop->shop_id, shop);
    }

    for (const auto &product : recordsFrom(content["products"], CartProduct::from)) {
        if (isCheckable(*product))
            addCheckable(cart, product);
        else
            cart.uncheckableProDict.insert(product->vl_id, product);
    }
    sumUp(cart);

    // Walks the list from the reply rather than shopDict, because entries are removed from
    // shopDict on the way.
    for (const auto &shop : shops) {
        if (cart.shopDict[shop->shop_id]->productDict.isEmpty())
            cart.shopDict.remove(shop->shop_id);
    }
    return cart;
}
