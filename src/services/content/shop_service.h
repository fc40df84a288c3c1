#pragma once

#include "core/request/old_service.h"
#include "core/request/page_info.h"
#include "services/product/common_product.h"

// One of a merchant's own categories. `Category` is its id.
struct StoreSubcats {
    TEXT_FIELDS(Name, shopID, Category)
};

struct Storecategorite : StoreSubcats {
    Records<StoreSubcats> sub_cats;
};

struct Couponlist {
    TEXT_FIELDS(apply_id, shop_id, coupon_money, coupon_name, consume_yb, coupon_type, promo_type, promo_info,
        shop_name, begin_date, end_date, description, coupon_type_msg)
};

struct StoreCoupon {
    Records<Couponlist> coupon_list;
};

struct Storeproduct {
    TEXT_FIELDS(product_id, stock, total_review_count, score, product_name, promotype, shop_id, price, image_url)

    Shared<RangePrice> rangePrice;
};

// A shop's home. Its template reads the same from `dictOriginalData`.
struct VLShopstore : VLModel {
    TEXT_FIELDS(shop_name)

    Shared<CommonPageInfo> compage;
    Records<Storecategorite> categories;
    Shared<StoreCoupon> coupon;
    Records<Storeproduct> products;
    Value shop_info;
};

// One page of a shop's products.
struct VLSearchstore : VLModel {
    Shared<CommonPageInfo> compage;
    Records<Storeproduct> products;
    Value current_category; // With its "categoryName".
};

// 0: the shop's home is a web page.
struct ShopShowType : VLModel {
    TEXT_FIELDS(show_type)
};

// Which of a shop's products are meant, and in what order. Null texts aren't sent.
struct ShopQuery {
    QString categoryID = {};
    QString keyword = {};
    QString sortType = {};
};

// The shops of merchants. Without a shop id nothing is sent, and nobody is called.
class VLShopService : public VLOldService {
public:
    static QString getShopHTML(const QString &shopId); // The signed address of its web page. Empty without an id.

    void getShopShowtype(const QString &shopId, int type, Action<const ShopShowType &> done);
    void getShopHome(const QString &shopId, Action<const VLShopstore &> done);
    void getShopProfile(const QString &shopId, Action<const VLShopstore &> done); // For those that show no products.
    void getShopScroll(const QString &shopId, Action<const VLModel &> done); // Its banners, in `dictOriginalData`.
    void searchInShop(
        const QString &shopId, int pageNo, int pageSize, const ShopQuery &query, Action<const VLSearchstore &> done);
};
