#pragma once

#include "core/request/record.h"

struct ExchangeProduct;
struct GiftProduct;

struct CommonStar {
    TEXT_FIELDS(full_star, has_half_star, star_html)
};

// Only a product whose variants differ in price has one. Lists show it in place of the price.
struct RangePrice {
    TEXT_FIELDS(minSalePrice, maxSalePrice)
};

// A product in any list: search result, recommendation, advert, wish, line of a cart or an order.
// Each action sends some of the fields; the others stay null.
struct CommonProduct {
    // clang-format off
    TEXT_FIELDS(
        // What it is.
        vl_id, main_product_id, name, subname, img_url, product_url, product_type, product_medium, medium_scope_id,
        category_id, category_name, category_path, shop_id, show_velorasale, book_id, author, authorname, publisher,
        readable, alsobuy, meal_id, is_support_client,
        // What customers think of it.
        score, total_review_count, fav_cnt, is_wished,
        // What it costs. `price` is the sale price, `original_price` the list price.
        price, original_price, market_price, velora_price, bargin_price, discount, show_discount, discount_icon_title,
        show_price_name, mobile_exclusive_price, item_mobile_exclusive_price, is_phone_price, vip_price,
        vip_price_multi, vip_economy, is_vip_discount, productpoints, is_yb_product, is_has_subsidy,
        c1, c2, c3, cp1, cp2, cp3,
        // Whether it can be had.
        stock, stock_quantity, is_stock_alarm, is_buyable, is_direct_buy, pre_sale, min_buy_count, max_limit_buy,
        prod_limit_buy, common_limit_buy_num,
        // E-books.
        is_ebook, is_has_ebook, show_ebook_flag, ebook_product_id, ebook_price, ebook_vl_price, ebook_discount,
        // Promotions, with their gifts and trade-ups.
        promotion_id, promotion_type, promotion_filt, promotype, coupon_id, coupon_num, coupon_amt,
        g_p_id, g_p_name, g_s_price, g_o_price, gift_product_id, gift_product_name, gift_quantity, gift_sale_price,
        gift_img_path, gift_product_ids, gift_product_names, gift_product_quantities, gift_product_sale_prices,
        exchange_id, exchange_product_id, exchange_product_name, exchange_product_quantity,
        exchange_product_sale_price, exchange_img_path,
        // As a line of a cart or an order. The cart works out the last three.
        product_count, Quantity, checkable, cart_change, real_price, prod_sale_attrib_string,
        hasName_prod_sale_attrib_string,
        // As an advert.
        ad_id, callback_url, label_recommend)
    // clang-format on
    static constexpr Alias aliases[] = { { "product_id", "vl_id" }, { "product_name", "name" },
        { "productName", "name" }, { "ProductName", "name" }, { "sale_price", "price" }, { "vlprice", "price" },
        { "product_points", "productpoints" }, { "image_url", "img_url" } };

    Shared<CommonStar> stars;
    Shared<RangePrice> rangePrice;
    bool is_ads = false;

    // Set for lines of a cart or an order.
    Value promotion;
    Value gift_list; // As it was sent.
    Records<GiftProduct> gifts; // The gift list of a cart line, if the customer chooses a gift …
    Records<ExchangeProduct> tradeUps; // … or a trade-up.
    double cellHeight = 0;
    int cellType = 0;
    int cellColor = 0;

    // Travels with a product link, so that the tap on an advert is reported. Absent for other products.
    Value extraInfo() const;
    static CommonProduct generateFromExtraInfo(const Value &info);
};

// With stars and price range. None for an entry that is no dictionary.
Shared<CommonProduct> productFrom(const Value &entry);
Records<CommonProduct> productsFrom(const Value &list);
