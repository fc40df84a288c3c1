#pragma once

#include "core/request/old_service.h"
#include "services/product/product_page.h"

struct ProductContenthtml : VLModel {
    QString html;
};

// Who orders by `overOrderTime` gets the parcel on `dateTime`, "2014-05-13 18:00:00".
struct ArriveInfo {
    TEXT_FIELDS(dateTime, overOrderTime, shipType, shipName)
};

struct SendProductTime : VLModel {
    Records<ArriveInfo> arriverInfos;
    QString stock_info; // For that region: "有货", "预订" or "无货".
};

// A merchant's ratings. Those with "comp" say by their sign how it compares with the others.
struct ShopDSR : VLModel {
    TEXT_FIELDS(shop_id, shopRating, descriptionRating, serviceRating, deliveryRating, qualityRating,
        compDescriptionRating, compServiceRating, compDeliveryRating)
};

struct CustomBangList : VLModel {
    Value list; // As it was sent.
};

struct buytoProductList {
    TEXT_FIELDS(vl_id, name, image_url, price, original_price, discount, promotype, stock, score, total_review_count,
        fav_cnt, authorname, publisher, category_id, category_name, category_path)

    Shared<CommonStar> stars;
};

struct buytogetherProduct : VLModel {
    Records<buytoProductList> togetherList;
};

struct ProductRecommend : VLModel {
    TEXT_FIELDS(product_id, product_name, vlprice, img_url, original_price, bd_promo_price, in_wishlist, is_exclusive,
        is_collected)
};

struct ProductRecommendList : VLModel {
    Records<ProductRecommend> productList;
};

// A product's page, and what stands around it.
class VLProductService : public VLOldService {
public:
    static constexpr auto WholePage = "1,2,3,4,5,6"; // For `expand`.

    void getProductV2(const QString &productId, const QString &expand, Action<const ProductV2 &> done);
    void getProductContenthtml(
        const QString &productId, const QString &categoryPath, Action<const ProductContenthtml &> done);
    // The city is null until the customer has chosen one; `presale` is the product's `pre_sale`.
    void getSendTime(
        const QString &productId, const QString &cityId, const QString &presale, Action<const SendProductTime &> done);
    void getShopDSR(const QString &shopId, Action<const ShopDSR &> done);

    void getList_buytogether(const QString &productId, Action<const buytogetherProduct &> done);
    void getBangList(const QString &categoryPath, const QString &timeRegion, Action<const CustomBangList &> done);
    void getProductRecommend(Action<const ProductRecommend &> done);
    void GetListProductRecommend(int page, int pageSize, Action<const ProductRecommendList &> done);
};
