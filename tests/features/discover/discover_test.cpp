/*
 * Drives the iwant page and the native list in front of it against a local shop server, checking
 * both what the screen shows and which requests the server received. Tests that start in the page
 * call openPosts first; follow then runs script in the open web view, so it needs a page to be
 * there. Replies and page loads arrive later than the tap that causes them, hence the waits with
 * comesToRead, waitForReplies and eventually between steps. Login state lives in the shared
 * VLUserInfo, whose h5LoginStatus some tests set by hand after logIn because the token is added to
 * addresses only while it is on.
 */
#include "base/clock.h"
#include "base/configuration.h"
#include "base/user_defaults.h"
#include "core/request/identity.h"
#include "core/session/user_info.h"
#include "features/discover/iwant_h5_view_controller.h"
#include "net/reach.h"
#include "shell/screens.h"
#include "support/local_server.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"

namespace {

constexpr auto Site = "/m/iwant.php";

class DiscoverTest : public ShopTest {
protected:
    // A failed ASSERT ends this helper, not the test that called it.
    void openPosts()
    {
        open("iwant://");
        ASSERT_TRUE(comesToRead("下雪天，煮一锅热汤。"));
    }

    // The link is pasted into a script string in single quotes, so it must contain neither a
    // single quote nor a backslash.
    static void follow(const QString &link) { findView<ui::WebPage>()->run("location.href = '" + link + "'"); }

    // The dot has no text to look for, so its size of 8 by 8 identifies it; another view of
    // exactly that size would count as well.
    static bool showsDot()
    {
        return frontView([](ui::View &view) { return view.size() == QSizeF(8, 8); });
    }
};

// The app is not launched yet, so that the test can choose the start with the home page itself.
class DiscoverListTest : public UnlaunchedShopTest {};

TEST_F(DiscoverListTest, theHomePageLeadsToItAndEachReturnLoadsItAnew)
{
    launch({ .showsHome = true });
    waitForReplies();
    // Set after the home page has loaded. The 503 answers one request, so the tap on the failure
    // text gets the usual list.
    shop.on("list_cms_info").where("pageid", "-1014").status(503);
    tapPicture("home_discover");
    tap("加载失败，请点击屏幕重试");
    ASSERT_TRUE(comesToRead("晒好物"));
    savePicture("discover-list");

    tap("晒好物");
    ASSERT_TRUE(comesToRead("下雪天，煮一锅热汤。"));
    // Changed while the list is covered: the new word can appear only if the return sends a new
    // request.
    shop.on("list_cms_info").set("/ret/0/content/value/1/show_word", "\"天天摇\"");
    ui::Customer::pressKey(Qt::Key_Escape);
    EXPECT_TRUE(comesToRead("天天摇"));
    EXPECT_TRUE(reads("发现"));
}

TEST_F(DiscoverTest, theBargainsHaveADotUntilTheyAreVisited)
{
    UserDefaults::set("is_read_last_update", false);
    push(screens().discover());
    ASSERT_TRUE(comesToRead("9.9 包邮"));
    EXPECT_TRUE(showsDot());

    UserDefaults::set("last_update_date", Clock::date().addDays(1).toSecsSinceEpoch()); // No new check is due.
    tap("9.9 包邮");
    waitForReplies();
    goBack();
    waitForReplies();
    EXPECT_TRUE(reads("晒好物"));
    EXPECT_FALSE(showsDot());
}

TEST_F(DiscoverTest, onlyTheShopsHostsLearnWhoAsks)
{
    logIn("lin");
    // With the status at 1 the token is added; the end of the test sets it to 0 and expects the
    // token to be gone.
    VLUserInfo::sharedUserInfo().h5LoginStatus = 1;
    const QString token = "token_id=" + VLUserInfo::sharedUserInfo().tokenId;
    const auto decorated = IWantH5ViewController::decorated;

    for (const QString address : { "http://example.com/?action=list", "http://127.0.0.1.example.com/",
             "http://127.0.0.1@example.com/", "http://example.com\\@127.0.0.1/", "http://example.com/127.0.0.1",
             "http://example.com#@127.0.0.1/", "http://127.0.0.1/a?user_client=iphone" })
        EXPECT_EQ(decorated(address), address);

    // The question mark here comes after the #, so it belongs to the fragment and the address has
    // no query yet. The parameters therefore begin with their own question mark and go in before
    // "#top?b", with the token last.
    const QString plain = decorated("http://127.0.0.1/a#top?b");
    EXPECT_TRUE(plain.startsWith("http://127.0.0.1/a?user_client=iphone&") && plain.endsWith(token + "#top?b"))
        << qPrintable(plain);
    // An existing query is continued with &, and its %E4%B9%A6 has to stay encoded exactly as it
    // was.
    const QString withAction = decorated("http://127.0.0.1/a?action=list&q=%E4%B9%A6#top");
    EXPECT_TRUE(withAction.startsWith("http://127.0.0.1/a?action=list&q=%E4%B9%A6&user_client="))
        << qPrintable(withAction);
    // For this address udid is expected exactly twice, so removing the repetition would fail the
    // test.
    EXPECT_EQ(withAction.count("&udid="), 2);
    EXPECT_TRUE(withAction.contains("&time_code=") && withAction.endsWith("#top"));

    VLUserInfo::sharedUserInfo().h5LoginStatus = 0;
    EXPECT_FALSE(decorated("http://127.0.0.1/a").contains("token_id"));
}

TEST_F(DiscoverTest, aForeignPageGetsNoTokenAndLeavesAWayBack)
{
    logIn("lin");
    VLUserInfo::sharedUserInfo().h5LoginStatus = 1;
    const QString token = VLUserInfo::sharedUserInfo().tokenId;
    openPosts();
    savePicture("discover");
    tapInPage("#枕边书");
    ASSERT_TRUE(comesToReadPart("518 人参与"));
    EXPECT_EQ(lastRequest(Site).value("token_id"), token);

    // The outside address leads to the same test server under another host, which is why
    // lastRequest can still find the request.
    follow(shop.outsideAddress("/m/envelope.html"));
    ASSERT_TRUE(comesToRead("朋友送你一个红包"));
    const sampleshop::Request foreign = lastRequest("/m/envelope.html");
    // The headers are searched too: the page being left was loaded with the token in its address,
    // and a referrer header could pass that on.
    const QString all = foreign.address + foreign.headers.values().join(' ');
    EXPECT_FALSE(all.contains(token) || all.contains(Utilities::vlUniqueIdentifier())) << qPrintable(all);

    ASSERT_TRUE(eventually([] { return !findView<ui::WebPage>()->isLoading(); }));
    // Three pages have been visited by now, yet one tap has to close the web page altogether
    // instead of stepping back to the topic.
    tapPicture("nav_back");
    EXPECT_FALSE(findView<ui::WebPage>());
}

TEST_F(DiscoverTest, aLoginOnWhicheverScreenReachesThePage)
{
    constexpr auto ForGuests = "登录后可以看到自己的发布", ForCustomers = "还没有发布，来写第一条吧";
    shop.useWebLogin(true);
    logIn("lin");
    VLUserInfo::sharedUserInfo().h5LoginStatus = 1;
    openPosts();
    tapInPage("我的发布");
    ASSERT_TRUE(comesToRead(ForCustomers));
    // The first round logs in through the page's own link, the second on the order screen above
    // it. In both the page must turn to the customer's posts without another tap in it.
    for (const bool isElsewhere : { false, true }) {
        shop.expireSessions();
        tapInPage("我的发布");
        ASSERT_TRUE(comesToRead(ForGuests));
        if (isElsewhere)
            open("myorder://");
        else
            tapInPage("登录");
        typeLogin("lin", "velora1");
        if (isElsewhere) {
            ASSERT_TRUE(comesToRead("我的订单"));
            waitForReplies();
            goBack();
        }
        EXPECT_TRUE(comesToRead(ForCustomers));
    }
}

TEST_F(DiscoverTest, itsLinksLeadToLoginProductShareAndSearch)
{
    openPosts();
    tapInPage("我的发布");
    tapInPage("登录");
    typeLogin("lin", "velora1");
    ASSERT_TRUE(comesToRead("还没有发布，来写第一条吧"));

    follow("product://pid=1651");
    ASSERT_TRUE(comesToReadPart("珐琅铸铁锅"));
    goBack();
    follow("share://title=a&link=b&icon=");
    ASSERT_TRUE(comesToRead("分享到"));
    // The share link leaves its icon empty, and this picture is expected to be requested all the
    // same.
    EXPECT_FALSE(sent("/img/menu-posts.png").isEmpty());
    ui::Customer::pressKey(Qt::Key_Escape);
    ASSERT_TRUE(comesToRead("还没有发布，来写第一条吧"));

    tapInPage("搜相关好物");
    ASSERT_TRUE(comesToReadPart("毛呢大衣"));
    // Two screens are the tab's first one and the results; had the page stayed beneath them, there
    // would be three.
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 2) << "The results take the page's place";
}

TEST_F(DiscoverTest, aStrangerGetsNoActionSigned)
{
    logIn("lin");
    VLUserInfo::sharedUserInfo().h5LoginStatus = 1;
    const QByteArray target = shop.address("/m/iwant.php?action=mine").toUtf8();
    // Two ways for a foreign page to lead to the shop's action without a tap: a script that moves
    // on after loading, and a frame.
    for (const QByteArray &lure : QList<QByteArray> { "<script>onload = () => location = '" + target + "'</script>",
             "<iframe src='" + target + "'></iframe>" }) {
        openPosts();
        shop.on("/m/envelope.html").body("<p>stranger</p>" + lure, "text/html");
        follow(shop.outsideAddress("/m/envelope.html"));
        EXPECT_TRUE(comesToRead("stranger"));
        // A request that must not come cannot be waited for, so a fixed half second gives it time
        // to show up.
        runFor(0.5);
        for (const sampleshop::Request &request : shop.requests(Site))
            EXPECT_NE(request.value("action"), "mine") << lure.data();
        goBack();
    }

    // Nor by sending on a link of the shop's own page.
    LocalServer stranger;
    stranger.on("/away", { .status = 302, .headers = { { "Location", target } } });
    openPosts();
    ASSERT_TRUE(eventually([] { return !findView<ui::WebPage>()->isLoading(); }));
    follow(stranger.url("/away").replace("127.0.0.1", "localhost"));
    ASSERT_TRUE(eventually([&] { return !stranger.requests().isEmpty(); }));
    runFor(0.5);
    ASSERT_TRUE(eventually([] { return !findView<ui::WebPage>()->isLoading(); }));
    EXPECT_NE(lastRequest(Site).value("action"), "mine");
}

TEST_F(DiscoverTest, aFrameThatShowsAPageOfTheShopLeavesTheOthersAlone)
{
    openPosts();
    const QString frame = "<iframe id=inner src=\"%1\"></iframe>";
    findView<ui::WebPage>()->run(
        "document.body.insertAdjacentHTML('beforeend', '" + frame.arg(shop.address("/m/read.php?pid=1441")) + "')");
    ASSERT_TRUE(eventually([&] { return !shop.requests("/m/read.php").isEmpty(); }));
    waitForReplies();
    EXPECT_TRUE(reads("下雪天，煮一锅热汤。"));
    // The parameter is added to addresses the page itself opens. Its absence shows that the
    // frame's request went out as written.
    EXPECT_FALSE(lastRequest("/m/read.php").has("user_client"));
}

TEST_F(DiscoverTest, belowAnotherScreenItLoadsButSteersNothing)
{
    openPosts();
    ui::WebPage &page = *findView<ui::WebPage>();
    // Each link would close the page or open something if the page were in front, so the covering
    // screen's words must still be readable after each.
    const auto expectToStayCovered = [&](const QString &words) {
        for (const char *const wish : { "back://", "product://pid=1651", "search://keyword=a", "share://title=a" }) {
            leadPage(page, wish);
            waitForReplies();
            EXPECT_TRUE(reads(words)) << wish;
        }
    };
    push(blankScreen("订单结算"));
    // Counted beforehand, so that the request made under the cover can be told from the earlier
    // ones.
    const qsizetype before = shop.requests(Site).size();
    leadPage(page, "?action=topic");
    EXPECT_TRUE(eventually([&] { return shop.requests(Site).size() > before && !page.isLoading(); }));
    expectToStayCovered("订单结算");
    goBack();
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 2);

    // The second cover is presented over the tab bar instead of being pushed onto the tab's
    // screens, so it has to be checked separately.
    VLTabBarController::current()->present(make<ui::NavigationController>(blankScreen("编辑")));
    expectToStayCovered("编辑");
    VLTabBarController::current()->dismiss();
    skipAnimations();
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 2);
    // With the cover gone the same link works again, which shows that the cover was what held it
    // back.
    follow("back://");
    EXPECT_TRUE(eventually([] { return !findView<ui::WebPage>(); }));
}

TEST_F(DiscoverTest, aPageThatIsRedirectedToItselfFails)
{
    LocalServer server;
    server.on("/posts", { .status = 302, .headers = { { "Location", "/posts" } } });
    Configuration::overlay(
        Value::dictionary({ { "server", Value::dictionary({ { Prefix::IWant, server.url("/posts") } }) } }));
    Utilities::setupPrefixsWith({});
    open("iwant://");
    EXPECT_TRUE(comesToRead("页面加载失败"));
    // The redirect never ends by itself; the chain has to be given up after fewer than 25
    // requests.
    EXPECT_LT(server.requests().size(), 25);
}

TEST_F(DiscoverTest, aFirstPageThatFailsCanBeTriedAgainAndALaterOneSaysSo)
{
    net::overrideReach(net::Reach::None);
    open("iwant://");
    ASSERT_TRUE(comesToRead("页面加载失败"));
    savePicture("discover-failed");
    net::overrideReach(net::Reach::Wifi);
    tap("刷新");
    EXPECT_TRUE(comesToRead("下雪天，煮一锅热汤。"));
    EXPECT_FALSE(reads("页面加载失败"));

    // Now a page is on screen when the server goes away: the failure is announced, but the posts
    // stay readable instead of making room for it.
    shop.stop();
    tapInPage("我的发布");
    EXPECT_TRUE(comesToRead("页面加载失败"));
    EXPECT_TRUE(reads("下雪天，煮一锅热汤。"));
}

}
