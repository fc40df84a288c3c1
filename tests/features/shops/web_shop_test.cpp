/*
 * Drives a shop's web page inside the app against a local server and checks which screens its
 * links lead to. The tests open the shop, then tap in the page or set its location by script, and
 * afterwards compare the title, the depth of the tab and the requests the server has recorded.
 * Pages and replies arrive asynchronously, so a test waits for a title, a text or a depth before
 * it looks at anything that follows from it.
 */
#include "features/shops/web_shop_view_controller.h"
#include "support/local_server.h"
#include "support/shop_test.h"
#include "ui/controls/spinner.h"
#include "ui/screens/navigation_controller.h"

namespace {

constexpr auto ShopPage = "/m/shop.php";

class WebShop : public ShopTest {
protected:
    // A failed ASSERT in here leaves only this helper, not the test that called it.
    static void enter()
    {
        open("shop://id=2004");
        ASSERT_TRUE(comesToReadPart("店长推荐"));
        // The text can be readable while the page is still loading, so the end of loading is
        // awaited separately.
        ASSERT_TRUE(eventually([] { return !findView<ui::WebPage>()->isLoading(); }));
    }

    // The link is pasted between single quotes in the script, so it must not contain one itself.
    static void goTo(const QString &link) { findView<ui::WebPage>()->run("location.href = '" + link + "'"); }
    // The tab's root screen counts too: 1 means that the shop has been left, 2 that it is on top.
    static qsizetype depth() { return VLUIUtils::selectedTab()->screens().size(); }
    static bool comesToDepth(int wanted)
    {
        return eventually([=] { return depth() == wanted; });
    }
    static bool comesToTitle(const QString &title)
    {
        return eventually([&] { return VLUIUtils::topScreen()->title() == title; });
    }
};

}

TEST_F(WebShop, eachKindOfLinkDoesItsPart)
{
    enter();
    savePicture("shop-web");
    // These hold characters with a meaning in a query, and some outside ASCII; each must reach the
    // title and the request unchanged.
    for (const char *keyword : { "a&b=c", "100%", "帐篷" }) {
        typeInPage("搜索店内商品", keyword);
        tapInPage("搜索");
        ASSERT_TRUE(comesToTitle(keyword));
        waitForReplies();
        EXPECT_EQ(lastRequest("shop_search").value("keyword"), keyword);
        EXPECT_FALSE(VLUIUtils::selectedTab()->isBarHidden());
        goBack();
    }

    // The categories are visited twice on purpose: the information and the first visit each cost
    // one shop_main, the second visit none.
    const std::pair<QString, QString> entries[] = { { "全部商品", "全部商品" }, { "店铺简介", "商家信息" },
        { "商品分类", "商品分类" }, { "商品分类", "商品分类" } };
    for (const auto &[entry, title] : entries) {
        tapInPage(entry);
        ASSERT_TRUE(comesToTitle(title));
        waitForReplies();
        goBack();
    }
    EXPECT_EQ(sent("shop_main").size(), 2) << "The categories are kept.";

    goTo("shop_category://cid=1100");
    ASSERT_TRUE(comesToTitle("潮流女装"));
    goBack();

    // Nothing goes back after the two activities: they change the page in place, and a single
    // Escape at the end still reaches depth 1.
    tapInPage("本周上新");
    EXPECT_TRUE(comesToReadPart("刚刚到店"));
    goTo("shop_activity://page_id=2");
    EXPECT_TRUE(comesToReadPart("好价不贵"));
    EXPECT_TRUE(eventually([] { return !findView<ui::Spinner>(); }));

    goTo("product://pid=1601&from=shop.php");
    EXPECT_TRUE(comesToReadPart("北欧实木台灯"));
    goBack();

    tapInPage("会员登录");
    ASSERT_TRUE(comesToRead("手机号/邮箱/昵称"));
    goBack();
    ui::Customer::pressKey(Qt::Key_Escape);
    EXPECT_TRUE(comesToDepth(1));
    EXPECT_FALSE(VLUIUtils::selectedTab()->isBarHidden());
}

TEST_F(WebShop, anActivityOpensAtOnce)
{
    open("shop_activity://id=2004&page_id=2");
    EXPECT_TRUE(comesToReadPart("好价不贵"));
}

TEST_F(WebShop, aFailedFirstPageOffersARetryAndAWayBack)
{
    shop.stop();
    open("shop://id=2004&show_type_sp=0");
    ASSERT_TRUE(comesToRead("刷新一下"));
    savePicture("shop-web-failed");
    tapPicture("nav_back");
    EXPECT_EQ(depth(), 1);

    shop.start();
    // The 503 answers two loads, this opening and the next one, so only the retry after that gets
    // the page.
    shop.on(ShopPage).status(503).times(2);
    open("shop://id=2004&show_type_sp=0");
    ASSERT_TRUE(comesToRead("刷新一下"));
    tapPicture("nav_back");
    EXPECT_EQ(depth(), 1);

    open("shop://id=2004&show_type_sp=0");
    tap("刷新一下");
    EXPECT_TRUE(comesToReadPart("店长推荐"));
    EXPECT_TRUE(eventually([] { return !findView<ui::Spinner>(); }));
}

TEST_F(WebShop, aRedirectOutOfTheShopEndsTheWaiting)
{
    LocalServer elsewhere;
    // The redirect leads to an app link, so the page that was being waited for never comes and the
    // spinner has to go without it.
    elsewhere.on("/shop.php", { .status = 302, .headers = { { "Location", "product://pid=1601" } } });
    enter();
    goTo(elsewhere.url("/shop.php"));
    ASSERT_TRUE(comesToReadPart("北欧实木台灯"));
    waitForReplies();
    goBack();
    EXPECT_TRUE(eventually([] { return !findView<ui::Spinner>(); }));
}

TEST_F(WebShop, aPageUnderAnotherScreenOpensNothing)
{
    enter();
    // Taken while the page is in front, so that the script can still be run in it once another
    // screen lies on top.
    const Ref<ui::WebPage> page = findView<ui::WebPage>();
    tapInPage("全部商品");
    ASSERT_TRUE(comesToDepth(3));
    const qsizetype loads = shop.requests(ShopPage).size();
    // The reload is a marker: once its request arrives, the link set 300 ms earlier has had its
    // chance, and an unchanged depth means it was ignored.
    page->run("location.href = 'shop_search://key=x'; setTimeout(() => location.reload(), 300)");
    ASSERT_TRUE(eventually([&] { return shop.requests(ShopPage).size() > loads; }));
    EXPECT_EQ(depth(), 3);
}

TEST_F(WebShop, aFrameOpensNothingByLoadingAPage)
{
    LocalServer elsewhere;
    enter();
    const qsizetype loads = shop.requests(ShopPage).size();
    findView<ui::WebPage>()->run(QString("document.body.insertAdjacentHTML('beforeend', '<iframe src=%1></iframe>');"
                                         "setTimeout(() => location.reload(), 300)")
                                     .arg(elsewhere.url("/advert")));
    ASSERT_TRUE(eventually([&] { return shop.requests(ShopPage).size() > loads; }));
    EXPECT_EQ(depth(), 2);
}

TEST_F(WebShop, informationThatIsMissingCanBeAskedForAgain)
{
    // Only one reply lacks the information, so the retry finds it.
    shop.on("shop_main").remove("/shop_info");
    open("shop_desc://id=2004");
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("店铺评分"));
}

TEST_F(WebShop, theCategoriesOpenOnceAndOnlyOverTheShop)
{
    enter();
    shop.on("shop_main").error(7, "系统繁忙");
    tapInPage("商品分类");
    EXPECT_TRUE(comesToRead("系统繁忙"));
    EXPECT_EQ(depth(), 2);

    // With the reply held, a second tap must not send another request, and the late reply must not
    // put the categories over the product list: depth 3, not 4.
    auto late = shop.on("shop_main").hold();
    tapInPage("商品分类");
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    tapInPage("商品分类");
    tapInPage("全部商品");
    ASSERT_TRUE(comesToTitle("全部商品"));
    late.release();
    waitForReplies();
    EXPECT_EQ(depth(), 3);

    goBack();
    tapInPage("商品分类");
    EXPECT_TRUE(comesToTitle("商品分类"));
    EXPECT_EQ(depth(), 3);
    // The failed request and the held one. The failure was not kept, but the late reply was, and
    // it serves the last tap.
    EXPECT_EQ(sent("shop_main").size(), 2);
}
