/*
 * Opens home pages by their links, or builds their views directly, against a scripted shop server,
 * then checks the texts, requests and screen stack that follow. PageScreens swaps the factories
 * for the screens that pages lead to, so that reading "#1401" proves which product was asked for.
 * A test queues its replies with shop.on before the action that sends the request; such a reply
 * serves one request unless always() is added, and after that the server's ordinary answer
 * returns. Loops go back at the end of a round, because later rounds count on the same starting
 * stack.
 */
#include "base/notices.h"
#include "cms/recommendations/guess_you_like_view.h"
#include "cms/recommendations/tile_view.h"
#include "cms/theme/speaker_view.h"
#include "core/logs/user_operate_log.h"
#include "features/home/pages/cms_base_view_controller.h"
#include "features/home/pages/page_data.h"
#include "features/home/product_table.h"
#include "features/home/recommendations/list_reco_view.h"
#include "kit/refreshing/reload_covers.h"
#include "shell/app_notices.h"
#include "shell/screens.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"
#include "ui/web/web_page.h"

namespace {

class PageScreens : public ShopTest {
protected:
    // The screens that pages lead to only say what they were given.
    void SetUp() override
    {
        ShopTest::SetUp();
        // The "#" keeps the stub's text apart from the same digits shown elsewhere, such as in a
        // price.
        screens().product.make = [](const QString &id) { return blankScreen("#" + id); };
        screens().couponProducts.make = [](const QString &id) {
            const auto screen = make<ui::ViewController>();
            screen->view().add(make<ui::Label>(QRectF(0, 0, 320, 44), "coupon " + id));
            return screen;
        };
        // The second argument is dropped, so these texts prove which page was asked for and
        // nothing more.
        screens().kill.make = [](const QString &page, qint64) { return blankScreen("kill " + page); };
        screens().seckill.make = [](const QString &page, qint64) { return blankScreen("seckill " + page); };
    }

    // Callers mostly pass a temporary Ref, so once the call is over it is the pushed screen that
    // keeps the view alive. The returned reference should not be used after that screen has gone.
    template <class T>
    static T &showAlone(const Ref<T> &view)
    {
        const auto screen = make<ui::ViewController>();
        screen->view().setBackground(Qt::white);
        push(screen);
        return screen->view().add(view);
    }

    // Asks for an offset far below the content and lets nearestRest bring it back to the last
    // place where the list can rest, so no test has to know the content's height. The wait is
    // needed because reaching the end can set off the request for the next page.
    static void scrollToEnd(ui::ScrollView &list)
    {
        list.setContentOffset(list.nearestRest({ 0, 1e6 }));
        waitForReplies();
    }
};

}

TEST_F(PageScreens, eachKindOfPageShowsItsContent)
{
    const struct {
        // The title has to match a whole text, while the content may be a part of one: "礼盒 " with
        // its trailing space is enough to find a longer name that begins that way.
        QString page, title, content;
    } cases[] = {
        { "3011", "数码焕新周", "好声音" },
        { "3032", "品牌好店", "晴朗家居" },
        { "3033", "选茶手册", "再备一只好壶" },
        { "3034", "评论详情", "一本适合冬夜的书" },
        { "3035", "年货礼盒", "礼盒 " },
        { "3036", "礼券列表", "" },
        { "3037", "图书礼券", "coupon 501" },
        { "3038", "礼物指南", "送给她" },
        { "3039", "编辑精选", "陶瓷砂锅 3.5L" },
        { "3040", "配送说明", "什么时候送到" },
    };
    for (const auto &[page, title, content] : cases) {
        open("cms://page_id=" + page);
        EXPECT_TRUE(comesToRead(title));
        EXPECT_TRUE(comesToReadPart(content));
        savePicture("page-" + page);
        goBack();
    }
    // Recorded requests outlive the screen that sent them, so the fields of page 3040's web
    // request can still be read after the loop has left it.
    EXPECT_EQ(lastRequest("/m/delivery.html").value("from"), "channels");
    EXPECT_EQ(lastRequest("/m/delivery.html").value("user_client"), "iphone");
}

TEST_F(PageScreens, eachSchemeSendsItsOwnRequest)
{
    for (const auto &[link, size] : { std::pair { "cms://page_id=3031", "l" }, { "cmsbaseview://3031", "" } }) {
        // Requests of earlier rounds stay in the record, so the count before opening is the index
        // of the first request this link sends: 0 in a fresh test, 1 if the first link sent one.
        const qsizetype before = sent("list_cms_info").size();
        open(link);
        waitForReplies();
        EXPECT_EQ(sent("list_cms_info").value(before).value("img_size"), size) << link;
        goBack();
    }
}

TEST_F(PageScreens, pageWithoutTheBarGivesItBackToOtherScreens)
{
    // Puts a screen that shows the bar under the page, so that leaving the page at the end has
    // somewhere to give the bar back to.
    push(blankScreen("before"));
    // The layout travels as a JSON text inside the JSON reply, hence the escaped quotes. The test
    // then follows the bar through the stack: hidden on this page, shown on the product above it,
    // hidden again on return, and shown once the page has left.
    shop.on("list_cms_info").body(R"({"errorCode":0,"ret":[{"component_id":"8"}],"templetInfo":[{"content":
        "{\"layoutInfo\":[{\"component_type\":\"sdk_view\",\"rect\":\"local.{0,0,320,99}\"}]}"}]})");
    open("cms://page_id=3011");
    const ui::NavigationController &tab = *VLUIUtils::selectedTab();
    ASSERT_TRUE(eventually([&] { return tab.isBarHidden(); }));

    open("product://pid=1");
    EXPECT_FALSE(tab.isBarHidden());
    goBack();
    EXPECT_TRUE(tab.isBarHidden());
    // Leaving without animation lets the next line check the bar at once, with no wait between
    // them.
    VLUIUtils::topScreen()->leave(ui::Animated::No);
    EXPECT_FALSE(tab.isBarHidden());
}

TEST_F(PageScreens, aBlankPageWithoutTheBarStillHasAWayBack)
{
    // The reply is well formed and reports no error, but its layout names a component type the
    // page cannot draw. That makes a blank page, which is a different case from a failed request.
    shop.on("list_cms_info").body(R"({"errorCode":0,"ret":[{"component_id":"8"}],"templetInfo":[{"content":
        "{\"layoutInfo\":[{\"component_type\":\"unheard_of\"}]}"}]})");
    open("cms://page_id=3011&hide_tb=1");
    ASSERT_TRUE(comesToRead("刷新一下"));
    EXPECT_TRUE(eventually([] { return !VLUIUtils::selectedTab()->isBarHidden(); }));
    savePicture("page-blank");
    // hide_tb=1 still holds while the navigation bar is back: the tab bar lies wholly below the
    // visible area. The two bars are therefore decided separately.
    EXPECT_GT(VLTabBarController::current()->tabBar().y(), VLTabBarController::current()->view().height());
}

TEST_F(PageScreens, aWebPageThatDoesNotComeCanBeTriedAgain)
{
    // always() makes the connection break on every attempt until clearFaults, so the page cannot
    // recover by itself before the picture is taken.
    shop.on("/m/delivery.html").hangUp().always();
    open("cms://page_id=3040");
    ASSERT_TRUE(comesToRead("刷新一下"));
    savePicture("page-web-failed");

    shop.clearFaults();
    // Serves a single request. The first tap meets this 502 and must offer the retry again; the
    // second tap gets the real page. Together with the broken connection above, this covers both
    // no answer and an answer with an error status.
    shop.on("/m/delivery.html").status(502);
    tap("刷新一下");
    ASSERT_TRUE(comesToRead("刷新一下"));
    tap("刷新一下");
    EXPECT_TRUE(comesToReadPart("什么时候送到"));
    EXPECT_FALSE(reads("刷新一下"));
}

TEST_F(PageScreens, aWebPageOpensOneScreenForTwoQuickClicks)
{
    for (const char *const link : { "9k9://page_id=3019", "cms://page_id=3033", "cms://page_id=3040" }) {
        SCOPED_TRACE(link);
        open(link);
        ASSERT_TRUE(eventually([] { return findView<ui::WebPage>() && !findView<ui::WebPage>()->url().isEmpty(); }));
        // Held by Ref because the second click is sent after the first may have put a product
        // screen on top, where a new search might not find this web view.
        const Ref<ui::WebPage> page = findView<ui::WebPage>();
        ASSERT_TRUE(eventually([&] { return !page->isLoading(); }));
        const qsizetype before = VLUIUtils::selectedTab()->screens().size();
        leadPage(*page, "product://pid=1701");
        leadPage(*page, "product://pid=1701");
        // Lets both pushes finish before the stack is counted. A second product screen would make
        // it before + 2.
        skipAnimations();
        EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), before + 1);
        // A round ends two screens deep, with the page and the product above it, so one step back
        // would leave the page there for the next round.
        VLUIUtils::selectedTab()->popToRoot(ui::Animated::No);
    }
}

TEST_F(PageScreens, theDiscountsGoWithTheirCustomer)
{
    logIn("lin");
    open("discount://");
    waitForReplies();
    // Kept as a reference because the test moves to another tab, where topScreen() would give a
    // different screen.
    ui::ViewController &screen = *VLUIUtils::topScreen();
    ASSERT_FALSE(screen.view().subviews().isEmpty());
    // The customer changes while the discounts are out of sight. The old customer's content must
    // go as soon as the notice arrives, without waiting for a reply, and new content must come
    // once the tab is shown again.
    selectTab(Tab::Category);
    logIn("new");
    notify(AppNotice::customerDidChange);
    EXPECT_TRUE(screen.view().subviews().isEmpty());

    selectTab(Tab::Home);
    waitForReplies();
    EXPECT_FALSE(screen.view().subviews().isEmpty());
}

TEST_F(PageScreens, timedSalesTakeThePlaceOfTheirPage)
{
    // Each string is the exact text of a stub and also holds the page id: "kill 3041".section(' ',
    // 1) gives "3041".
    for (const QString screen : { "kill 3041", "kill 3042", "seckill 3043", "seckill 3018" }) {
        open("cms://page_id=" + screen.section(' ', 1));
        waitForReplies();
        skipTime(0.5);
        EXPECT_TRUE(comesToRead(screen));
        // The root and the sale make 2. A page left lying beneath the sale would make 3, and going
        // back would land on it.
        EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 2);
        goBack();
    }
}

TEST_F(PageScreens, pageWithNothingToShowOffersARetryThatKeepsTheFilter)
{
    // Five ways to have nothing to show: an error code, an empty list, two components without
    // content, and a layout text that breaks off. In the last one the outer JSON is sound and only
    // the inner text fails to parse, so a check of the reply alone would let it through.
    const QByteArray replies[] = {
        R"({"errorCode":7})",
        R"({"errorCode":0,"ret":[]})",
        R"({"errorCode":0,"ret":[{"component_id":"110"}]})",
        R"({"errorCode":0,"ret":[{"component_id":"50"}]})",
        R"({"errorCode":0,"ret":[{"component_id":"8"}],"templetInfo":[{"content":"{\"layoutInfo\":[{"}]})",
    };
    for (const QByteArray &reply : replies) {
        // Queued for one request, so the page opens with nothing to show and the tap on the
        // refresh view gets the ordinary answer.
        shop.on("list_cms_info").body(reply);
        open("cms://page_id=3032&img_no=2");
        waitForReplies();
        ASSERT_TRUE(findView<VLRefreshView>()) << reply.toStdString();
        EXPECT_FALSE(VLUIUtils::topScreen()->title().isEmpty());
        savePicture("page-failed");
        tap(*findView<VLRefreshView>());
        EXPECT_TRUE(comesToRead("晴朗家居"));
        // By now the last request is the retry's. It has to carry img_no from the link, or the
        // customer would get an unfiltered page after a failure.
        EXPECT_EQ(lastRequest("list_cms_info").value("img_no"), "2");
        goBack();
    }
}

TEST_F(PageScreens, productListPagesOnSwitchesAndShares)
{
    open("cms://page_id=3031");
    ASSERT_TRUE(comesToRead("远山（精装典藏版）"));
    savePicture("page-grid");
    ui::TableView &table = findView<ProductTable>()->tableView();
    EXPECT_EQ(table.numberOfRows(0), 8);

    // Only the next request fails, and that is the one for page 2. The 8 rows already there stay,
    // and the later drag must ask for page 2 again rather than skip to page 3: 8 rows then become
    // 16.
    shop.on("list_cms_info").error(7, "系统繁忙");
    scrollToEnd(table);
    EXPECT_TRUE(comesToRead("系统繁忙"));
    skipTime(2);
    ui::Customer::drag({ 160, 400 }, { 160, 300 });
    skipTime(2);
    waitForReplies();
    EXPECT_EQ(lastRequest("list_cms_info").value("page_no"), "2");
    EXPECT_EQ(table.numberOfRows(0), 16);

    tap(findView<ProductTable>()->topButton());
    skipTime(1);
    // Switches from the grid, with two products in a row, to a list with one: 16 rows of two
    // become 32. The table was sent back to the top first, so that the product tapped below is in
    // reach.
    tapPicture("xiaotu");
    EXPECT_EQ(table.numberOfRows(0), 32);
    savePicture("page-list");
    tap("远山（精装典藏版）");
    EXPECT_TRUE(comesToRead("#1401"));
    goBack();
    tapPicture("share");
    EXPECT_TRUE(comesToRead("分享到"));
}

TEST_F(PageScreens, themePageLeadsToProductsAndToTheLineThatShows)
{
    open("cms://page_id=3039");
    tap("远山（精装）");
    EXPECT_TRUE(comesToRead("#1401"));
    EXPECT_TRUE(UserOperateLog::getUserLogData().contains("[product://pid=1401]"));
    goBack();

    // With the clock held, the announcements move only when skipTime moves them, so the wanted
    // line cannot roll away between the check and the tap.
    Clock::hold();
    // Goes on while the first line can still be read or the second cannot. During a change both
    // may be on screen, and a tap then could meet a moving line. The limit of 12 steps ends the
    // loop if the strip never turns.
    for (int second = 0; second < 12 && (reads("天冷了，先学会挑一罐好茶") || !reads("一本适合冬夜的书：读者这样说"));
         ++second)
        skipTime(1);
    tap("一本适合冬夜的书：读者这样说");
    // Time has to run again before the page behind the line is loaded and tapped.
    Clock::resume();
    tapInPage("去看看《远山》");
    EXPECT_TRUE(comesToRead("#1401"));
}

TEST_F(PageScreens, announcementsBeginWithTheLastAndTakeTurns)
{
    Clock::hold();
    auto &strip = showAlone(make<SpeakerView>(QRectF(0, 100, 228, 36)));
    strip.show({}, SpeakerView::Icon::None);
    // With no records there is no current line, so this touch must pass without opening a page or
    // reading past the end of an empty list.
    tap(strip);
    const Value news
        = Value::fromJson(R"([{"link_word":"一","page_id":"3011"},{"link_word":"二"},{"link_word":"三"}])");
    // Shown in the order 三, 一, 二: the strip begins with the last record and wraps round to the
    // first at the next turn. Of the three only 一 has a page_id, which is why that is the one
    // tapped.
    strip.show(recordsFrom<Str>(news), SpeakerView::Icon::Shown);
    EXPECT_TRUE(reads("三"));
    EXPECT_LE(ui::Customer::viewReading("三")->frame().right(), strip.width()) << "A long one would be cut off.";
    skipTime(7);
    EXPECT_FALSE(reads("三"));
    tap("一");
    EXPECT_TRUE(comesToRead("数码焕新周"));
    EXPECT_TRUE(UserOperateLog::getUserLogData().contains("index=2-1"));
}

TEST_F(PageScreens, recommendationsComeFiveRowsAtATimeAndKeepLongIds)
{
    // The id is larger than 4294967295, the greatest value of 32 unsigned bits, so a conversion to
    // such a number on the way to the product screen would change it.
    shop.on("list_product_bestsell").set("/product_list/0/product_id", R"("9000000001")");
    open("reco://");
    waitForReplies();
    auto *const list = findView<ListRecoView>();
    ASSERT_TRUE(list);
    savePicture("guess-you-like");
    ui::TableView &table = *list;
    EXPECT_EQ(table.numberOfRows(0), 5);
    const QPointF firstTile(50, 120);
    tapAt(firstTile);
    EXPECT_TRUE(comesToRead("#9000000001"));
    goBack();
    scrollToEnd(table);
    tap("加载更多");
    skipTime(0.7);
    EXPECT_EQ(table.numberOfRows(0), 10);
    goBack();

    logIn("lin");
    // A logged-in customer is served from list_reco. A reply without products makes the list fall
    // back to best sellers, so their count reaches 2: one request from the visit before the login
    // and one from this fallback.
    shop.on("list_reco").remove("/products");
    open("reco://");
    EXPECT_TRUE(eventually([] { return findView<ListRecoView>(); }));
    EXPECT_EQ(sent("list_product_bestsell").size(), 2);
}

TEST_F(PageScreens, stripFallsBackToBestSellersAndTriesAgainOnATouch)
{
    shop.on("list_reco").error(7).always();
    // The first load fails at both sources and leaves the strip without tiles. The touch goes
    // through them again: list_reco still fails, but this fault is used up, so the best sellers
    // arrive.
    shop.on("list_product_bestsell").error(7);
    auto &strip = showAlone(make<VLGuessYouLikeView>(QRectF(0, 100, 320, 114), LogPage::ParcelStrip));
    waitForReplies();
    EXPECT_FALSE(findView<CMSTileView>());
    tap(strip);
    ASSERT_TRUE(eventually([] { return findView<CMSTileView>(); }));
    savePicture("guess-strip");
    // The point is given within the strip, which lies 100 down its page, so it has to be converted
    // before tapAt can use it.
    const QPointF firstTile = strip.convert(QPointF(50, 60));
    tapAt(firstTile);
    EXPECT_TRUE(comesToReadPart("#"));
    EXPECT_TRUE(UserOperateLog::getUserLogData().contains("[1035][4400]"));
}

TEST(PageData, shareLinkCarriesWhatThePageOffers)
{
    const struct {
        QByteArray entries;
        QString link;
    } cases[] = {
        { "", "" },
        { "{}", "share://title=%E5%88%86%E4%BA%AB" },
        { R"({"share_title":"A&B"})", "share://title=A%26B" },
        { R"({"share_url":"x?a=1","share_icon":"i","share_title":"T"})", "share://link=x%3Fa%3D1&icon=i&title=T" },
    };
    // An empty list of entries gives no link at all, while an empty entry gives one with the
    // default title, 分享 in percent-encoded UTF-8. Values have to be encoded because "&" separates
    // the link's own fields: "A&B" left as it is would end the title after "A".
    for (const auto &[entries, link] : cases) {
        const QByteArray page = R"({"ret":[{"component_id":"214","content":{"value":[)" + entries + "]}}]}";
        EXPECT_EQ(shareLink(Value::fromJson(page)), link);
    }
}

TEST_F(PageScreens, anHtmlScreenLoadsItsOwnPageAndOffersToTryAgain)
{
    // where() limits the fault to requests for page 3033, and it serves one of them, so the tap on
    // the retry text succeeds.
    shop.on("list_cms_info").where("pageid", "3033").error(7, "系统繁忙");
    show("html-page");
    ASSERT_TRUE(comesToRead("刷新一下"));
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("选茶手册"));
    EXPECT_TRUE(comesToReadPart("再备一只好壶"));
}

TEST_F(PageScreens, aPageOpensItsBannersProductsAndRules)
{
    const auto page = make<CMSBaseViewController>(CmsPageLink { "3032" });
    push(page);
    waitForReplies();
    page->bannerTapForPage("3011");
    EXPECT_TRUE(comesToRead("数码焕新周"));
    goBack();
    page->pushNextView("1042");
    EXPECT_TRUE(comesToRead("#1042"));
    goBack();

    // The model is handed over directly, without a request. A model marked as failed brings up the
    // refresh text, and the good one given next must be able to take its place.
    VLCmsInfo failed;
    failed.hasError = true;
    page->updateWithModel(failed);
    EXPECT_TRUE(comesToReadPart("请点击屏幕刷新"));

    VLCmsInfo sale;
    sale.compoAry
        = { componentFrom(Value::fromJson(R"({"component_id": "10", "content": {"value": [{"page_id": "3033"}]}})")) };
    page->updateWithModel(sale);
    // Takes no argument: the page to open comes from component 10 of the model given last, here
    // 3033, whose text is checked below.
    page->showRoles();
    EXPECT_TRUE(comesToReadPart("再备一只好壶"));
}

TEST_F(PageScreens, theBarGivesWayToScrollingUntilAListIsReloaded)
{
    const auto page = make<CMSBaseViewController>(CmsPageLink { "3035" });
    push(page);
    waitForReplies();
    page->userScrollingHeadingDown();
    // A change of direction right after the last one is ignored, which keeps the bar from
    // flickering during a shaky scroll. A pause of 0.3 seconds is enough for the next one to
    // count.
    page->userScrollingHeadingUp(); // Too soon.
    EXPECT_TRUE(page->isBarHidden());
    skipTime(0.3);
    page->userScrollingHeadingUp();
    EXPECT_FALSE(page->isBarHidden());
    // Without this pause the downward scroll below would be refused for coming too soon, and the
    // test would say nothing about reloadList.
    skipTime(0.3);

    const auto searches = sent("all_search").size();
    page->reloadList();
    page->userScrollingHeadingDown();
    EXPECT_FALSE(page->isBarHidden());
    waitForReplies();
    EXPECT_GT(sent("all_search").size(), searches);

    const auto mode = make<ui::Button>();
    // Two calls in a row must give the two pictures in this order, so the mode has to be carried
    // over from one call to the next.
    for (const char *picture : { "kill_bigpress", "kill_smalpress" }) {
        page->killModeSwitch(*mode);
        EXPECT_TRUE(mode->image() == ui::Image(picture)) << picture;
    }
}

TEST_F(PageScreens, aRecommendationListAsksByItselfAndKeepsItsRowsAfterAFailure)
{
    logIn("lin");
    // Given no recommendations, so show() has to fetch them itself.
    auto &list = showAlone(make<ListRecoView>(QList<Recommendation>()));
    list.setSize({ 320, 400 });
    ui::TableView &table = list;
    list.show();
    waitForReplies();
    EXPECT_EQ(table.numberOfRows(0), 5);
    EXPECT_TRUE(UserOperateLog::getUserLogData().contains("4065"));

    // A failed refresh must not empty the list: the 5 rows from the first show() stay.
    shop.on("list_reco").error(7);
    list.show();
    waitForReplies();
    EXPECT_EQ(table.numberOfRows(0), 5);

    EXPECT_FALSE(table.footerView()->isHidden());
    list.hiddenMoreButton();
    EXPECT_TRUE(table.footerView()->isHidden());
}
