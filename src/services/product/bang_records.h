#pragma once

#include "core/request/model.h"
#include "core/request/page_info.h"
#include "services/product/common_product.h"
#include "services/search/common_category.h"

// A product in a rank list; each list sends some of the fields.
// Unlike in a CommonProduct, `price` is the list price here, and `vlprice` the shop's.
struct BangTopListItem {
    TEXT_FIELDS(pid, name, author, publisher, book_id, vlprice, price, img_url, image_url, seo_url, score, score5,
        totalreview, stock, stock_count)

    Shared<RangePrice> rangePrice;
};

// A word in the rank list of searches.
struct ListSearch {
    TEXT_FIELDS(keyword, boardID, boardName, todayCnt, totalCnt, todayRank, yestRank, rankChange)
};

// One page of a rank list.
template <class Entry>
struct BangTop : VLModel {
    Shared<CommonPageInfo> pageInfo;
    Records<Entry> list;
    QString row_num;
};
using ProductRanks = BangTop<BangTopListItem>;
using SearchTop = BangTop<ListSearch>;

// One of the lists that the index of rank lists names.
struct Bang2nd : VLModel {
    QString uptime; // When it was last drawn up.
    Records<CommonProduct> list;
};

// A kind of promotion, and how many products have it.
struct AllPromoType {
    TEXT_FIELDS(promo_type, name, num)
};

// The wording of a promotion; `string` is what is shown.
struct Word {
    TEXT_FIELDS(string, word_id, html_id, price, minuend, buy_limit, start_date, end_date, time_left, time_str)
};

struct ProductListInfo {
    TEXT_FIELDS(product_id, name, img_url, vlprice, stockCount)
    static constexpr Alias aliases[] = { { "image_url", "img_url" } };

    Shared<Word> word;
};

// One page of the products that have a promotion.
struct Promo : VLModel {
    Shared<CommonPageInfo> pageInfo;
    Records<AllPromoType> allPromoType;
    Records<CommonCategory> categories;
    Records<ProductListInfo> productListInfo;
};

struct Reco : VLModel {
    Shared<CommonPageInfo> pageInfo;
    Records<CommonProduct> products;
};

struct ProductBestsellItem {
    TEXT_FIELDS(product_id, product_name, vlprice, img_path, score, totalreview, stock, ProductBestsellStock)

    Shared<RangePrice> rangePrice;
};

struct ProductBestsell : VLModel {
    Records<ProductBestsellItem> productList;
};
