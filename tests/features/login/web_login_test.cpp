/*
 * Checks the login that runs in a web page. The page reports success by leading to a
 * "loginsuccess:" link with a session ID; the client intercepts that link, stores the token and
 * asks the shop with login_user whose it is, and nobody counts as logged in before the answer. The
 * tests replace the page, hold or lose that answer, and send the link from other hosts, frames and
 * windows, to pin down when it may be believed. The last ones cover the way through the chat app,
 * whose answer arrives as a link to the client.
 */
#include "base/configuration.h"
#include "core/request/identity.h"
#include "core/session/user_info.h"
#include "core/support/views.h"
#include "device/stand_ins.h"
#include "features/login/h5_login_view_controller.h"
#include "sampleshop/state/account/customer.h"
#include "shell/login_presenter.h"
#include "shell/we_chat.h"
#include "support/local_server.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"
#include "ui/web/web_page.h"

using VLUIUtils::isLogin;

// Stands between page and screen, to know when the link has come.
struct LoginLinkWitness : Object, ui::WebDelegate {
    // Notes the request and passes the screen's own decision on unchanged, so that watching does
    // not alter the outcome. The flags are only ever set, so an event between two polls is not
    // missed.
    bool shouldLoad(ui::WebPage &page, const QString &url, bool tapped) override
    {
        hasSeenLink |= url.startsWith("loginsuccess:");
        hasSeenTap |= tapped;
        return screen->shouldLoad(page, url, tapped);
    }
    // Not owned. It has to be set before the page loads anything, since shouldLoad uses it
    // unchecked, and the test keeps the screen alive meanwhile.
    ui::WebDelegate *screen = nullptr;
    bool hasSeenLink = false;
    bool hasSeenTap = false;
};

class WebLoginTest : public ShopTest {
protected:
    void SetUp() override
    {
        shop.useWebLogin(true);
        ShopTest::SetUp();
    }

    // Stays in force for repeated requests, because the login page may be loaded more than once in
    // a test. The charset is named so that Chinese text in the HTML arrives intact.
    void servePage(const QString &path, const QString &html)
    {
        shop.on(path).body(html.toUtf8(), "text/html; charset=utf-8").always();
    }

    const VLUserInfo &session = VLUserInfo::sharedUserInfo();
};

TEST_F(WebLoginTest, thePageLogsTheCustomerIn)
{
    open("address://");
    typeLogin("lin", "wrong");
    EXPECT_TRUE(comesToRead("用户名或密码错误"));
    savePicture("login-web");

    typeLogin("lin", "velora1");
    // Two screens: the tab's first one and the address book that the link asked for.
    EXPECT_TRUE(eventually([] { return VLUIUtils::selectedTab()->screens().size() == 2; }));
    EXPECT_EQ(session.nickName, shop.customer("lin").nickname);
    EXPECT_FALSE(session.tokenId.isEmpty());
}

TEST_F(WebLoginTest, aPageThatDoesNotComeCanBeAskedForAgain)
{
    // The outage lasts until end() is called, so automatic repeats could not get the page either;
    // just the customer's tap after that brings it.
    auto outage = shop.on("/account/login.html").hangUp().always();
    open("login://");
    ASSERT_TRUE(comesToRead("刷新一下"));
    savePicture("login-web-failed");
    outage.end();
    tap("刷新一下");
    ASSERT_TRUE(ceasesToRead("刷新一下"));
    typeLogin("lin", "velora1");
    EXPECT_TRUE(eventually(isLogin));
}

TEST_F(WebLoginTest, aPageThatRefusesTheChatAppsCodeEndsTheWaiting)
{
    open("login://");
    ASSERT_TRUE(comesToRead("微信登录"));
    // From here on the login address answers with a refusal and no login link. The chat app's code
    // makes the client load it, and the loading notice has to go although no login follows.
    servePage("/account/login.html", "<a href=/account/login.html>授权已过期</a>");
    device::StandIns::sendLink("velora://wechat/auth?errCode=0&state=velora_weixin_login&code=a", WeChat::Sender);
    EXPECT_TRUE(comesToRead("授权已过期"));
    EXPECT_TRUE(ceasesToRead("玩命加载中..."));
}

TEST_F(WebLoginTest, aNicknameCannotSmuggleParameters)
{
    // In the nickname %26 and %3D stand for & and =. The link has to be split at its separators
    // before the values are decoded: the other way round, the name would end at "林" and a second
    // sessionID=x would appear.
    servePage("/account/login.html",
        "<a href='loginsuccess://sessionID=" + shop.logIn("lin")
            + "&type=2&nickname=%E6%9E%97%26sessionID%3Dx&headimgurl=http%3A%2F%2Fa%2Fb&isregister=1'>好</a>");
    open("address://");
    tapInPage("好");
    EXPECT_TRUE(comesToRead("注册成功"));
    EXPECT_EQ(session.nickName, "林&sessionID=x");
    EXPECT_EQ(session.thirdFaceURLString, "http://a/b");
}

TEST_F(WebLoginTest, aScreenThatWaitsForTheLoginDoesNotFailWhenThePageRegisters)
{
    servePage(
        "/account/login.html", "<a href='loginsuccess://sessionID=" + shop.logIn("new") + "&isregister=1'>好</a>");
    // Set after shop.logIn() has created the session, so it is the client's own question about the
    // token that is held back.
    auto reply = shop.on("login_user").hold();
    open("fb_init://id=1");
    tapInPage("好");
    ASSERT_TRUE(eventually([&] { return reply.hits() == 1; }));
    skipAnimations();
    // While the question is open the screen beneath has no login yet, but that is no reason for it
    // to report a failure: it has to go on waiting until the registration is through.
    EXPECT_FALSE(reads("加载失败，请稍后重试"));
    reply.release();
    ASSERT_TRUE(comesToRead("恭喜注册成功"));
    goBack();
    EXPECT_TRUE(comesToRead("您好，有什么可以帮您？"));
}

TEST_F(WebLoginTest, givingUpAfterALostReplyLeavesNobodyUnderAnothersToken)
{
    logIn("lin");
    shop.expireSessions();
    // The page has handed over the new customer's token, but the client does not learn whose it
    // is. Closing the login must then drop the token, or the former customer's data would stand
    // beside it.
    shop.on("login_user").drop();
    open("address://");
    typeLogin("new", "velora1");
    ASSERT_TRUE(comesToReadPart("网络不给力"));
    tapPicture("cart_close_icon");
    EXPECT_TRUE(ceasesToRead("我的地址簿"));
    EXPECT_FALSE(isLogin());
    EXPECT_EQ(session.tokenId, "");
}

TEST_F(WebLoginTest, whoeverAPageHasRegisteredIsLoggedOutOnlyIfThatIsGivenUp)
{
    selectTab(Tab::Account);
    tap("注册");
    ASSERT_TRUE(comesToRead("完成注册"));
    // Creates the session at the shop for this very device, behind the page's back, as when a
    // registration has succeeded but its page has not heard of it.
    shop.logIn("new", Utilities::vlUniqueIdentifier()); // The page doesn't know yet.
    ui::LifeCycle::enterBackground();
    ui::LifeCycle::enterForeground();
    // As long as the page is open it may still finish the registration, so returning to the client
    // must not log that customer out. Closing the page gives it up, and then one logout is sent.
    EXPECT_TRUE(sent("logout_user").isEmpty());
    tapPicture("cart_close_icon");
    EXPECT_EQ(sent("logout_user").size(), 1);
}

TEST_F(WebLoginTest, untilTheShopHasSaidWhoseTheTokenIsNobodyIsLoggedIn)
{
    logIn("lin");
    shop.expireSessions();
    auto reply = shop.on("login_user").hold();
    open("address://");
    typeLogin("new", "velora1");
    ASSERT_TRUE(eventually([&] { return reply.hits() == 1; }));
    EXPECT_FALSE(isLogin()); // The client may end here.
    // The former customer's number is gone as soon as the new token is in use. If the client ended
    // now, it would not start again with one customer's identity and another's token.
    EXPECT_EQ(session.custId, "0");
    reply.release();
    EXPECT_TRUE(eventually(isLogin));
}

TEST_F(WebLoginTest, aSecondAnswerChangesNothingOnceTheLoginHasEnded)
{
    const QString second = "loginsuccess://sessionID=" + shop.logIn("new");
    servePage("/account/login.html", "<a href='loginsuccess://sessionID=" + shop.logIn("lin") + "'>好</a>");
    open("login://");
    // Both references are taken before the login ends, because they keep the screen and its page
    // alive afterwards; the second link could not be sent otherwise.
    const Ref<ui::ViewController> screen = VLTabBarController::current()->presented(); // As while it slides away.
    const Ref<ui::WebPage> page = findView<ui::WebPage>();
    tapInPage("好");
    ASSERT_TRUE(eventually(isLogin));
    const QString token = session.tokenId;

    const auto witness = make<LoginLinkWitness>();
    witness->screen = dynamic_cast<ui::WebDelegate *>(screen.get());
    page->setDelegate(witness);
    // The page offers a valid session of a different customer. Waiting for the witness proves that
    // the link really reached the screen before the token is compared.
    page->run("location = '" + second + "'");
    ASSERT_TRUE(eventually([&] { return witness->hasSeenLink; }));
    EXPECT_EQ(session.tokenId, token);
}

TEST_F(WebLoginTest, aForeignPageLogsNobodyIn)
{
    servePage("/account/login.html", "<a href='" + shop.outsideAddress("/foreign") + "'>广告</a>");
    // The click first tries the login link and 300 ms later moves on to "/after". Reading "结束"
    // therefore shows that the link has been dealt with and that the page carried on.
    servePage("/foreign",
        QString(
            "<p onclick=\"location = 'loginsuccess://sessionID=%1'; setTimeout(() => location = '/after', 300)\">领奖")
            .arg(shop.logIn("lin")));
    servePage("/after", "结束");
    open("login://");
    tapInPage("广告");
    tapInPage("领奖");
    EXPECT_TRUE(comesToRead("结束"));
    EXPECT_TRUE(session.tokenId.isEmpty());

    tapPicture("cart_close_icon");
    EXPECT_FALSE(VLTabBarController::current()->presented());
    EXPECT_FALSE(isLogin());
}

// In these pages OWN and FOREIGN stand for the two sites, and LINK for the link that logs in. On both sites
// "/redirect" redirects to that link, "/onward" to the other's "/redirect", and "/never" doesn't answer.
struct LoginLinkCase {
    // Also becomes the last part of the test's name, so it has to be unique and may hold only
    // letters, digits and underscores.
    const char *name;
    bool logsIn;
    // If this is empty, "/login" serves no page but redirects straight to the login link.
    QByteArray page;
    QByteArray inner = {}; // "/inner" of both.
};

// GoogleTest finds this by its parameter type and prints the row's name in place of its raw bytes.
static void PrintTo(const LoginLinkCase &row, std::ostream *out)
{
    *out << row.name;
}

// Runs once for each row of the table below. What counts is who leads to the link last:
// "OWN/onward" redirects to "FOREIGN/redirect", so its link logs nobody in, while "FOREIGN/onward"
// leads to "OWN/redirect" and does.
class LoginLinkTest : public WebLoginTest, public testing::WithParamInterface<LoginLinkCase> {};

TEST_P(LoginLinkTest, countsOnlyFromTheLoginHost)
{
    LocalServer server;
    const QByteArray own = server.url("").toUtf8(), foreign = QByteArray(own).replace("127.0.0.1", "localhost");
    const QByteArray link = "loginsuccess://sessionID=" + shop.logIn("lin").toUtf8();
    // The style stretches links and frames over the whole page, so that a tap anywhere meets them.
    // The parameter is a copy, which leaves the table's row untouched by the replacements.
    const auto filled = [&](QByteArray html) {
        return "<style>a, iframe { position: fixed; inset: 0; width: 100%; height: 100% }</style>"
            + html.replace("OWN", own).replace("FOREIGN", foreign).replace("LINK", link);
    };
    const auto redirectTo = [](const QByteArray &address) {
        return LocalServer::Reply { .status = 302, .headers = { { "Location", address } } };
    };
    server.on("/login", GetParam().page.isEmpty() ? redirectTo(link) : LocalServer::Reply { filled(GetParam().page) });
    server.on("/inner", { filled(GetParam().inner) });
    server.on("/redirect", redirectTo(link));
    server.on("/never", { .delivery = LocalServer::Delivery::Never });
    server.answer("/onward", [=](const LocalServer::Request &request) {
        return redirectTo((own.endsWith(request.header("Host")) ? foreign : own) + "/redirect");
    });
    // Makes the test server the login host. The prefixes are set up again after this and before
    // the screen is created, since the screen has to start from the new address.
    Configuration::overlay(
        Value::dictionary({ { "server", Value::dictionary({ { Prefix::Login, server.url("/login") } }) } }));
    Utilities::setupPrefixsWith({});

    const auto witness = make<LoginLinkWitness>();
    const auto screen = make<H5LoginAndRegisterViewController>(H5LoginAndRegisterViewController::Type::Login);
    witness->screen = screen.get();
    VLTabBarController::current()->present(screen);
    // The witness takes the screen's place at once after presenting. Any later, it could miss a
    // link to which the very first address redirects.
    VLFunction::findAllSpecifyViewByClass<ui::WebPage>(screen->view()).first()->setDelegate(witness);

    const bool needsTap = (GetParam().page + GetParam().inner).contains("<a ");
    ASSERT_TRUE(eventually([&] {
        // A new page drops touches; but a tap too many would begin the redirect anew.
        if (needsTap && !witness->hasSeenLink && !witness->hasSeenTap) {
            tap(*findView<ui::WebPage>());
            runFor(0.3);
        }
        return witness->hasSeenLink;
    }));
    // The token is looked at before the shop is waited for, and the login after that: a refused
    // link may leave neither behind, an accepted one has to bring both.
    EXPECT_EQ(!session.tokenId.isEmpty(), GetParam().logsIn);
    waitForReplies();
    EXPECT_EQ(isLogin(), GetParam().logsIn);
}

// clang-format off
static const LoginLinkCase LoginLinkCases[] = {
    { "firstAddressRedirects", true, "" },
    { "ownRedirect", true, "<script>location = 'OWN/redirect'</script>" },
    { "ownRedirectAfterAForeignOne", true, "<script>location = 'FOREIGN/onward'</script>" },
    { "ownRedirectAfterAForeignPage", true, "<script>location = 'FOREIGN/inner'</script>", "<script>location = 'OWN/redirect'</script>" },
    { "ownRedirectBesideAForeignFrame", true, "<form method=post action=/redirect></form><iframe src=FOREIGN/inner onload='document.forms[0].submit()'></iframe>" },
    { "ownScriptBesideAForeignFrame", true, "<iframe src=FOREIGN/inner onload=\"location = 'LINK'\"></iframe>" },
    { "ownLinkOverAForeignFrame", true, "<iframe src=FOREIGN/inner></iframe><a href='LINK'></a>" },
    { "ownFrame", true, "<iframe src=/inner></iframe>", "<script>location = 'LINK'</script>" },
    { "ownWindow", true, "<a href='LINK' target=_blank></a>" },
    { "foreignRedirect", false, "<a href=FOREIGN/redirect></a>" },
    { "foreignRedirectAfterAnOwnOne", false, "<script>location = 'OWN/onward'</script>" },
    { "foreignRedirectInAWindow", false, "<a href=FOREIGN/redirect target=_blank></a>" },
    { "foreignRedirectInAFrame", false, "<iframe src=OWN/onward></iframe>" },
    { "foreignFrame", false, "<iframe src=FOREIGN/inner></iframe>", "<script>location = 'LINK'</script>" },
    { "foreignFrameAfterAJumpInThePage", false, "<iframe src=FOREIGN/inner onload='location.hash = 1'></iframe>", "<script>setTimeout(() => location = 'LINK', 500)</script>" },
    { "foreignFrameOpensAWindow", false, "<iframe src=FOREIGN/inner></iframe>", "<a href='LINK' target=_blank></a>" },
    { "foreignFrameLeadsTheWholePage", false, "<iframe src=FOREIGN/inner></iframe>", "<a href='LINK' target=_top></a>" },
    { "foreignFrameWhileTheLoginHostIsAsked", false, "<iframe src=FOREIGN/inner onload=\"location = '/never'\" sandbox='allow-scripts allow-top-navigation'></iframe>", "<script>setTimeout(() => top.location = 'LINK', 500)</script>" },
    { "foreignPageWhileTheLoginHostIsAsked", false, "<script>location = 'FOREIGN/inner'</script>", "<script>onload = () => { location = 'OWN/never'; setTimeout(() => location = 'LINK', 500) }</script>" },
};
// clang-format on

INSTANTIATE_TEST_SUITE_P(
    , LoginLinkTest, testing::ValuesIn(LoginLinkCases), [](const auto &row) { return row.param.name; });

TEST_F(WebLoginTest, theChatAppLogsTheCustomerIn)
{
    open("login://");
    tapInPage("微信登录");
    ASSERT_TRUE(comesToReadPart("允许 Velora 使用"));
    savePicture("login-wechat");
    tapInPage("允许");
    EXPECT_TRUE(eventually(isLogin));
    EXPECT_EQ(session.nickName, "小满");
}

TEST_F(WebLoginTest, theChatAppAnswersOnlyOurOwnLogin)
{
    // Switches off the web page that stands in for the chat app in the test before, so that it
    // counts as not installed until install() is called.
    Configuration::overlay(Value::fromJson(R"({ "device": { "web_apps": null } })"));
    const auto answer
        = [](const QString &query) { device::StandIns::sendLink("velora://wechat/auth?" + query, WeChat::Sender); };
    answer("errCode=0&state=velora_weixin_login&code=early"); // No login shows.
    open("login://");
    tapInPage("微信登录");
    tap("取消"); // It isn't installed.

    device::StandIns::install("weixin");
    tapInPage("微信登录");
    EXPECT_TRUE(eventually([] { return device::StandIns::record().join("").contains("state=velora_weixin_login"); }));
    answer("errCode=-4");
    EXPECT_TRUE(comesToRead("微信授权失败"));
    tap("确定");

    // An answer with another state belongs to somebody else's request and must be passed over
    // without ending the wait for the right one, which follows.
    answer("errCode=0&state=other&code=foreign");
    answer("errCode=0&state=velora_weixin_login&code=a%26b");
    EXPECT_TRUE(eventually(isLogin));
    EXPECT_EQ(session.nickName, "a&b");
    // One request opened the page and one carried the code. The early answer, the refusal and the
    // foreign state have therefore not loaded it again.
    EXPECT_EQ(shop.requests("/account/login.html").size(), 2);
    // The code came as a%26b, was decoded to a&b and had to be encoded again for the page's
    // address; unescaped, the parameter would have ended after the a.
    EXPECT_EQ(lastRequest("/account/login.html").value("weixin_token"), "a&b");
}
