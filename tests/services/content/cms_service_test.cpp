/*
 * Follows a content page from its request to the cached record. The wire test pins the query, the
 * extra tail and the port of each way to ask; the next tests look at how a reply becomes a list of
 * typed components and from which part of the JSON each kind takes its fields. The last one runs
 * the shared cache through a failed fetch, a good one and a clearing.
 */
#include "services/content/load_cache.h"
#include "services/product/product_info.h"
#include "services/wire_test.h"

template <class Record>
static Shared<Record> component(const QByteArray &json)
{
    // A component of another type than Record comes out null here, and the check then prints the
    // JSON that caused it.
    const auto record = componentFrom(Value::fromJson(json)).as<Record>();
    EXPECT_TRUE(record) << json.toStdString();
    return record;
}

TEST_F(WireTest, pageRequests)
{
    VLCmsService cms;
    // Without an img_size from the caller, the tail adds one; with it, the tail is gone. A pageid
    // within the button string gives way to the call's own, so a=1&pageid=8 leaves a=1.
    const Params picture { { "img_no", "3" } }, size { { "img_size", "b" } };
    // clang-format off
    expectSent({
        { [&] { cms.listCmsInfo("0", {}); }, "list_cms_info&pageid=0&get_screen=1" },
        { [&] { cms.listCmsInfo("00", {}); }, "list_cms_info&pageid=00" },
        { [&] { cms.listCmsInfo("7", 2, {}); }, "list_cms_info&pageid=7&page_no=2 | port 8585" },
        { [&] { cms.listCmsInfo("0", std::nullopt, {}); }, "list_cms_info&pageid=0 | port 8585" },
        { [&] { cms.listCmsInfo("7", 2, picture, {}); }, "list_cms_info&pageid=7&page_no=2&img_no=3 | tail img_size=l" },
        { [&] { cms.listCmsInfo("7", 2, size, {}); }, "list_cms_info&pageid=7&page_no=2&img_size=b" },
        { [&] { cms.listCmsInfoWithBtnstr("7", 2, "a=1&pageid=8", {}); }, "list_cms_info&pageid=7&page_no=2&a=1" },
        { [&] { cms.listCmsInfoPad("7", 2, 9, {}); }, "list_cms_info&pageid=7&page_no=2&page_size=9 | port 8285" },
        { [&] { cms.listCmsInfoWithScreen({}); }, "list_cms_info&pageid=0&get_screen=1 | port 8585" },
    });
    // clang-format on
}

TEST_F(ServiceTest, aPageKeepsTheComponentsThatItKnows)
{
    // Five entries go in and three come out. The unknown 999 and the null are dropped, which moves
    // 91 up to index 1 and 118 to index 2.
    shop.on("list_cms_info").body(R"({"templetInfo": {}, "screenInfo": [{"page_id": "5"}], "ret": [{"component_id": 12},
        {"component_id": "999"}, null, {"component_id": "91"}, {"component_id": "118", "current_page": "1"}]})");
    VLCmsService cms;
    const auto page = await<VLCmsInfo>([&](auto done) { cms.listCmsInfo("7", 123, done); });

    ASSERT_EQ(page.compoAry.size(), 3);
    EXPECT_TRUE(page.compoAry[1].as<Component91Info>());
    // No entry of the body holds 123: the number comes from the page that was asked for.
    EXPECT_EQ(elementAt(page.componentsOf<Component87Info>(), 0)->current_page, "123");
    EXPECT_FALSE(page.templetInfo);
    EXPECT_EQ(page.screenInfo.count(), 1);

    EXPECT_EQ(Utilities::indexForCompo(page, CmsKind::TimedSale118), 2);
    EXPECT_EQ(Utilities::indexForCompo(page, CmsKind::HotWords), Utilities::NoSuchCompo);
    EXPECT_TRUE(Utilities::isContainProductListCompo(page));
    EXPECT_FALSE(Utilities::isContainHtmlCompo(page));
    // Even a page without any components answers true here.
    EXPECT_TRUE(Utilities::isContainBtnCompo({}));
}

TEST(Components, takeTheirFieldsFromWhereEachKindHasThem)
{
    const auto splash = component<LoadingCompo>(R"({"component_id": 19, "page_name": "N",
        "content": {"conf": {"show_way": 2}, "value": [{"img_url": "a"}, {}, {"img_url": "b"}]}})");
    EXPECT_EQ(splash->page_name + splash->show_way + splash->imgs.join(""), "N2ab");

    const auto products = component<ProductListCompo>(R"({"component_id": "22", "page_count": 1, "page_id": 5,
        "conf": {"page_count": 3}, "content": {"value": [{"id": 7, "stars": {"full_star": 4}}]}})");
    // The page_count of 3 within conf wins over the 1 beside it, and numbers in the JSON arrive as
    // text, hence 5, 3 and 4 in a row.
    EXPECT_EQ(products->page_id + products->page_count + elementAt(products->values, 0)->stars->full_star, "534");

    const auto offers = component<PromListCompo>(R"({"component_id": 14,
        "content": {"value": [{"product_id": 7, "publish_info": {"publisher": "P"}}]}})");
    EXPECT_EQ(offers->values.value(0)->product_id + offers->values.value(0)->publishInfo->publisher, "7P");

    const auto outlet = component<Outlets>(
        R"({"component_id": 142, "content": {"value": [{"shop_id": "1", "img_url": "a"}, {"shop_id": "2"}]}})");
    // The entries are read into one record: the second replaces shop_id, but has no img_url and so
    // leaves the first one's. The record's own component_id stays empty.
    EXPECT_EQ(outlet->shop_id + outlet->img_url + outlet->component_id, "2a");

    const auto club = component<Component93Info>(R"({"component_id": 93, "page_count": 2, "content":
        {"conf": {"page_size": 9}, "value": [{"apply_id": 1, "product_list": [{"product_id": 7}]}]}})");
    const auto section = elementAt(club->sections, 0);
    // Reads as page count 2, page size 9, apply_id 1 and product 7.
    EXPECT_EQ(
        club->pageCount + club->pageSize + section->apply_id + section->product_list.value(0)->product_id, "2917");

    EXPECT_EQ(component<HtmlCompo>(R"({"component_id": 4, "content": {"value": {"html": "<p>"}}})")->html, "<p>");
    // These three kinds end up with exactly one value, whether the JSON has an empty object, an
    // empty list or two entries.
    EXPECT_EQ(component<Component65info>(R"({"component_id": 65, "content": {"value": {}}})")->values.size(), 1);
    EXPECT_EQ(component<Component48info>(R"({"component_id": 48, "content": {"value": []}})")->values.size(), 1);
    EXPECT_EQ(component<Component50info>(R"({"component_id": 50, "content": {"value": [{}, {}]}})")->values.size(), 1);
    EXPECT_EQ(component<Component87Info>(R"({"component_id": 97, "page_id": "1234"})")->current_page, "1234");
    // A kind without a record of its own becomes a plain Compo, which doesn't take over page_id.
    EXPECT_TRUE(component<Compo>(R"({"component_id": 198, "page_id": "77"})")->page_id.isNull());
}

TEST_F(ServiceTest, theCacheFetchesAPageOnceAndAgainAfterAFailure)
{
    LoadCache &cache = LoadCache::sharedCache();
    shop.on("list_cms_info").error(1, "系统繁忙");
    // The cache is asked again on each round. Two requests in all show that a failure isn't kept
    // and that asking during a fetch sends nothing more.
    ASSERT_TRUE(eventually([&] {
        cache.cacheCMSDataByPageID(CmsPage::Account);
        return bool(cache.loadCMSDataFromCacheForID(CmsPage::Account));
    }));
    EXPECT_EQ(sent("list_cms_info").size(), 2);

    const auto menus = cache.loadCMSDataFromCacheForID(CmsPage::Account)->componentsOf<Component63Info>();
    EXPECT_EQ(elementAt(menus, 0)->component63ItemsArray.value(0)->show_word, "我的礼券");
    cache.clearCMSDataChache();
    EXPECT_FALSE(cache.loadCMSDataFromCacheForID(CmsPage::Account));
}
