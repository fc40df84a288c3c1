/*
 * Launches the app on its home page and checks its contents, further screens, recommendations
 * below the end, stored copy, promotion and pop-ups. Whatever shapes the launch, such as user
 * defaults, a stored page, shop replies or the held clock, has to be in place before start,
 * startWithPopUps or launch is called. A reply rule set without always() serves a single request,
 * so many tests let the first request fail and expect the next to succeed. Timed behaviour is
 * tested by holding the clock and moving it on with skipTime.
 */
#include "base/notices.h"
#include "base/user_defaults.h"
#include "core/logs/user_operate_log.h"
#include "core/request/identity.h"
#include "core/support/views.h"
#include "device/profile.h"
#include "features/home/guan_entry_view.h"
#include "features/home/home_view_controller.h"
#include "features/home/recommendations/product_recommend_view.h"
#include "features/home/stored_home_page.h"
#include "features/home/storeys.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/loading_view.h"
#include "kit/products/product_item_view.h"
#include "shell/app_notices.h"
#include "support/shop_test.h"

namespace {

class Home : public UnlaunchedShopTest {
protected:
    void start()
    {
        launch({ .showsHome = true });
        waitForReplies();
    }

    // The pop-ups have to be turned on in the shop's configuration, and the current version is
    // marked as introduced beforehand. The clock is held before the launch so that the pauses
    // count from a known moment.
    void startWithPopUps()
    {
        shop.on("get_config").set("/home_pop_div", "1").always();
        UserDefaults::set(IntroducedVersionKey, Client::version());
        Clock::hold();
        start();
    }

    // Gives the total since the launch, not the number of new requests, so expectations in a row
    // of calls add up.
    qsizetype popUpRequestsAfter(double seconds)
    {
        skipTime(seconds);
        waitForReplies();
        return sent("ad_cpc").size();
    }

    // Ten moves, one per frame, make this a drag and not a jump. The finger then rests before it
    // lifts, so the release adds no speed, and a second is left for the screen to settle.
    static void drag(QPointF from, QPointF to)
    {
        ui::Customer::press(from);
        for (int step = 1; step <= 10; ++step) {
            ui::Customer::move(from + (to - from) * step / 10);
            ui::Customer::wait(Clock::FrameSeconds);
        }
        ui::Customer::wait(0.2);
        ui::Customer::release();
        skipTime(1);
    }

    static void pullPastEnd(double distance)
    {
        scrollTo("“呼拉拉” 什么宝贝在下边呢");
        // The cast relies on the text lying exactly two levels below its scroll view.
        auto *const canvas = dynamic_cast<ui::ScrollView *>(
            ui::Customer::viewReading("“呼拉拉” 什么宝贝在下边呢")->superview()->superview());
        // An offset far beyond the page is brought back to the last place of rest, so the drag
        // that follows starts exactly at the end.
        canvas->setContentOffset(canvas->nearestRest({ 0, 1e6 }));
        drag({ 160, 400 }, { 160, 400 - distance });
    }

    // Takes the first scroll view found in the top screen, so the one that holds the screens side
    // by side has to come before those inside it.
    static ui::ScrollView &pager()
    {
        return *VLFunction::findAllSpecifyViewByClass<ui::ScrollView>(VLUIUtils::topScreen()->view()).first();
    }

    // How far the screens move aside by themselves after the launch.
    double widestPeek()
    {
        Clock::hold();
        launch({ .showsHome = true });
        EXPECT_TRUE(eventually([] { return findView<HomeStoreys>(); }));
        double widest = 0;
        // Twenty looks a tenth of a second apart cover the first two seconds; the largest offset
        // among them is the result.
        for (int step = 0; step < 20; ++step) {
            widest = std::max(widest, pager().contentOffset().x());
            ui::Customer::wait(0.1);
        }
        return widest;
    }

    static bool hasLogged(const char *pageAndEvent) { return UserOperateLog::getUserLogData().contains(pageAndEvent); }
};

}

TEST_F(Home, showsThePageUnderItsBarAndLeadsOn)
{
    logIn("lin");
    start();
    for (const char *text : { "搜索商品", "潮流服饰", "限时秒杀" })
        EXPECT_TRUE(comesToRead(text));
    skipTime(1);
    savePicture("home");

    drag({ 300, 340 }, { 40, 340 });
    EXPECT_TRUE(comesToRead("一盏暖灯"));
    EXPECT_TRUE(hasLogged("screen_index=0#screen_pageid=3021"));
    selectTab(Tab::Home);
    skipTime(1);

    tap("全部频道");
    EXPECT_TRUE(comesToRead("逛分类"));
    EXPECT_TRUE(ceasesToRead("搜索商品"));
    savePicture("home-channels");
    goBack();
    tap("搜索商品");
    EXPECT_TRUE(hasLogged("[1002][4606]"));
    EXPECT_FALSE(reads("潮流服饰"));
}

TEST_F(Home, pullPastTheEndBringsRecommendationsAndEachWayLeadsBack)
{
    device::setScreen({ 320, 480 });
    start();
    // Pulling 40 points past the end springs back, while 150 are enough to reach the
    // recommendations.
    pullPastEnd(40);
    EXPECT_FALSE(findView<HomeStoreys>()->showsLowerStorey());
    savePicture("home-foot");

    pullPastEnd(150);
    EXPECT_TRUE(comesToRead("为你推荐"));
    EXPECT_TRUE(eventually([] { return findView<ProductItemView>(); }));
    savePicture("home-lower");
    drag({ 160, 150 }, { 160, 330 });
    EXPECT_TRUE(comesToRead("抱抱熊 60cm"));

    pullPastEnd(150);
    EXPECT_TRUE(comesToRead("为你推荐"));
    // The recommendations have been opened twice by now, but were requested once.
    EXPECT_EQ(sent("ad_cpc").size(), 1);
    selectTab(Tab::Home);
    EXPECT_TRUE(comesToRead("潮流服饰"));
}

TEST_F(Home, failureIsCoveredUntilATapLoadsThePage)
{
    shop.on("list_cms_info").where("pageid", "0").error(7, "系统繁忙");
    start();
    EXPECT_TRUE(comesToRead("系统繁忙"));
    ASSERT_TRUE(findView<VLLoadingView>());
    savePicture("home-failed");
    tap(*findView<VLLoadingView>());
    EXPECT_TRUE(comesToRead("限时秒杀"));
    EXPECT_GT(StoredHomePage::load()["ret"].count(), 5);

    // The empty page arrives through a pull to refresh. It clears the screen, yet must not replace
    // the stored copy.
    shop.on("list_cms_info").where("pageid", "0").set("/ret", "[]");
    drag({ 160, 200 }, { 160, 450 });
    EXPECT_TRUE(ceasesToRead("限时秒杀"));
    EXPECT_GT(StoredHomePage::load()["ret"].count(), 5) << "An empty page is nothing to start with.";
}

TEST_F(Home, storedPageIsInTheFirstFrameUntilTheFreshOneComes)
{
    StoredHomePage::save(Value::fromJson(R"({"ret": [{"component_id": "114",
        "content": {"conf": {"model_name": "ticker"}, "value": [{"link_word": "昨天的消息"}]}}]})"));
    auto fresh = shop.on("list_cms_info").where("pageid", "0").hold();
    launch({ .showsHome = true });
    // Uses reads, which does not wait: the text has to be there right after the launch, and the
    // fresh reply is still held back.
    EXPECT_TRUE(reads("昨天的消息"));
    EXPECT_FALSE(findView<VLLoadingView>());

    fresh.release();
    EXPECT_TRUE(comesToRead("限时秒杀"));
    EXPECT_FALSE(reads("昨天的消息"));
}

TEST_F(Home, overAStoredPageAPullMakesUpForTheFailedFirstRequest)
{
    VLCmsService service;
    // Fetched before the error is set up, which would otherwise answer this request instead of the
    // one at launch.
    Value stored = await<VLCmsInfo>([&](auto done) { service.listCmsInfo(CmsPage::Home, done); }).dictOriginalData;
    // Without this part the stored page knows no further screens, so the one found at the end must
    // come from the fresh page.
    stored.set("screenInfo", {});
    StoredHomePage::save(stored);
    shop.on("list_cms_info").where("pageid", "0").error(7);
    startWithPopUps();
    // A stored page alone starts no pop-ups, although 11 seconds are enough once the fresh page
    // has come.
    ASSERT_EQ(popUpRequestsAfter(11), 0);

    drag({ 160, 200 }, { 160, 450 });
    waitForReplies();
    EXPECT_EQ(popUpRequestsAfter(11), 1);
    skipTime(10);
    drag({ 300, 340 }, { 40, 340 });
    EXPECT_TRUE(comesToRead("一盏暖灯")) << "The further screens are those of the fresh page.";
}

TEST_F(Home, overAStoredPageComingBackAsksAgainUntilThePageHasCome)
{
    StoredHomePage::save(Value::fromJson(R"({"ret": [{"component_id": "114"}]})"));
    shop.on("list_cms_info").where("pageid", "0").error(7);
    start();
    // The launch has used up the error, so the request made on coming back succeeds.
    selectTab(Tab::Cart);
    selectTab(Tab::Home);
    EXPECT_TRUE(comesToRead("限时秒杀"));
}

TEST_F(Home, promotionOpensOnceWhileItRuns)
{
    // The shop's time decides, not the phone's, and at this last second the promotion still opens.
    const qint64 lastSecond = QDateTime({ 2013, 11, 11 }, { 23, 59, 59 }).toSecsSinceEpoch();
    shop.on("get_time").set("/timestamp", QByteArray::number(lastSecond)).always();
    Clock::hold();
    start();
    const auto hasOpened = [this] { // The next screen's page may be asked for after it.
        return std::ranges::any_of(sent("list_cms_info"),
            [](const sampleshop::Request &request) { return request.value("pageid") == "25827"; });
    };
    EXPECT_TRUE(eventually(hasOpened));
    // This mark keeps the promotion from opening again; the tests of the peek set it to start from
    // the state after it.
    EXPECT_EQ(UserDefaults::value("has_pushed_promotion_page").text(), "has_pushed");
}

TEST_F(Home, peeksAtItsNextScreenAfterThePromotionOnTheTallPhone)
{
    UserDefaults::set("has_pushed_promotion_page", "has_pushed");
    EXPECT_EQ(widestPeek(), 30);
    // The 30 points are temporary: after two seconds the first screen is back in place.
    EXPECT_EQ(pager().contentOffset().x(), 0);
}

TEST_F(Home, doesNotPeekBeforeThePromotion)
{
    EXPECT_EQ(widestPeek(), 0);
}

TEST_F(Home, doesNotPeekOnTheShortPhone)
{
    // The same mark as on the tall phone, so the screen alone accounts for the missing peek.
    device::setScreen({ 320, 480 });
    UserDefaults::set("has_pushed_promotion_page", "has_pushed");
    EXPECT_EQ(widestPeek(), 0);
}

TEST_F(Home, theStoredPageBelongsToItsServer)
{
    StoredHomePage::save(Value::fromJson(R"({"ret": [{"component_id": "114"}]})"));
    ASSERT_TRUE(StoredHomePage::load());
    // The stored page itself is untouched, but it no longer loads once the address of the server
    // differs.
    UserDefaults::set(Prefix::Api, "http://other.invalid/index.php");
    EXPECT_FALSE(StoredHomePage::load());
}

TEST_F(Home, popUpKeepsItsPausesAndNeverInterrupts)
{
    startWithPopUps();
    // Nothing after 9 seconds and one request after 11 place the first pop-up between the two.
    EXPECT_EQ(popUpRequestsAfter(9), 0);
    EXPECT_EQ(popUpRequestsAfter(2), 1);
    ASSERT_TRUE(findView<VLProductRecommendView>());
    savePicture("home-pop-up");

    // 45 seconds after the launch the first pop-up has gone by itself and the second is not yet
    // due.
    EXPECT_EQ(popUpRequestsAfter(34), 1);
    EXPECT_FALSE(findView<VLProductRecommendView>());
    // An open alert holds the next pop-up back.
    VLAlertView::callAlert("提示", "", { "好" });
    EXPECT_EQ(popUpRequestsAfter(6), 1);
    tap("好");

    // Time in the background brings no pop-up, however long; after the return a pause of 31
    // seconds is enough for the second.
    notify(AppNotice::didEnterBackground);
    EXPECT_EQ(popUpRequestsAfter(40), 1);
    notify(AppNotice::willReturnToHome);
    EXPECT_EQ(popUpRequestsAfter(31), 2);
    selectTab(Tab::Cart);
    EXPECT_FALSE(findView<VLProductRecommendView>());
}

TEST_F(Home, popUpAddsItsProductToTheFavourites)
{
    logIn("new");
    startWithPopUps();
    // Called to let the time pass until the pop-up; the count does not matter here.
    popUpRequestsAfter(11);
    ASSERT_TRUE(findView<VLProductRecommendView>());
    const ui::View &heart = *ui::Customer::viewShowing("icon_list_star_normal");
    // The reply is held so that the second tap falls while the first request is under way. It must
    // not send another.
    auto wish = shop.on("add_wishlist").hold();
    for (int taps = 0; taps < 2; ++taps)
        tap(heart);
    wish.release();
    waitForReplies();
    EXPECT_TRUE(comesToRead("收藏成功"));
    EXPECT_EQ(sent("add_wishlist").size(), 1);

    ASSERT_TRUE(findView<VLProductRecommendView>());
    tapPicture("tan");
    EXPECT_FALSE(findView<VLProductRecommendView>());
    EXPECT_TRUE(hasLogged("[1301][4810]"));
}

TEST_F(Home, thePavilionPanelClosesBeforeAnythingElseOpens)
{
    shop.on("list_cms_info").where("pageid", "0").set("/ret/0/content/value/1/link_url", R"("cms://page_id=3032")");
    start();
    show("pavilion-panel");
    ASSERT_TRUE(comesToRead("图书馆"));
    // The height is measured next, so the panel must have finished opening.
    skipAnimations();
    EXPECT_EQ(findView<GuanEntryView>()->height(), 4 * 45);
    EXPECT_TRUE(UserOperateLog::getUserLogData().contains("4604"));
    savePicture("pavilion-panel");
    tap("图书馆");
    EXPECT_TRUE(comesToRead("晴朗家居"));
    EXPECT_FALSE(findView<GuanEntryView>());

    goBack();
    // Opened again to show that a tap outside its entries closes the panel as well.
    show("pavilion-panel");
    ASSERT_TRUE(comesToRead("图书馆"));
    tap("搜索商品");
    EXPECT_TRUE(ceasesToRead("图书馆"));
}

TEST_F(Home, itsBlurredPictureTakesTheTouches)
{
    start();
    auto &home = dynamic_cast<HomeViewController &>(*VLUIUtils::topScreen());
    home.view().add(home.addBlurView());
    savePicture("home-blurred");
    const QPointF banner(160, 120);
    // The banner lies beneath this point. Were the touch let through, another screen could come to
    // the top.
    tapAt(banner);
    EXPECT_EQ(VLUIUtils::topScreen(), &home);
}
