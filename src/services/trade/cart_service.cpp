/*
 * Builds the requests for the cart and turns their replies into records. A method describes its
 * request as a ServiceCall and hands it on together with `done` and, where the reply holds nested
 * records, a function that assembles them. Plain reading goes through asynRead(), while adding,
 * changing, merging and deleting go through asynGet(). The requests for the whole list share
 * listCall(), so that forgetList() can describe the very reply that is to be dropped.
 */
#include "services/trade/cart_service.h"

#include "services/trade/cart_v2.h"

// Only deleteCartMulti() and cartUncheckItems() go to this port. addWishlistMulti() also takes
// many ids, but names no port.
constexpr int BatchPort = 8282;

static Shared<Cartinfo> cartinfoFrom(const Value &entry)
{
    const auto shop = recordFrom<Cartinfo>(entry);
    shop.edit().products = recordsFrom<CommonProduct>(entry["products"]);
    return shop;
}

// setValueForModel() fills the cart's own text fields. The shops, and the products within each
// shop, are nested lists and are read separately by cartinfoFrom().
static Cart assembleOldCart(const Value &reply)
{
    Cart cart;
    Utilities::setValueForModel(cart, reply);
    cart.cartinfo = recordsFrom(reply["cartinfo"], cartinfoFrom);
    return cart;
}

static Shared<PromoProduct> promoProductFrom(const Value &entry)
{
    const auto product = recordFrom<PromoProduct>(entry);
    product.edit().rangePrice = recordFrom<RangePrice>(entry["range_price"]);
    return product;
}

static PromoProductList assemblePromoProductList(const Value &reply)
{
    PromoProductList list;
    // Without entries in "detail" `promoDetail` stays unset, and so does `pageInfo` below without
    // "page_info". Whoever reads the list must expect that.
    if (reply["detail"].count() > 0)
        list.promoDetail = recordFrom<PromoProductsDetail>(reply["detail"]);
    if (reply["page_info"].count() > 0)
        list.pageInfo = recordFrom<CommonPageInfo>(reply["page_info"]);
    list.productsArray = recordsFrom(reply["products"], promoProductFrom);
    return list;
}

// The first promotion with something to choose decides. A gift that has no alternative needn't be chosen.
static QString giftToSend(const Records<PromoModelV2> &promotions, const QString &chosenId)
{
    for (const auto &promotion : promotions) {
        const qint64 type = integerOf(promotion->promotion_type);
        // The only gift is sent whatever `chosenId` says. A trade-up with a single product still
        // falls through to the customer's choice, as it isn't taken unasked.
        if (type == GiftPromotion::GiftOfChoice && promotion->gift_list.size() == 1)
            return promotion->gift_list.first()->gift_id;
        if (type == GiftPromotion::GiftOfChoice || type == GiftPromotion::TradeUp)
            return chosenId;
    }
    // No promotion had a choice, so addCartWithitemId() sends no gift, even if it was given an id.
    return {};
}

// No ids give the empty text, which is sent.
static QString joined(const QStringList &ids)
{
    // QString tells null from empty. join() on an empty list would give a null text, the literal
    // gives an empty one.
    return ids.isEmpty() ? "" : ids.join(',');
}

// "count[0]", "count[1]" …
static Params numbered(const QString &key, const QStringList &values)
{
    Params params;
    // Each pass appends one parameter, so the size before it is the index: "7" and "9" under
    // "count" become count[0]=7 and count[1]=9.
    for (const QString &value : values)
        params.append({ QString("%1[%2]").arg(key, QString::number(params.size())), value });
    return params;
}

static ServiceCall listCall(const Params &params, bool needCache)
{
    return { .action = "list_cart", .params = params, .tail = { { "img_size", "l" } }, .needCache = needCache };
}

void VLCartService::forgetList()
{
    // This must stay the call that listCart() and listCartRows() make once setNeedCache(true) was
    // called. The method is static and has no `needCache_` to ask, hence the fixed true.
    forgetReply(listCall({}, true));
}

void VLCartService::listCart(Action<const VLCartInfo &> done)
{
    asynRead(listCall({}, needCache_), done, assembleCartInfo);
}

// Never from the cache: an old list would pass for a merge that didn't happen.
void VLCartService::listCartV2Sync(const QString &syncCase, Action<const VLCartInfo &> done)
{
    asynGet(listCall({ { "sync_case", syncCase } }, false), done, assembleCartInfo);
}

void VLCartService::listCartRows(Action<const CartV2 &> done)
{
    // `needCache_` applies here as it does in listCart(); only the assembling function differs.
    asynRead(listCall({}, needCache_), done, assembleCartV2);
}

void VLCartService::checkIfNeedSyncCart(Action<const VLModel &> done)
{
    // Built without listCall(), so it carries neither the image size nor the wish for a cached
    // reply.
    asynRead({ "list_cart", { { "sync_case", 4 } } }, done);
}

void VLCartService::addCart(const QString &items, Action<const Cart &> done)
{
    asynGet({ "add_cart", { { "product_id", items } } }, done, assembleOldCart);
}

// Builds a single entry for addCart(): two pieces of 1043 with gift 77 become "1043.2-77", and
// without a gift "1043.2".
void VLCartService::addCartWithitemId(const QString &itemId, const Records<PromoModelV2> &promotions,
    const QString &giftId, int quantity, Action<const Cart &> done)
{
    const QString item = itemId + '.' + QString::number(quantity);
    const QString gift = giftToSend(promotions, giftId);
    addCart(gift.isEmpty() ? item : item + '-' + gift, done);
}

// The lists belong together by position: product_id[0], shop_id[0] and count[0] describe one line
// of the cart. The caller has to keep them equally long and in the same order.
void VLCartService::multi_update_cart(
    const QStringList &productIds, const QStringList &shopIds, const QStringList &counts, Action<const Cart &> done)
{
    const Params params = numbered("product_id", productIds) + numbered("shop_id", shopIds) + numbered("count", counts);
    asynGet({ "multi_update_cart", params }, done, assembleOldCart);
}

void VLCartService::addGift(const QString &giftId, const QString &mainProductId, Action<const VLModel &> done)
{
    asynGet({ "add_gift_cart", { { "product_id", mainProductId }, { "gift_id", giftId } } }, done);
}

void VLCartService::delProduct(const QString &productId, Action<const VLModel &> done)
{
    asynGet({ "delete_cart", { { "product_id", productId } } }, done);
}

void VLCartService::deleteCartMulti(const QStringList &productIds, Action<const VLModel &> done)
{
    // All ids travel in one parameter, as in "5,8", unlike the numbered ones of
    // multi_update_cart().
    const Params params { { "product_ids", joined(productIds) } };
    asynGet({ .action = "delete_cart_multi", .params = params, .port = BatchPort }, done);
}

void VLCartService::addWishlistMulti(const QStringList &productIds, Action<const VLModel &> done)
{
    asynGet({ "add_wishlist_multi", { { "wish_pids", joined(productIds) } } }, done);
}

void VLCartService::cartUncheckItems(const QStringList &productIds, Action<const VLModel &> done)
{
    const Params params { { "product_ids", joined(productIds) } };
    asynGet({ .action = "cart_uncheck_items", .params = params, .port = BatchPort }, done);
}

void VLCartService::instantBuyWithitemId(
    const QString &itemId, const QString &giftId, int quantity, Action<const VLModel &> done)
{
    // Count and gift are parameters of their own here, not part of the item's text. The gift
    // doesn't pass through giftToSend(), so the caller decides on it alone.
    const Params params { { "product_id", itemId }, { "count", quantity }, { "gift_id", unlessEmpty(giftId) } };
    asynGet({ "one_click_buying", params }, done);
}

void VLCartService::getPromoProductListByPromoID(
    const QString &promotionId, int page, int pagesize, Action<const PromoProductList &> done)
{
    const Params params { { "pm_id", promotionId }, { "page", page }, { "pagesize", pagesize } };
    asynRead({ "get_promo_by_id", params }, done, assemblePromoProductList);
}

AddZuvidevResult assembleZuvidevPress(const Value &reply)
{
    AddZuvidevResult result;
    Utilities::setValueForModel(result, reply);
    result.coupon_list = recordsFrom<YBCouopon>(reply["coupon_list"]);
    return result;
}
