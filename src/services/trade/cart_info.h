#pragma once

#include "core/request/model.h"
#include "core/support/money.h"
#include "services/product/common_product.h"
#include "services/product/promo_model.h"
#include "services/trade/record_dict.h"

// In both, `mp_id` is the product that it comes with.
struct GiftProduct {
    TEXT_FIELDS(g_p_id, g_p_name, g_o_price, gift_exchange_price, g_s_price, gift_count, selected, gift_stock,
        image_url, order, mp_id)
};

struct ExchangeProduct {
    TEXT_FIELDS(gift_original_price, gift_sale_price, gift_name, gift_id, selected, gift_exchange_price, image_url,
        order, gift_stock, gift_count, mp_id)
};

// "Spend so much, save so much", in up to four tiers.
struct PromoCollectV2 {
    TEXT_FIELDS(promo_msg, prom_desc_url, promotion_id, promotion_medium_type, promotion_type, is_auto_roll,
        enjoy_max_limit, meet_type, full1, full2, full3, full4, dis1, dis2, dis3, dis4, dis23, full23, shop_id,
        limit_buy_num)
};

// What comes along with one product, and what the customer has chosen of it.
struct PromotionType {
    QString promoType;
    QString promoQuantity = "1";
    Shared<GiftProduct> gift_product;
    Shared<ExchangeProduct> exch_product;
};

enum class CollectType { NoPromotion = 0, Collect = 1, GiftOrTradeUp = 2, FixedGifts = 3 };

// The products of one shop that share a promotion. A product that brings something along is a group of its own.
struct VLCollectInfo {
    CollectType collectType = CollectType::NoPromotion;
    QString promotion_id; // In a group of one product: the id of that product.
    RecordDict<CommonProduct> productDict;
    Shared<PromotionType> promotionType; // In a group of one product only.
};

struct VLShopInfo {
    TEXT_FIELDS(shop_id, shop_name, shop_type, shop_url, status)

    RecordDict<VLCollectInfo> collectDict; // By their `promotion_id`; "0" for those without a promotion.
    RecordDict<CommonProduct> productDict;
};

// The whole cart. A product is "checkable" if it can be ticked for checkout; only those are in shops and sums.
// Cart, shop and group hold the same record of a product.
struct VLCartInfo : VLModel {
    TEXT_FIELDS(total_product_count, total_product_price, yb_order)

    RecordDict<VLShopInfo> shopDict;
    RecordDict<CommonProduct> productDict;
    RecordDict<CommonProduct> uncheckableProDict;
    RecordDict<PromoCollectV2> promationDict;
    RecordDict<CommonProduct> unselectGiftProDict; // By promotion: products whose gift is still to be chosen.
    QStringList zudaProductArray; // Ids of the partner retailer's products.

    qint64 checkableCount = 0;
    Money checkableTotalPrice;
    qint64 checkablePoint = 0;

    bool holds(const QString &productId) const
    {
        return productDict.contains(productId) || uncheckableProDict.contains(productId);
    }
};

VLCartInfo assembleCartInfo(const Value &reply);
void sumUp(VLCartInfo &cart); // Again, after a change of quantities.
RecordDict<PromoCollectV2> assemblePromotionDict(const Value &promo);
