#pragma once

#include "core/request/old_service.h"
#include "core/request/page_info.h"
#include "services/trade/cart_info.h"
#include "services/wallet/coupon_offer.h"

struct CartV2;

// One shop of a Cart.
struct Cartinfo {
    TEXT_FIELDS(shop_id, shop_name, shop_type, shop_url, status, promo_msg, show_shop_id)

    Records<CommonProduct> products;
};

// The cart in short, after a change. `change_num` is the number of pieces that were added.
struct Cart : VLModel {
    TEXT_FIELDS(total_product_count, total_product_price, change_num, statusCode)

    Records<Cartinfo> cartinfo;
};

struct PromoProductsDetail {
    TEXT_FIELDS(end_date, promo_type_name, promotion_id, promotion_name, promotion_status, promotion_type, start_date,
        time_span)
};

struct PromoProduct {
    TEXT_FIELDS(image_url, is_catalog_product, original_price, product_id, product_name, sale_price, sale_price2)

    Shared<RangePrice> rangePrice;
};

// One page of the products that count towards a promotion.
struct PromoProductList : VLModel {
    Shared<PromoProductsDetail> promoDetail;
    Shared<CommonPageInfo> pageInfo;
    Records<PromoProduct> productsArray;
};

// What a purchase with yuanbao is answered with. No request of this client gets one.
struct AddZuvidevResult : VLModel {
    TEXT_FIELDS(multi_coupon)

    Records<YBCouopon> coupon_list;
};

AddZuvidevResult assembleZuvidevPress(const Value &reply);

// The cart that the server keeps for the customer, or for this device while nobody is logged in.
// Where a product has variants, its id in the cart is that of the variant.
class VLCartService : public VLOldService {
public:
    // From then on the last good list stands in for listCart() when the network fails.
    void setNeedCache(bool needCache) { needCache_ = needCache; }
    static void forgetList(); // It is out of date, and must not stand in.

    void listCart(Action<const VLCartInfo &> done);
    void listCartV2Sync(const QString &syncCase, Action<const VLCartInfo &> done); // "0" merges in the device's cart.
    void listCartRows(Action<const CartV2 &> done); // The same list in its second form.
    void checkIfNeedSyncCart(Action<const VLModel &> done); // The reply has "need_selection" and "wish_pids".

    void addCart(const QString &items, Action<const Cart &> done); // "1043", or with counts: "1043.2,1401.1".
    void addCartWithitemId(const QString &itemId, const Records<PromoModelV2> &promotions, const QString &giftId,
        int quantity, Action<const Cart &> done);
    void multi_update_cart(const QStringList &productIds, const QStringList &shopIds, const QStringList &counts,
        Action<const Cart &> done);
    void addGift(const QString &giftId, const QString &mainProductId, Action<const VLModel &> done); // Or a trade-up.

    void delProduct(const QString &productId, Action<const VLModel &> done);
    void deleteCartMulti(const QStringList &productIds, Action<const VLModel &> done);
    void addWishlistMulti(const QStringList &productIds, Action<const VLModel &> done); // They leave the cart.

    // These two decide what the next checkout holds: all but those products, or this one alone.
    void cartUncheckItems(const QStringList &productIds, Action<const VLModel &> done);
    void instantBuyWithitemId(const QString &itemId, const QString &giftId, int quantity, Action<const VLModel &> done);

    void getPromoProductListByPromoID(
        const QString &promotionId, int page, int pagesize, Action<const PromoProductList &> done);

private:
    bool needCache_ = false;
};
