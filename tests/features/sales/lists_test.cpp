/*
 * Tests the sale lists: flash prices, rankings, and the shop pages behind the nine-nine and
 * barcode links. Each is opened by its link, often with a first reply that fails, and then
 * scrolled until nothing more comes. Row counts and numbers of requests together show whether
 * pages were repeated, lost or asked for after the end.
 */
#include "base/user_defaults.h"
#include "services/content/nine_nine_news.h"
#include "support/shop_test.h"
#include "ui/tables/table_view.h"

namespace {

class SaleLists : public ShopTest {
protected:
    static int rowCount() { return findView<ui::TableView>()->numberOfRows(0); }
    // Stops 100 points short of the end and drags by 150, so the end is passed by a finger's
    // movement, as it would be by a customer's.
    static void scrollToEnd()
    {
        ui::TableView &table = *findView<ui::TableView>();
        table.setContentOffset(table.nearestRest({ 0, 1e6 }) - QPointF(0, 100));
        ui::Customer::drag({ 160, 400 }, { 160, 250 }, 1);
        waitForReplies();
    }
    // More rounds than the lists here have pages, so the row count is final afterwards.
    static void scrollThrough()
    {
        for (int pages = 0; pages < 5; ++pages)
            scrollToEnd();
    }
};

TEST_F(SaleLists, flashPricesPageOnAfterARetryAndOpenAtTheirPrice)
{
    shop.on("get_daily_flash_price").status(503);
    open("flash_price://");
    waitForReplies();
    tap("加载失败，请点击屏幕重试");
    ASSERT_TRUE(comesToReadPart("￥"));
    savePicture("flash-prices");
    // Without the currency sign, so that the price can also be found inside a longer text on the
    // product page.
    const QString price = texts().filter("￥").first().sliced(1);
    tap("￥" + price);
    waitForReplies();
    EXPECT_EQ(sent("get_product").size(), 1);
    EXPECT_TRUE(comesToReadPart(price));

    goBack();
    scrollThrough();
    EXPECT_EQ(rowCount(), 23);
    // The failed first try, then pages of 10, 10 and 3 rows.
    EXPECT_EQ(sent("get_daily_flash_price").size(), 1 + 3);
}

TEST_F(SaleLists, aFailedOrEmptyPageEndsTheFlashPrices)
{
    for (const char *body : { R"({"errorCode":7})", R"({"errorCode":0})" }) {
        // Pages are counted from 0 here, so 1 is the second: the list opens with ten rows and
        // stays at ten.
        shop.on("get_daily_flash_price").where("pn", "1").body(body);
        open("flash_price://");
        waitForReplies();
        scrollThrough();
        EXPECT_EQ(rowCount(), 10);
        EXPECT_FALSE(reads("加载更多") || reads("暂无今日闪价"));
        goBack();
    }
    shop.on("get_daily_flash_price").set("/product_list", "[]");
    open("flash_price://");
    EXPECT_TRUE(comesToRead("暂无今日闪价"));
    savePicture("flash-prices-empty");
}

TEST_F(SaleLists, titledRankListsCountOnThroughAFailedPage)
{
    const std::pair<QString, QString> lists[]
        = { { "list_bastsell", "畅销榜" }, { "list_newhot", "新书榜" }, { "list_5s", "五星榜" } };
    for (const auto &[action, title] : lists) {
        // A rule for each page, so the failures don't depend on the order in which they are set.
        shop.on(action).where("page", "2").error(7);
        shop.on(action).where("page", "1").status(503);
        open("bang://action=" + action);
        waitForReplies();
        savePicture("ranks-failed");
        tap("刷新一下");
        waitForReplies();
        EXPECT_TRUE(reads(title) && reads("1"));
        savePicture("ranks");
        scrollThrough();
        // Two requests for the first page, whose first try fails, and two more to get past the
        // failure of the second.
        EXPECT_EQ(sent(action).size(), 4);
        // The last row bears the number of rows, so the ranks run on from one page to the next
        // without a gap.
        EXPECT_TRUE(reads(QString::number(rowCount())));
        EXPECT_GT(rowCount(), 20);
        goBack();
    }
}

TEST_F(SaleLists, theIndexOfRankListsLeadsToProducts)
{
    shop.on("list_bang_new_1st").error(7);
    open("bang://");
    waitForReplies();
    tap("刷新一下");
    ASSERT_TRUE(comesToRead("热销榜"));
    savePicture("rank-index");
    tap("手机数码");
    EXPECT_TRUE(comesToRead("手机数码热销榜"));
    waitForReplies();
    savePicture("rank-list");
    scrollThrough();
    EXPECT_EQ(rowCount(), 32);
    EXPECT_EQ(lastRequest("list_bang_new").value("type"), "sales_1-1300");
    skipTime(2); // A tap on a list that still glides only stops it.
    // The rank of the last row, which is in view after scrolling to the end.
    tap("32");
    waitForReplies();
    EXPECT_EQ(sent("get_product").size(), 1);
}

TEST_F(SaleLists, theNineNineChannelNeedsNoPageIdAndCountsAsRead)
{
    // Cleared first, so that the flag found below can only come from opening the channel.
    UserDefaults::set(NineNineNews::IsReadKey, false);
    open("9k9://");
    EXPECT_TRUE(comesToReadPart("海盐味"));
    EXPECT_TRUE(UserDefaults::value(NineNineNews::IsReadKey).flag());
    skipAnimations();
    EXPECT_FALSE(reads("购物车")) << "The tab bar has gone";
    savePicture("nine-nine");
}

TEST_F(SaleLists, theShopsPageAboutBarcodesNamesARealOne)
{
    open("cms://page_id=3044");
    EXPECT_TRUE(comesToReadPart("找到手里的书"));
    savePicture("barcode-page");
    // This link is inside the page's own content and not a control of the app.
    tapInPage("看看这是哪一本");
    EXPECT_TRUE(comesToReadPart("远山"));
}

}
