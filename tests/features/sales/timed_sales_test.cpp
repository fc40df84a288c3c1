/*
 * Plays a customer on the timed sale pages against the test shop and compares the screen with the
 * requests that were sent. A fault strikes the next matching request, so a test that wants a later
 * page to fail awaits the first reply before it sets the fault. TimedSales reads the table and the
 * request log; ComingSlot launches the client late, so that the server can be prepared before the
 * client asks it anything. The KillsList test needs no screen and feeds a reply straight to
 * mergeKillPage.
 */
#include "features/sales/timed/kill_cells.h"
#include "features/sales/timed/timed_sale_view_controller.h"
#include "sampleshop/shapes/products/timed_sale.h"
#include "sampleshop/state/world.h"
#include "support/shop_test.h"
#include "ui/controls/spinner.h"
#include "ui/screens/navigation_controller.h"
#include "ui/tables/table_view.h"

namespace {

constexpr auto AllLoaded = "全部加载完毕";
constexpr int NextSale = 332;

class TimedSales : public ShopTest {
protected:
    static ui::TableView &list() { return *findView<ui::TableView>(); }
    // The last section holds one row that is no offer: 12 rows mean 11 offers.
    static int offerCount() { return list().numberOfRows(list().numberOfSections() - 1) - 1; }
    static bool spins()
    {
        // Other spinners may turn at the same time, so only one that lies two levels below a
        // KillMoreCell counts. The superviews are asked for last, after the view has proved to be
        // a turning spinner.
        return frontView([](ui::View &view) {
            const auto *const spinner = dynamic_cast<ui::Spinner *>(&view);
            return spinner && spinner->isSpinning() && dynamic_cast<KillMoreCell *>(view.superview()->superview());
        });
    }
    static void jumpToEnd()
    {
        // 1e6 lies far below the end of any list here; nearestRest turns it into a position at
        // which the list can stay.
        list().setContentOffset(list().nearestRest({ 0, 1e6 }));
        skipAnimations();
    }
    static bool firstOfferOpens()
    {
        tap(*findView<ui::TableView>()->cellAt({ 0, 0 }));
        // The tab's first screen, the sale page and the product make three; a tap that opens
        // nothing leaves two. Callers must therefore have exactly one page open above the first
        // screen.
        return VLUIUtils::selectedTab()->screens().size() == 3;
    }
    QString pagesAskedFor()
    {
        QStringList pages;
        // Repeats are kept in the order of sending, so "1 2 2" tells that page 2 was asked for
        // twice. Requests for other page ids are left out.
        for (const auto &request : sent("list_cms_info")) {
            if (request.value("pageid") == "3041")
                pages += request.value("page_no");
        }
        return pages.join(' ');
    }
    sampleshop::Promotion nextSale()
    {
        sampleshop::Promotion sale;
        shop.withWorld([&](sampleshop::World &world) { sale = sampleshop::timedSaleNamed(world, NextSale); });
        return sale;
    }
};

class ComingSlot : public TimedSales, public testing::WithParamInterface<const char *> {
    void SetUp() override
    {
        // Passes over ShopTest's own set-up, so each test of this suite has to call launch()
        // itself.
        UnlaunchedShopTest::SetUp();
    } // The client takes a first reading of the time at its launch.
};

// The device's clock says that there are ten minutes to go; the server's says five.
TEST_P(ComingSlot, opensAtItsPriceWhenTheServersClockHasReachedIt)
{
    launch();
    waitForReplies();
    const auto sale = nextSale();
    // The client has launched by now and has its first reading; the page opened next must correct
    // it by the server's time, which leaves 300 seconds.
    shop.setClock(sale.begins - 300);
    open(GetParam());
    waitForReplies();
    EXPECT_TRUE(reads("距离本场开始") && reads("¥119.00"));
    savePicture(QString("coming-") + GetParam()[0]);
    // Of the 300 seconds 180 pass, so a little less than 120 remain and the display begins with
    // 00:01. By the device's clock it would still be about seven minutes.
    skipTime(180);
    EXPECT_FALSE(firstOfferOpens());
    EXPECT_TRUE(comesToReadPart("00:01:"));

    // 180 and 122 seconds make 302, just past the 300 that the server gave, while the device's
    // clock would keep the slot shut for almost five minutes more. The server's clock is moved
    // first, so that a reading taken at zero finds the sale begun.
    shop.setClock(sale.begins);
    skipTime(122);
    EXPECT_TRUE(comesToRead("距离本场结束"));
    EXPECT_TRUE(comesToReadPart("11:59:"));
    EXPECT_TRUE(firstOfferOpens());
    waitForReplies();
    EXPECT_EQ(lastRequest("get_product").value("pid"), "1202");
    EXPECT_TRUE(comesToReadPart("119.00"));
}

// Test names allow no colon or slash, so the scheme alone names each case: kill and seckill.
INSTANTIATE_TEST_SUITE_P(Both, ComingSlot, testing::Values("kill://page_id=3041&seq=1", "seckill://page_id=3018&seq=1"),
    [](const auto &link) { return QString(link.param).section(':', 0, 0).toStdString(); });

TEST_P(ComingSlot, staysShutByTheDevicesClockAloneButAsksTheServerAgain)
{
    // Set before the launch, so that the client never gets a reading and has just the device's
    // clock to go by.
    shop.on("get_time").status(503).always();
    shop.withWorld([](sampleshop::World &world) {
        std::ranges::find(world.promotions, NextSale, &sampleshop::Promotion::id)->begins = world.now() + 100;
    });
    launch();
    open(GetParam());
    waitForReplies();
    // The sale begins after 100 seconds, so 110 take the countdown to zero. Zero alone must not
    // open the offers.
    skipTime(110);
    waitForReplies();
    EXPECT_TRUE(reads("00:00:00"));
    EXPECT_FALSE(firstOfferOpens());

    shop.clearFaults();
    // Five seconds past the start, so the first reading that succeeds opens the slot.
    shop.setClock(nextSale().begins + 5);
    EXPECT_TRUE(inDueTime([] { return reads("距离本场结束"); }));
    EXPECT_TRUE(firstOfferOpens());
}

TEST_F(TimedSales, aSlotThatIsOverOpensNothingAndOneBeyondTheLastIsTheFirst)
{
    for (const QString page : { "kill://page_id=3041", "seckill://page_id=3018" }) {
        // No slot has the number 9, so the page shows the first one, to which these prices belong.
        open(page + "&seq=9");
        waitForReplies();
        EXPECT_TRUE(reads("¥129.00") && reads("¥ 399.00") && reads("3.2折"));
        savePicture(page.section(':', 0, 0));
        tap("早场");
        EXPECT_TRUE(comesToRead("¥239.00"));
        waitForReplies();
        EXPECT_TRUE(reads("00:00:00"));
        savePicture(page.section(':', 0, 0) + "-over");
        // The ribbon bears no text to look for and is known by its size; the numbers here have to
        // follow any change to it.
        EXPECT_FALSE(frontView([](ui::View &view) { return view.size() == QSizeF(55, 27); }))
            << "No ribbon urges to buy";
        EXPECT_FALSE(firstOfferOpens());
        goBack();
    }
}

TEST_F(TimedSales, withoutAReadableDateThePagesWordAndTheSectionDecide)
{
    // One slot's date becomes a word and another's is missing. The value given to set is JSON
    // text, hence the quotes inside the raw string.
    shop.on("list_cms_info")
        .where("pageid", "3041")
        .set("/ret/0/content/value/0/advance_date", R"("soon")")
        .remove("/ret/3/content/value/0/advance_date");
    open("kill://page_id=3041");
    waitForReplies();
    EXPECT_TRUE(reads("抢购中") && reads("距离本场结束"));
    EXPECT_FALSE(reads("00:00:00"));
    tap("早场");
    EXPECT_TRUE(reads("00:00:00"));
    EXPECT_FALSE(firstOfferOpens());
    tap("今日场");
    tap("¥129.00");
    EXPECT_TRUE(comesToRead("加入购物车"));
}

// While a computer sleeps, only its date moves on.
TEST_F(TimedSales, theCountdownIsRightWhenTheComputerWakes)
{
    for (const char *link : { "kill://page_id=3041&seq=1", "seckill://page_id=3018&seq=1" }) {
        const QDateTime before = Clock::date();
        open(link);
        waitForReplies();
        EXPECT_TRUE(comesToReadPart("00:09:")) << link;
        // Five minutes of sleep turn 00:09 into 00:04. The date is put back below, or the second
        // link would start with five minutes instead of ten.
        Clock::setDate(Clock::date().addSecs(300));
        skipTime(1);
        EXPECT_TRUE(comesToReadPart("00:04:")) << link;
        Clock::setDate(before);
        goBack();
    }
}

TEST_F(TimedSales, aFailedPageRestsUntilTheCustomerScrollsOrTaps)
{
    open("kill://page_id=3041&seq=2");
    waitForReplies();
    // The first page is already here, so the error meets page 2. It must end the spinner and not
    // be followed by another request of the page's own accord.
    shop.on("list_cms_info").where("page_no", "2").error(7);
    jumpToEnd();
    waitForReplies();
    EXPECT_FALSE(spins());
    EXPECT_EQ(pagesAskedFor(), "1 2");

    shop.on("list_cms_info").where("page_no", "2").status(503);
    tap("加载更多");
    EXPECT_TRUE(comesToRead("请检查您的设备是否已经联网"));
    waitForReplies();
    EXPECT_EQ(pagesAskedFor(), "1 2 2");

    auto late = shop.on("list_cms_info").where("page_no", "2").hold();
    // The second drag comes while the request is held and must not send another; the list of pages
    // below would show it.
    for (int drags = 0; drags < 2; ++drags)
        ui::Customer::drag({ 160, 400 }, { 160, 300 });
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    EXPECT_TRUE(spins());
    late.release();
    scrollTo(AllLoaded);
    // Page 2 failed twice, came at the third attempt and was followed by page 3.
    EXPECT_EQ(pagesAskedFor(), "1 2 2 2 3");
    EXPECT_EQ(offerCount(), 11);

    tap("今日场"); // Its pages have come along.
    EXPECT_EQ(offerCount(), 8);
    skipTime(1);
    EXPECT_EQ(list().contentOffset().y(), 0);
}

TEST_F(TimedSales, pagingEndsAtThePageCountThoughRepliesLackTheSlot)
{
    open("kill://page_id=3041&seq=2");
    waitForReplies();
    // Page 2 comes without the slot and page 3 without anything, so the 4 offers of the first page
    // are all there is. The page count still has to end the paging.
    shop.on("list_cms_info").where("page_no", "2").remove("/ret/2");
    shop.on("list_cms_info").where("page_no", "3").set("/ret", "[]");
    scrollTo(AllLoaded);
    EXPECT_EQ(pagesAskedFor(), "1 2 3");
    EXPECT_EQ(offerCount(), 4);
}

TEST_F(TimedSales, aReplyWithoutComponentsSkipsNoPage)
{
    open("kill://page_id=3041&seq=2");
    waitForReplies();
    // An empty reply does not count as page 2. The tap asks for that page again; had it gone on to
    // page 3, fewer than 11 offers would be shown.
    shop.on("list_cms_info").where("page_no", "2").set("/ret", "[]");
    jumpToEnd();
    waitForReplies();
    EXPECT_FALSE(spins());
    EXPECT_EQ(pagesAskedFor(), "1 2");
    tap("加载更多");
    scrollTo(AllLoaded);
    EXPECT_EQ(offerCount(), 11);
}

TEST_F(TimedSales, aRefreshDropsThePageUnderWayAndAFailedOneKeepsTheList)
{
    const auto pullDown = [] {
        // A pull refreshes only from the top, and the list has just been moved to its end.
        list().setContentOffset({});
        ui::Customer::drag({ 160, 180 }, { 160, 480 }, 1);
        skipAnimations();
    };
    open("kill://page_id=3041&seq=2");
    waitForReplies();
    auto late = shop.on("list_cms_info").where("page_no", "2").hold();
    jumpToEnd();
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    // The changed price tells the refreshed first page from the old one.
    shop.on("list_cms_info").where("page_no", "1").set("/ret/2/content/value/0/sale_price", "1");
    pullDown();
    ASSERT_TRUE(comesToRead("¥1.00"));
    // Page 2 was asked for before the refresh, so its offers must not join the new list, which
    // keeps its 4.
    late.release();
    waitForReplies();
    EXPECT_EQ(offerCount(), 4);

    // An error and a reply without components both count as failures and leave the old offers
    // standing.
    for (const char *body : { R"({"errorCode":7})", R"({"errorCode":0,"ret":[]})" }) {
        shop.on("list_cms_info").where("page_no", "1").body(body);
        pullDown();
        waitForReplies();
        EXPECT_TRUE(reads("¥1.00")) << body;
    }
    scrollTo(AllLoaded);
    EXPECT_EQ(offerCount(), 11);
}

TEST_F(TimedSales, aFailedFirstPageCanBeTriedAgainAndAnEmptyOneSaysSo)
{
    shop.on("list_cms_info").where("pageid", "3018").error(7);
    open("seckill://page_id=3018");
    waitForReplies();
    // Here a component has come, though with an empty entry: that is a page without offers, not a
    // failure, so a different text appears.
    shop.on("list_cms_info").where("pageid", "3018").body(R"({"errorCode":0,"ret":[{"content":{"value":[{}]}}]})");
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("暂无秒杀活动"));
    savePicture("seckill-empty");
    tap("刷新");
    ASSERT_TRUE(comesToRead("¥129.00"));
    EXPECT_FALSE(reads("暂无秒杀活动"));

    skipAnimations();
    shop.on("list_cms_info").body(R"({"errorCode":0,"ret":[{"content":{"value":[{}]}}]})");
    ui::Customer::drag({ 160, 180 }, { 160, 480 }, 1);
    ASSERT_TRUE(comesToRead("暂无秒杀活动"));
    // Unlike a failed refresh, one that brings an empty page removes the old offers.
    EXPECT_TRUE(list().visibleCells().isEmpty());
}

TEST(KillsList, aSlotWhoseTimeHasArrivedTakesNoMorePages)
{
    const Value ret = Value::fromJson(R"([{"content":{"value":[]}},{"object_id":7,"page_count":3,"content":{
        "conf":{"section_type":2},"value":[{"product_id":1,"advance_date":5,"object_id":7,"banner_url":"-1"}]}}])");
    QList<KillsList> all;
    // The first component has no entries and makes no slot, so one remains. Its banner address
    // "-1" stands for no banner, and page 1 of 3 leaves more to load.
    mergeKillPage(all, ret, 1);
    ASSERT_EQ(all.size(), 1);
    EXPECT_FALSE(all[0].hasBanner() || all[0].isAllDataLoaded);

    all[0].timeArrived();
    all[0].timeArrived(); // It has no end.
    // The same reply comes as page 2 of 3. Nothing is added, and the slot already counts as
    // loaded, because its time has arrived.
    mergeKillPage(all, ret, 2);
    EXPECT_EQ(all[0].status(), SeckillStatus::OnSale);
    EXPECT_TRUE(all[0].isAllDataLoaded);
    EXPECT_EQ(all[0].kills.size(), 1);
}

TEST_F(TimedSales, aNotedTabIsSelectedAndOneBeyondTheLastMeansTheFirst)
{
    open("kill://page_id=3041&seq=0");
    waitForReplies();
    auto *const screen = dynamic_cast<TimedSaleViewController *>(VLUIUtils::topScreen());
    ASSERT_TRUE(screen);
    // Tabs count from 0, so 1 is the second, whose sale is still to come, and 99 falls back to the
    // first.
    screen->noteTabsChanged(1);
    EXPECT_TRUE(comesToRead("距离本场开始"));
    screen->noteTabsChanged(99);
    EXPECT_TRUE(comesToRead("距离本场结束"));
}

}
