#include "features/shops/shop_info_view_controller.h"
#include "features/shops/shop_listing.h"
#include "features/shops/shop_product_views.h"
#include "features/shops/shop_view_controller.h"
#include "support/listed_products.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"
#include "ui/tables/table_view.h"
#include "ui/views/window.h"

namespace {

constexpr auto HomeShopName = "晴朗家居旗舰店";
constexpr auto ShopSearch = "shop_search";

class NativeShop : public ShopTest {
protected:
    static void enter()
    {
        open("shop://id=2001");
        ASSERT_TRUE(comesToRead("新品上架"));
    }

    static void search(const QString &keyword)
    {
        tap("搜索店内商品");
        skipTime(0.3);
        type(keyword + '\n');
        skipTime(0.5);
        waitForReplies();
    }

    QStringList namesOf(const ShopQuery &query)
    {
        QStringList names;
        const auto page = await<VLSearchstore>([&](auto done) { service_.searchInShop("2001", 1, 50, query, done); });
        for (const auto &product : page.products)
            names.append(product->product_name);
        return names;
    }

    static ui::TableView &table() { return *findView<ui::TableView>(); }
    static qsizetype depth() { return VLUIUtils::selectedTab()->screens().size(); }

    static void pullAtTheEnd()
    {
        table().setContentOffset({ 0, table().contentSize().height() - table().height() });
        ui::Customer::drag({ 160, 400 }, { 160, 340 });
        skipTime(1); // A list that still moves takes no tap.
    }

private:
    VLShopService service_;
};

}

TEST(ShopLinks, sayWhatIsListed)
{
    const auto words = [](const ShopListing &listing) {
        return QStringList { listing.title, listing.keyword, listing.categoryId }.join('|');
    };
    const std::pair<QString, QString> links[] = {
        { "local_shopsearch://keyword=灯&cate_id=3", "灯|灯|" },
        { "shop_search://id=1&key=灯", "店内搜索|灯|" },
        { "shop_search://id=1&keyword=100%", "100%|100%|" },
        { "local_shopnew://", "新品上架||" },
        { "local_shopcate://cate_id=3&cid=4&cate_name=枕头", "枕头||3" },
        { "shop_category://id=1&cid=4", "||4" },
        { "shop_category://id=1", "全部商品||" },
        { "local_shopproducts://", "全部商品||" },
    };
    for (const auto &[link, expected] : links)
        EXPECT_EQ(words(ShopListing::forLink(link)), expected) << qUtf8Printable(link);
    EXPECT_EQ(words(ShopListing::forPageLink("shop_category://cid=4&cate_name=%41")), "%41||4");
}

TEST(ShopServices, takeThreeColoursInTurn)
{
    const std::pair<QString, QString> colors[] = { { "1", "{140,185,130,1}" }, { "2", "{255,150,50,1}" },
        { "3", "{255,130,150,1}" }, { "4", "{140,185,130,1}" }, { "0", "{255,255,255,0}" }, { {}, "{255,255,255,0}" } };
    for (const auto &[id, color] : colors)
        EXPECT_EQ(ShopInfoViewController::getColorStringForServiceID(id), color);
}

TEST_F(NativeShop, isEnteredFromAProductAndLeftForIt)
{
    const QStringList byPrice = namesOf({ .keyword = "晴朗", .sortType = "price" });
    ASSERT_GT(byPrice.size(), 10);
    open("product://pid=1601");
    waitForReplies();
    const Ref<ui::ViewController> product = VLUIUtils::topScreen();
    scrollTo(HomeShopName);
    tap(HomeShopName);
    ASSERT_TRUE(comesToRead("新品上架"));
    EXPECT_TRUE(VLTabBarController::current()->tabBar().frame().intersects(ui::window().bounds()));
    savePicture("shop-native");

    search("晴朗");
    auto failure = shop.on(ShopSearch).where("page_no", "2").error(7, "系统繁忙");
    tap("价格");
    waitForReplies();
    savePicture("shop-products");
    const auto asked = sent(ShopSearch).size();
    tap("价格");
    waitForReplies();
    EXPECT_EQ(sent(ShopSearch).size(), asked);

    pullAtTheEnd();
    ASSERT_TRUE(comesToRead("系统繁忙"));
    EXPECT_TRUE(reads(byPrice[9]));
    scrollTo(byPrice.last());
    EXPECT_EQ(productsDown(table()), byPrice);
    EXPECT_EQ(failure.hits(), 1);
    goBack();

    tap("商品分类");
    tap("家居家纺");
    savePicture("shop-categories");
    tap("沙发");
    EXPECT_TRUE(comesToReadPart("沙发 "));
    goBack();
    ui::Customer::drag({ 150, 300 }, { 300, 300 });
    EXPECT_TRUE(comesToRead("商品分类"));
    goBack();

    tap("店铺信息");
    EXPECT_TRUE(comesToReadPart("杭州"));
    savePicture("shop-info");
    goBack();
    goBack();
    EXPECT_EQ(VLUIUtils::topScreen(), product.get());
}

TEST_F(NativeShop, aCouponLeadsToItsProducts)
{
    enter();
    tap("满159可用");
    waitForReplies();
    EXPECT_EQ(lastRequest("get_coupon_products").value("apply_id"), "508");
}

TEST_F(NativeShop, eachStepOfEnteringMayFail)
{
    shop.stop();
    open("shop://id=2001");
    ASSERT_TRUE(comesToRead("刷新一下"));
    EXPECT_TRUE(reads("店铺"));
    shop.start();
    shop.on("shop_main").error(7);
    shop.on("shop_scroll").error(7, "没有广告");
    tap("刷新一下");
    ASSERT_TRUE(comesToRead("加载失败，请点击屏幕重试"));
    EXPECT_TRUE(reads("店铺"));
    tap("加载失败，请点击屏幕重试");
    EXPECT_TRUE(comesToRead("新品上架"));
    EXPECT_FALSE(reads("没有广告"));
    EXPECT_EQ(depth(), 2);
}

TEST_F(NativeShop, anUnknownShopGetsTheShopsReason)
{
    for (const char *link : { "shop://id=99999", "shop://id=99999&show_type_sp=1", "shop_desc://id=99999" }) {
        open(link);
        EXPECT_TRUE(comesToRead("该店铺不存在")) << link;
        savePicture("shop-unknown");
        goBack();
        skipTime(3);
    }
}

TEST_F(NativeShop, opensInItsOwnTabOnlyAndNotAfterLeaving)
{
    auto late = shop.on("get_mixshop_show_type").hold();
    open("shop://id=2001");
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    selectTab(Tab::Search);
    late.release();
    waitForReplies();
    EXPECT_EQ(depth(), 1);
    selectTab(Tab::Home);
    EXPECT_TRUE(comesToRead("新品上架"));
    EXPECT_EQ(depth(), 2);
    goBack();

    auto later = shop.on("get_mixshop_show_type").hold();
    open("shop://id=2001");
    ASSERT_TRUE(eventually([&] { return later.hits() == 1; }));
    goBack();
    later.release();
    waitForReplies();
    EXPECT_EQ(depth(), 1);
}

TEST_F(NativeShop, ignoresLinksThatLeadNowhere)
{
    shop.on("shop_main").remove("/shop_info").set("/categories", "[]");
    enter();
    auto &home = dynamic_cast<ShopViewController &>(*VLUIUtils::topScreen());
    for (const char *link :
        { "", "http://example.com/", "local_searchbar://", "local_shopinfo://shop_id=2001", "local_shopcates://" }) {
        home.handleLocalLinkURL(link);
        skipAnimations();
        EXPECT_EQ(depth(), 2) << link;
        EXPECT_FALSE(reads("搜索商家")) << link;
    }
}

TEST_F(NativeShop, wordsReachTheListWhole)
{
    shop.on("shop_main").set("/categories", R"([{"Category": "1100", "Name": "杯&壶=1", "shopID": "2002"}])");
    enter();
    for (const char *keyword : { "a&b=c", "100%", "%41" }) {
        search(keyword);
        EXPECT_TRUE(reads(keyword));
        EXPECT_EQ(lastRequest(ShopSearch).value("keyword"), keyword);
        goBack();
    }
    search("望远镜");
    savePicture("shop-nothing-found");
    tap("重新搜索");

    shop.on(ShopSearch).remove("/current_category");
    tap("商品分类");
    tap("杯&壶=1");
    waitForReplies();
    EXPECT_EQ(VLUIUtils::topScreen()->title(), "杯&壶=1");
    EXPECT_EQ(lastRequest(ShopSearch).value("shop_id"), "2002");
}

TEST_F(NativeShop, newArrivalsHaveOneOrder)
{
    enter();
    tap("新品上架");
    waitForReplies();
    EXPECT_FALSE(reads("销量"));
    pullAtTheEnd();
    waitForReplies();
    EXPECT_EQ(lastRequest(ShopSearch).value("page_no"), "2");
    EXPECT_EQ(lastRequest(ShopSearch).value("sort_type"), "time");
}

TEST_F(NativeShop, aFailedListReloadsAndAnEmptyPageKeepsItsRows)
{
    const QStringList first = namesOf({ .sortType = "sale" }).first(10);
    shop.on(ShopSearch).error(7, "系统繁忙");
    open("shop_category://id=2001");
    EXPECT_TRUE(comesToRead("系统繁忙"));
    savePicture("shop-products-failed");
    shop.on(ShopSearch).where("page_no", "2").set("/products", "[]");
    tap("抱歉，数据载入失败\n请点击屏幕刷新");
    ASSERT_TRUE(comesToRead(first[0]));
    EXPECT_FALSE(reads("抱歉，数据载入失败\n请点击屏幕刷新"));

    pullAtTheEnd();
    waitForReplies();
    EXPECT_EQ(productsDown(table()), first);
    EXPECT_EQ(lastRequest(ShopSearch).value("page_no"), "2");
}

TEST_F(NativeShop, aNewSortDropsThePageUnderWay)
{
    const QStringList byPrice = namesOf({ .sortType = "price" });
    open("shop_category://id=2001");
    waitForReplies();
    auto late = shop.on(ShopSearch).where("page_no", "2").hold();
    pullAtTheEnd();
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    tap("价格");
    ASSERT_TRUE(comesToRead(byPrice[0]));
    late.release();
    waitForReplies();
    scrollTo(byPrice.last());
    EXPECT_EQ(productsDown(table()), byPrice);
}

TEST_F(NativeShop, aReusedRowKeepsNothingOfAnotherProduct)
{
    const auto cell = make<ShopProductCell>();
    ui::window().add(cell).setFrame({ 0, 100, 320, ShopProductCell::Height });
    const QStringList before = texts();
    cell->setCellData(recordFrom<Storeproduct>(
        Value::dictionary({ { "product_name", "灯" }, { "price", "9.00" }, { "total_review_count", "3" } })));
    EXPECT_TRUE(reads("¥9.00") && reads("(3)"));
    cell->setCellData(recordFrom<Storeproduct>(Value::dictionary({ { "product_id", "1" } })));
    EXPECT_EQ(texts(), before);
}
