#pragma once

#include "core/request/record.h"

// The values of `promotion_type` that bring something along with a product.
namespace GiftPromotion {
enum : int { GiftOfChoice = 3, TradeUp = 28, FixedGifts = 30 };
}

// A gift or a trade-up. `product_id` is the product that it comes with.
struct GiftExchangeProductInProductPage {
    TEXT_FIELDS(promotion_id, is_stock_alarm, is_have_stock_row, product_id, gift_id, gift_name, gift_original_price,
        gift_sale_price, gift_product_type, gift_product_medium, gift_count, step, stock_status, gift_img_url,
        exchange_img_url, gift_select)

    Value stock; // Its "stock_status" is 0 when there is none left.
};

// One promotion on a product's page.
struct PromoModelV2 {
    TEXT_FIELDS(promotion_id, promotion_type, start_date, end_date, promotion_name, promo_class, is_enabled_coupon,
        is_enabled_coupon_promo, limit_buy_num, promotion_expire, limit_time_left, word, is_strike, min_buy_n)

    Records<GiftExchangeProductInProductPage> gift_list;
    QStringList red; // The parts of `word` that stand out.
};

// A merchant's own promotion.
struct ShopPromoV2 {
    TEXT_FIELDS(promotion_id, shop_id, promotion_type, promotion_name, promo_start_date, promo_end_date, price1,
        discount_amount1, price2, discount_amount2, promo_prefix1, min_order_price1, promo_prefix2, min_order_price2,
        promo_prefix3, min_order_price3, coupon_value, total_quantity, gift_product_id, gift_product_name,
        gift_original_price, gift_sale_price, gift_min_order_price, gift_product_type, gift_product_medium,
        order_qualify_amount, enjoy_discount)
};

// What a promotion list says about one of its products.
struct PromotionInfo {
    TEXT_FIELDS(limit_time_left, promo_css_class_type, promotion_word, is_strike, limit_time_end_stamp, direct_amt)

    QStringList red; // The parts of `promotion_word` that stand out.
};
