#pragma once

#include "core/request/model.h"
#include "services/product/product_info.h"

// The merchant who sells a product.
struct ShopInfo {
    TEXT_FIELDS(shop_id, shop_name, shop_is_cod, zip, location, domain, contact, status, delivery, promo_msg, treasure,
        area, fare, shop_type, is_self_cod, delivery_address, delivery_fee_least)
};

// What is said about a book. The first four are plain text, the others HTML.
struct ProductDesc {
    TEXT_FIELDS(abstract, authorintro, content, catalog, mediafeeback, beautiful_image, extract)
};

// One variant: `color` is its value of the first attribute, `size` that of the second. `itemid` goes into the cart.
struct ProductAttrProduct {
    TEXT_FIELDS(prdid, itemid, color, size, itemSize, color_index, size_index, num_image, image, show_price_name,
        salePrice, OriginalPrice, promoPrice, vipPrice, item_mobile_exclusive_price, discount, economy, points)

    void didFill()
    {
        if (!size.isNull())
            itemSize = size;
    }
};

// The variants of a product, by up to two attributes such as colour and size.
struct ProductAttr {
    TEXT_FIELDS(attr1_name, attr2_name, attr_count)

    Records<ProductAttrProduct> product;
    Value mainproduct; // The ranges of their prices: "min_show_price", "maxPromoPrice" …
    QStringList attr1;
    QStringList attr2;
    // For each value of the first attribute, those of the second that are offered with it; and the other way round.
    QHash<QString, QStringList> attr1_array;
    QHash<QString, QStringList> attr2_array;
};

// The offer to buy with yuanbao.
struct ZuvidevInfo {
    TEXT_FIELDS(coupon_money, promo_info, promo_type, selected, text_show, yb_cost, yb_price)
};

struct AlsoBuysV2 {
    TEXT_FIELDS(vl_id, name, image_url, price, original_price)
};

// A product that others have looked at, too.
struct AlsoBuys {
    TEXT_FIELDS(vl_id, name, image_url, product_url, price, original_price, discount, promotype, promotion_filt, stock,
        shop_id, score, total_review_count, fav_cnt, authorname, publisher, readable, category_id, category_name,
        category_path)

    Shared<CommonStar> stars;
};

// A product's whole page. Some parts have no record and are read from `dictOriginalData`: "also_buys.products", and
// under "product_info_new" "ebook_info", "paper_book_info", "bang_rank", "same_cate_product", "outlets", "template_id".
struct ProductV2 : VLModel {
    Shared<ProductInfoNewV2> productInfoNew;
    Shared<ShopInfo> shopInfo;
    Shared<ProductDesc> productDesc;
    Shared<ProductAttr> productAttr; // None without variants.
    Records<AlsoBuysV2> alsoBuys;
    Records<AlsoBuys> alsoViews;
    Shared<ZuvidevInfo> ybuyInfo;
};
