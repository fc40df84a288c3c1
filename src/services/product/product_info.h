#pragma once

#include "services/product/common_product.h"
#include "services/product/promo_model.h"

// Of a book, a recording or a film. `standard_id` is the ISBN or ISRC, `effective_period` a film's language,
// `manufacture_format` the number of discs.
struct PublishInfo {
    TEXT_FIELDS(publisher, standard_id, author_name, binding, publish_date, number_of_pages, singer, director, actors,
        prod_length, effective_period, subtitle_language, manufacture_format, medium)

    QStringList authorList;
};

struct FullCategory {
    TEXT_FIELDS(category_id, path_name, category_path)
};

// A path that begins with "03" is music, with "05" a film.
struct CategoryInfo {
    TEXT_FIELDS(category_id, path_name, category_path, guan_id)

    Records<FullCategory> fullCategorys;
};

// `stock_status` is 0 when there is none left. `provincies_str` names the only provinces where it can be bought.
struct StockInfo {
    TEXT_FIELDS(stock_status, provincies_str, is_stock, stock_tipe_value)

    Value provincies;
};

struct CommInfo {
    QString total_review_count;
};

// The other edition of a book.
struct AltBookInfo {
    TEXT_FIELDS(product_id, original_price, sale_price, discount)
};

// A product in the promotion lists of composed pages.
struct ProductInfoNew {
    TEXT_FIELDS(product_id, product_name, category_id, is_vip_discount, is_pub_product, promotion_expire, shop_id,
        promotion_type, product_points, is_direct_buy, original_price, discount, sale_price, main_product_id, abstract,
        pre_sale)

    Shared<PublishInfo> publishInfo;
    Shared<CategoryInfo> categoryInfo;
    Shared<StockInfo> stockInfo;
    Shared<CommInfo> comm_info;
    QStringList images;
    QStringList images_big;
    Shared<CommonStar> stars;
    Shared<PromotionInfo> promotionInfo; // A product's own page has `promo_models` instead.
};

// A product on its own page. `show_price_name` names the field that holds the price to show.
struct ProductInfoNewV2 : ProductInfoNew {
    using Base = ProductInfoNew;
    // clang-format off
    TEXT_FIELDS(
        // What it is. The types 88 and 89 are outlet products.
        brand, img_path, share_url, product_type, product_medium, medium_scope_id, is_ebook, has_ebook,
        is_catalog_product, is_share_product, is_small_store_bh, display_status, collection_num, total_review_count,
        // What it costs and earns. The member prices are 1 for gold, 2 for diamond, 3 for silver.
        show_price_name, item_mobile_exclusive_price, bd_promo_price, sale_price_max, is_have_price_row,
        vip_price_1, vip_price_2, vip_price_3, product_points_gold, product_points_diamond, is_yb_product,
        promotion_id, promo_start_date, promo_end_date,
        // How it can be had.
        is_support_mobile_buying, is_show_arrive, is_move_store_disabled, support_seven_days)
    // clang-format on

    Shared<RangePrice> rangePrice;
    Records<PromoModelV2> promo_models;
    Shared<ShopPromoV2> shopPromo;
    Shared<AltBookInfo> altInfo;
};

// None for any other value than a dictionary.
Shared<ProductInfoNew> assembleProductInfoNew(const Value &product);
Shared<ProductInfoNewV2> assembleProductInfoNewV2(const Value &product);
