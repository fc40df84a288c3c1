/*
 * Checks the ranking, promotion and recommendation lists. The first test fixes the parameters and
 * their order for the calls, including which ones vanish when unset. The second feeds a prepared
 * reply to the parser, and the third reads the sample shop's own replies and compares two of its
 * lists with each other.
 */
#include "services/product/bang_service.h"

#include "services/wire_test.h"

TEST_F(WireTest, rankListRequests)
{
    // Unset stands for a number that is to be left out, because 0 is a real value for listPromo:
    // sort_type=0 is sent. listBangNew2ndWithType differs, as there page 0 and an empty type are
    // themselves dropped. Where an image size can be passed, the shorter overload falls back to b.
    // listProductBestsell asks for the first page of 100.
    constexpr int Unset = VLBangService::Unset;
    VLBangService bang;
    expectSent({
        { [&] { bang.listBestsell(20, 2, {}); }, "list_bastsell&pagesize=20&page=2&img_size=b" },
        { [&] { bang.listBestsell(20, 2, "l", {}); }, "list_bastsell&pagesize=20&page=2&img_size=l" },
        { [&] { bang.listNewhot(20, 2, {}); }, "list_newhot&pagesize=20&page=2&img_size=b" },
        { [&] { bang.listNewhot(20, 2, "l", {}); }, "list_newhot&pagesize=20&page=2&img_size=l" },
        { [&] { bang.getList5s(20, 2, {}); }, "list_5s&pagesize=20&page=2" },
        { [&] { bang.listRise(20, 2, "l", {}); }, "list_rise&pagesize=20&page=2&img_size=l" },
        { [&] { bang.GetListFiveYuan(20, 2, "x", "l", {}); }, "list_5rmb&pagesize=20&page=2&sort_type=x&img_size=l" },
        { [&] { bang.listTopsearch(20, 2, {}); }, "list_topsearch&pagesize=20&page=2" },
        { [&] { bang.listBangNew1st({}); }, "list_bang_new_1st&img_size=b" },
        { [&] { bang.listBangNew2ndWithType("t", 2, {}); }, "list_bang_new&img_size=b&type=t&page=2" },
        { [&] { bang.listBangNew2ndWithType("", 0, {}); }, "list_bang_new&img_size=b" },
        { [&] { bang.listBangOnest({}); }, "list_bang_1st" },
        { [&] { bang.listBangTwond("t", {}); }, "list_bang_2nd&type=t | tail img_size=h" },
        { [&] { bang.listPromo("3", "6", 2, 0, 20, {}); },
            "list_promo&cid=3&pm_type=6&page=2&sort_type=0&pagesize=20" },
        { [&] { bang.listPromo({}, {}, Unset, Unset, Unset, {}); }, "list_promo" },
        { [&] { bang.listReco(2, 20, {}); }, "list_reco&page=2&pagesize=20&img_size=b" },
        { [&] { bang.listProductBestsell({}); }, "list_product_bestsell&page=1&page_size=100&img_size=b" },
        { [&] { bang.listProductBestsellpage(2, 20, {}); }, "list_product_bestsell&page=2&page_size=20&img_size=b" },
    });
}

TEST_F(ServiceTest, rankListsKeepListPriceAndShopPriceApart)
{
    // The stray 7 is no dictionary and is skipped, leaving one product. Its price of 30 and
    // vlprice of 20 must not replace one another, and page_count arrives as page_total.
    shop.on("list_newhot").body(R"({"pageinfo": {"page_count": 3},
        "list": [7, {"pid": 1, "price": "30", "vlprice": "20", "range_price": {"maxSalePrice": "25"}}]})");
    VLBangService bang;
    // The size is asserted before indexing, since an empty list would make list[0] invalid.
    const auto ranks = await<ProductRanks>([&](auto done) { bang.listNewhot(10, 1, done); });
    ASSERT_EQ(ranks.list.size(), 1);
    EXPECT_EQ(ranks.list[0]->price, "30");
    EXPECT_EQ(ranks.list[0]->vlprice, "20");
    EXPECT_EQ(ranks.list[0]->rangePrice->maxSalePrice, "25");
    EXPECT_EQ(ranks.pageInfo->page_total, "3");
}

TEST_F(ServiceTest, promotionsAndRecommendationsArrive)
{
    VLBangService bang;
    // No reply is prepared in this test, so the expected names and counts come from the sample
    // shop's data.
    const auto promo = await<Promo>([&](auto done) { bang.listPromo("1200", "3", 1, 0, 10, done); });
    EXPECT_EQ(promo.pageInfo->total_num, "1");
    EXPECT_EQ(elementAt(promo.allPromoType, 0)->name, "买就送");
    EXPECT_EQ(elementAt(promo.categories, 0)->Name, "T 恤");
    EXPECT_EQ(elementAt(promo.productListInfo, 0)->word->string, "赠品二选一，送完即止");

    // The arguments are page 2 and then 6 per page, the reverse of listNewhot, which takes the
    // page size first.
    const auto reco = await<Reco>([&](auto done) { bang.listReco(2, 6, done); });
    EXPECT_EQ(reco.products.size(), 6);
    EXPECT_EQ(reco.pageInfo->current_page, "2");
    EXPECT_TRUE(elementAt(reco.products, 0)->stars);

    // The feed and the chart must start with the same product although their records name things
    // differently: product_id matches vl_id, and the feed's vlprice matches the chart's price. A
    // null type and page 0 ask for the chart without narrowing it.
    const auto feed = await<ProductBestsell>([&](auto done) { bang.listProductBestsellpage(1, 3, done); });
    const auto chart = await<Bang2nd>([&](auto done) { bang.listBangNew2ndWithType({}, 0, done); });
    ASSERT_EQ(feed.productList.size(), 3);
    EXPECT_EQ(feed.productList[0]->product_id, elementAt(chart.list, 0)->vl_id);
    EXPECT_EQ(feed.productList[0]->vlprice, elementAt(chart.list, 0)->price);
}
