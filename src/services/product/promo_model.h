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
