/*
 * Checks the product page and the smaller requests around it. The table fixes the parameters,
 * above all what is left out when a product id is missing. The later tests assemble products from
 * JSON: one sends a full page through the service, with odd entries placed among valid ones, and
 * the other calls the assembling function directly.
 */
#include "services/product/product_service.h"

#include "services/wire_test.h"

// Without a product id getProductV2 also drops expand but keeps img_size, whereas
// getList_buytogether drops img_size as well. Null or empty optional values are omitted, not sent
// as empty parameters. A 0 given as text, as for is_presale, is sent.
TEST_F(WireTest, productRequests)
{
    VLProductService s;
    expectSent({
        { [&] { s.getProductV2("7", s.WholePage, {}); }, "get_product&pid=7&expand=1,2,3,4,5,6&img_size=b" },
        { [&] { s.getProductV2({}, s.WholePage, {}); }, "get_product&img_size=b" },
        { [&] { s.getProductContenthtml("7", "12", {}); }, "get_product_contenthtml&pid=7&category_path=12" },
        { [&] { s.getSendTime("7", "11", "0", {}); }, "get_send_time&pid=7&city_id=11&is_presale=0" },
        { [&] { s.getSendTime("7", {}, {}, {}); }, "get_send_time&pid=7" },
        { [&] { s.getList_buytogether("7", {}); }, "list_buytogether&pid=7&img_size=b" },
        { [&] { s.getList_buytogether("", {}); }, "list_buytogether" },
        { [&] { s.getProductRecommend({}); }, "pop_div&img_size=h" },
        { [&] { s.getBangList("01", "recent7", {}); }, "list_bastsell&catPath=01&time_region=recent7&img_size=b" },
        { [&] { s.getBangList("", "", {}); }, "list_bastsell&img_size=b" },
        { [&] { s.getShopDSR("9", {}); }, "get_shop_dsr&shop_id=9" },
        { [&] { s.getShopDSR("", {}); }, "get_shop_dsr" },
        { [&] { s.GetListProductRecommend(2, 20, {}); },
            "list_homepage_recommendation&page_no=2&page_size=20&img_size=h" },
    });
}

TEST_F(ServiceTest, aProductPageIsPutTogetherFromItsParts)
{
    // The reply mixes valid parts with ones of the wrong type: a dictionary among the images, a
    // number among the promotions, a list where provincies should be a dictionary. Each must be
    // skipped or left absent without losing its neighbours.
    shop.on("get_product").body(R"({
        "product_info_new": {"product_id": 7, "is_ebook": true, "images": ["a", {}, "b"], "comm_info": {},
            "stock_info": {"stock_status": 0, "provincies": []}, "publish_info": {"author_arr": ["x", "y"]},
            "category_info": {"full_categorys": [{"path_name": "top"}, {"path_name": "sub"}]},
            "promotion_info": {"promotion_word": "old"},
            "promo_model": [3, {"red": ["9"], "gift_list": [{"gift_id": 1, "stock": {"stock_status": 1}}, {"stock": 5}]}]},
        "shop_promo": {"promotion_type": 3},
        "product_attr": {"attr_count": 1, "attr2": [38, "M"], "attr2_array": {"M": ["红"]}, "product": [{"size": "M"}]},
        "also_buys": {"products": [{"id": 8}]}, "also_views": [{"id": 9, "stars": {"full_star": 4}}]})");
    VLProductService service;
    const auto page = await<ProductV2>([&](auto done) { service.getProductV2("7", service.WholePage, done); });

    const ProductInfoNewV2 &info = *page.productInfoNew;
    EXPECT_EQ(info.product_id, "7");
    EXPECT_EQ(info.is_ebook, "1");
    EXPECT_EQ(info.images.join(' '), "a b");
    EXPECT_EQ(info.stockInfo->stock_status, "0");
    EXPECT_TRUE(info.stockInfo->provincies.isAbsent());
    EXPECT_EQ(info.publishInfo->authorList.join(' '), "x y");
    EXPECT_EQ(elementAt(info.categoryInfo->fullCategorys, 1)->path_name, "sub");
    // This product takes its promotions from promo_model, so the promotion_info in the reply is
    // ignored. The shop's promotion stands beside the product in the reply but ends up inside it.
    EXPECT_FALSE(info.promotionInfo);
    EXPECT_EQ(info.shopPromo->promotion_type, "3");
    ASSERT_EQ(info.promo_models.size(), 1);
    EXPECT_EQ(info.promo_models[0]->red.join(' '), "9");
    // The second gift is kept although its stock is the number 5, and just that stock becomes
    // absent.
    ASSERT_EQ(info.promo_models[0]->gift_list.size(), 2);
    EXPECT_EQ(info.promo_models[0]->gift_list[0]->stock["stock_status"].integer(), 1);
    EXPECT_TRUE(info.promo_models[0]->gift_list[1]->stock.isAbsent());

    // The size 38 is a number in the reply and text in the list. attr2_array maps a size to its
    // colours.
    EXPECT_EQ(page.productAttr->attr2.join(' '), "38 M");
    EXPECT_EQ(page.productAttr->attr2_array.value("M").join(' '), "红");
    EXPECT_EQ(elementAt(page.productAttr->product, 0)->itemSize, "M");
    EXPECT_FALSE(page.shopInfo);
    // also_buys is a dictionary holding a products list rather than a list itself, so alsoBuys
    // stays empty. The entry can still be reached through the original data, by a path in which 0
    // is a list index.
    EXPECT_TRUE(page.alsoBuys.isEmpty());
    EXPECT_EQ(page.dictOriginalData.at("also_buys.products.0.id").integer(), 8);
    EXPECT_EQ(elementAt(page.alsoViews, 0)->stars->full_star, "4");
}

TEST(ProductInfoNew, hasThePromotionTextsOfItsList)
{
    // Unlike the page's product above, this one does read promotion_info, including its list of
    // red texts.
    const auto product = assembleProductInfoNew(Value::fromJson(
        R"({"sale_price": 5, "stars": {"full_star": 3}, "promotion_info": {"direct_amt": 2, "red": ["a", "b"]}})"));
    EXPECT_EQ(product->sale_price, "5");
    EXPECT_EQ(product->stars->full_star, "3");
    EXPECT_EQ(product->promotionInfo->direct_amt, "2");
    EXPECT_EQ(product->promotionInfo->red.join(' '), "a b");
    // A value that is no dictionary gives null, so callers must test the result before using it.
    EXPECT_FALSE(assembleProductInfoNew("text"));
}
