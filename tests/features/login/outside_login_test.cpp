/*
 * Logs in through the web pages of outside services and checks which addresses count as a
 * service's answer. A service's page ends by leading to a path at the shop, and the login screen
 * judges each address before the web page loads it. Tests serve pages of their own that try such
 * an answer from the wrong place, and then look for requests that would follow an accepted one.
 * Others cover pages that fail, stop or refuse, and the ways to try again.
 */
#include "base/configuration.h"
#include "core/session/user_info.h"
#include "kit/overlays/loading_view.h"
#include "services/share/weibo_accounts.h"
#include "shell/login_presenter.h"
#include "support/local_server.h"
#include "support/shop_test.h"
#include "ui/controls/spinner.h"
#include "ui/screens/navigation_controller.h"
#include "ui/web/web_page.h"

namespace {

struct OutsideService {
    const char *name; // As the shop knows it.
    const char *button; // Its picture.
    QString page;
    QString answer; // The end of its page's work: a path at the shop, with a query.
};

// The wallet's answer carries the user id itself, while the two blogs answer with a code that is
// first exchanged for a token. This is why the checks for a refused answer also look at both token
// addresses.
const OutsideService Wallet { "alipay", "third_alipay", "/alipay/gateway.do", "/passport/x?user_id=666" };
const OutsideService SinaBlog { "sina", "third_sina", "/sina/oauth2/authorize", "/site/?code=666" };
const OutsideService TencentBlog { "qq", "third_tc", "/tencent/cgi-bin/oauth2/authorize", "/site/?code=666" };

void PrintTo(const OutsideService &service, std::ostream *out)
{
    *out << service.name;
}

// Stands between page and screen.
struct AnswerWitness : Object, ui::WebDelegate {
    // Notes an address that looks like an answer, then leaves the decision to the real screen, so
    // watching changes nothing. Once set, the note stays through later loads.
    bool shouldLoad(ui::WebPage &page, const QString &url, bool tapped) override
    {
        hasSeenAnswer |= url.contains("/passport/x?") || url.contains("/site/?");
        return screen->shouldLoad(page, url, tapped);
    }

    // Must be set before the witness becomes the page's delegate, since each load is passed on to
    // it.
    ui::WebDelegate *screen = nullptr;
    bool hasSeenAnswer = false;
};

class OutsideLoginTest : public ShopTest {
protected:
    static void choose(const OutsideService &service)
    {
        open("address://");
        tapPicture(service.button);
    }

    // Needs the login to be open. The cast to a reference throws if something else is presented.
    static ui::NavigationController &loginFlow()
    {
        return dynamic_cast<ui::NavigationController &>(*VLTabBarController::current()->presented());
    }

    // The page stays in place for the whole test, because a service's page may be loaded more than
    // once.
    void servePage(const QString &path, const QString &html)
    {
        shop.on(path).body(html.toUtf8(), "text/html; charset=utf-8").always();
    }

    static QString pageTrying(const QString &address) { return QString("<a href='%1'>去</a>").arg(address); }

    // Follows such a page's link, until the screen has judged an address of the shop's own.
    void expectNobodyAfterTrying()
    {
        expectNobodyAfter([](const AnswerWitness &) { tapInPage("去"); });
    }

    // Call this after choose(), when there is a web page to watch. Waiting for the witness
    // matters: without it the test would also pass if the page had never got as far as trying the
    // answer. Then no login and neither token exchange may have been sent.
    void expectNobodyAfter(const std::function<void(const AnswerWitness &)> &attempt)
    {
        const auto witness = make<AnswerWitness>();
        witness->screen = dynamic_cast<ui::WebDelegate *>(loginFlow().top());
        findView<ui::WebPage>()->setDelegate(witness);
        attempt(*witness);
        ASSERT_TRUE(eventually([&] { return witness->hasSeenAnswer; }));
        waitForReplies();
        for (const char *target :
            { "login_third", "/sina/oauth2/access_token", "/tencent/cgi-bin/oauth2/access_token" })
            EXPECT_TRUE(sent(target).isEmpty()) << target;
    }
};

class EachOutsideLoginTest : public OutsideLoginTest, public testing::WithParamInterface<OutsideService> {};

}

INSTANTIATE_TEST_SUITE_P(Services, EachOutsideLoginTest, testing::Values(Wallet, SinaBlog, TencentBlog));

TEST_P(EachOutsideLoginTest, afterARefusalItLogsInAndTheLinkOpensOnce)
{
    VLUserInfo &session = VLUserInfo::sharedUserInfo();
    // Stands for what an earlier login left behind. The outside login brings no email, so this one
    // must be cleared and not carried over.
    session.email = "earlier@example.com";
    choose(GetParam());
    tapInPage("拒绝");
    // This compares pointers, not texts. It works because the parameter is a copy of the constant
    // and shares its literal.
    if (GetParam().name != Wallet.name) // A microblog's page starts over.
        ASSERT_TRUE(eventually([&] { return shop.requests(GetParam().page).size() == 2; }));
    // After the refusal the page may still be loading, and a tap on it would be too early.
    ASSERT_TRUE(eventually([] { return !findView<ui::WebPage>()->isLoading(); }));
    EXPECT_TRUE(comesToReadPart("已拒绝授权"));
    savePicture(QString("login-") + GetParam().name);
    EXPECT_TRUE(sent("login_third").isEmpty());

    tapInPage("允许");
    ASSERT_TRUE(comesToRead("我的地址簿"));
    waitForReplies();
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 2);
    EXPECT_EQ(sent("login_third").size(), 1);
    EXPECT_EQ(lastRequest("login_third").value("third_name"), GetParam().name);
    EXPECT_EQ(session.loginType, "1");
    EXPECT_EQ(session.email, "");
    // An outside login has no password to offer next time, so nothing is saved for the form.
    EXPECT_TRUE(await<SavedLogin>(VLKeyChain::load).userName.isNull());
}

TEST_P(EachOutsideLoginTest, aForeignPageLogsNobodyIn)
{
    servePage(GetParam().page, QString("<a href='%1'>广告</a>").arg(shop.address("/foreign")));
    // The answer itself is complete and would count coming from the service. Only the way to it
    // differs: from the service's page through the advert to a foreign page, and from there to the
    // shop.
    servePage("/foreign", pageTrying(shop.address(GetParam().answer)));
    choose(GetParam());
    tapInPage("广告");
    expectNobodyAfterTrying();
}

TEST_P(EachOutsideLoginTest, norDoesAForeignRedirect)
{
    LocalServer stranger;
    // Here the link is on the service's own page, but it leads to another server that redirects to
    // the answer at once.
    stranger.on("/away", { .status = 302, .headers = { { "Location", shop.address(GetParam().answer).toUtf8() } } });
    servePage(GetParam().page, pageTrying(stranger.url("/away")));
    choose(GetParam());
    expectNobodyAfterTrying();
    // Proves that the answer came by way of the stranger and not straight from the service's page.
    EXPECT_EQ(stranger.requests("/away").size(), 1);
}

TEST_F(OutsideLoginTest, norDoesAForeignFrameThatLeadsTheWholePage)
{
    // Stretches link and frame over the whole page, so that a tap on the middle of the web view
    // hits the link inside the frame.
    const QString filling = "<style>a, iframe { position: fixed; inset: 0; width: 100%; height: 100% }</style>";
    servePage(Wallet.page, filling + QString("<iframe src='%1'></iframe>").arg(shop.address("/foreign")));
    // With target=_top the link leads the whole page away and not just its frame, so the address
    // arrives as an ordinary page load.
    servePage("/foreign", filling + QString("<a href='%1' target=_top></a>").arg(shop.address(Wallet.answer)));
    choose(Wallet);
    ASSERT_TRUE(eventually([] { return !findView<ui::Spinner>(); }));
    expectNobodyAfter([](const AnswerWitness &witness) {
        ASSERT_TRUE(eventually([&] { // A new page drops touches.
            tap(*findView<ui::WebPage>());
            runFor(0.3);
            return witness.hasSeenAnswer;
        }));
    });
}

TEST_F(OutsideLoginTest, theServiceFindsNoCookieOfAnEarlierVisit)
{
    // The page writes 老朋友 if it finds a cookie from before, 陌生人 if it finds none but can set one,
    // and nothing if cookies don't work at all. Reading 陌生人 on both visits thus shows that cookies
    // work and that none is left over.
    servePage(Wallet.page,
        "<body><script>const known = document.cookie; document.cookie = 'who=1';"
        "document.body.append(known ? '老朋友' : document.cookie ? '陌生人' : '')</script>");
    for (int visit = 0; visit < 2; ++visit) {
        choose(Wallet);
        EXPECT_TRUE(comesToRead("陌生人"));
        goBack();
        tap("取消");
    }
}

TEST_F(OutsideLoginTest, anExchangeWithoutAReplyDoesNotLogInTheAccountOfBefore)
{
    // An account from an earlier login is on record. When the exchange gets no reply, the login
    // must not go on with this one.
    WeiboAccounts::shared().set(Weibo::Sina, { "old", "1" });
    shop.on("/sina/oauth2/access_token").drop().always();
    choose(SinaBlog);
    tapInPage("允许");
    // The second request for the page shows that the exchange has been given up and the login
    // starts over.
    ASSERT_TRUE(eventually([&] { return shop.requests(SinaBlog.page).size() == 2; }));
    waitForReplies();
    EXPECT_TRUE(sent("login_third").isEmpty());
}

TEST_F(OutsideLoginTest, aUserIdCountsOnlyInTheWalletsLogin)
{
    // A user id is the wallet's kind of answer. From a blog's page it must not replace the code
    // and its exchange.
    servePage(SinaBlog.page, pageTrying(shop.address(Wallet.answer)));
    choose(SinaBlog);
    expectNobodyAfterTrying();
}

TEST_F(OutsideLoginTest, anEmptyUserIdDoesNotCount)
{
    servePage(Wallet.page, pageTrying(shop.address("/passport/x?user_id=")));
    choose(Wallet);
    expectNobodyAfterTrying();
}

TEST_F(OutsideLoginTest, anAddressThatOnlyBeginsLikeTheLoginServersIsAPageLikeAnyOther)
{
    // This server has no port, so the shop's address begins with the same text and yet is another
    // server. The answer's path must then load like any page, which is why one is served there.
    Configuration::overlay(Value::fromJson(R"({ "outside": { "login_server": "http://127.0.0.1" } })"));
    servePage(Wallet.page, pageTrying(shop.address(Wallet.answer)));
    servePage("/passport/x", "别处");
    choose(Wallet);
    tapInPage("去");
    EXPECT_TRUE(comesToRead("别处"));
    EXPECT_TRUE(sent("login_third").isEmpty());
}

TEST_P(EachOutsideLoginTest, aPageThatDoesNotComeCanBeAskedForAgain)
{
    const auto retry = [] {
        tap("刷新一下");
        skipAnimations();
    };
    // Two kinds of failure follow each other: first the connection breaks, then a 502 arrives with
    // a page. Both must offer the same way to try again.
    auto outage = shop.on(GetParam().page).hangUp().always();
    choose(GetParam());
    ASSERT_TRUE(comesToRead("刷新一下"));
    savePicture("login-outside-failed");

    outage.end();
    const auto gateway = shop.on(GetParam().page).status(502);
    retry();
    // Waits until the retry has met the 502 and finished. The text looked for next was also there
    // before the retry and would prove nothing by itself.
    ASSERT_TRUE(eventually([&] { return gateway.hits() == 1 && !findView<ui::WebPage>()->isLoading(); }));
    skipAnimations();
    ASSERT_TRUE(comesToRead("刷新一下"));
    retry();
    ASSERT_TRUE(comesToRead("允许"));
    // The loading view lies over the page and would be in the way of the tap.
    ASSERT_TRUE(eventually([] { return !findView<VLLoadingView>(); }));
    tapInPage("允许");
    EXPECT_TRUE(comesToRead("我的地址簿"));
}

TEST_F(OutsideLoginTest, anAnswerFromAnotherHostCountsOnceTheConfigurationNamesThat)
{
    LocalServer signIn;
    signIn.on("/sign-in", { pageTrying(shop.address(Wallet.answer)).toUtf8() });
    servePage(Wallet.page,
        QString("<a href='%1'>登录</a>").arg(signIn.url("/sign-in").replace("127.0.0.1", "accounts.localhost")));
    choose(Wallet);
    tapInPage("登录");
    tapInPage("去");
    ASSERT_TRUE(comesToReadPart("无法确认授权"));
    savePicture("login-outside-refused");
    EXPECT_TRUE(sent("login_third").isEmpty());

    // The capital letter is deliberate: host names are the same in either case.
    Configuration::overlay(Value::fromJson(R"({ "outside": { "alipay": { "hosts": ["Accounts.localhost"] } } })"));
    tap("重试");
    tapInPage("登录");
    tapInPage("去");
    EXPECT_TRUE(comesToRead("我的地址簿"));
}

TEST_F(OutsideLoginTest, aServiceThatRefusesWithoutAPageIsAskedOnce)
{
    LocalServer service;
    // The service sends the browser straight back with a refusal and shows no page. Starting over
    // by itself would bring the same refusal again without end, so one request is all that is
    // allowed.
    const auto refuseAt = [&](const char *path, const char *answer) {
        service.on(path, { .status = 302, .headers = { { "Location", shop.address(answer).toUtf8() } } });
    };
    refuseAt("/gateway.do", "/passport/x?is_success=F");
    refuseAt("/oauth2/authorize", "/site/?error=invalid_client");
    // Points both services at the local server, where requests can be counted.
    Configuration::overlay(
        Value::fromJson(QString(R"({ "outside": { "alipay": { "gateway": "%1" }, "sina": { "api": "%1" } } })")
                            .arg(service.url(""))
                            .toUtf8()));
    open("address://");
    for (const auto &[account, path] : { std::pair { Wallet, "/gateway.do" }, { SinaBlog, "/oauth2/authorize" } }) {
        tapPicture(account.button);
        EXPECT_TRUE(comesToRead("刷新一下")) << path;
        EXPECT_EQ(service.requests(path).size(), 1);
        goBack();
    }
}

TEST_F(OutsideLoginTest, aPageThatWasStoppedUnderAnotherScreenLoadsAgain)
{
    // Only the first load is held back. The one after the return gets the shop's usual page.
    auto late = shop.on(Wallet.page).hold();
    choose(Wallet);
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    loginFlow().push(make<ui::ViewController>());
    skipAnimations();
    runFor(0.3); // For the engine to stop.
    // Released while the other screen is still on top, so the page seen after going back comes
    // from a new load.
    late.release();
    goBack();
    EXPECT_TRUE(comesToRead("允许"));
    EXPECT_TRUE(eventually([] { return !findView<VLLoadingView>(); }));
}

TEST_F(OutsideLoginTest, theShopsRefusalIsShownAndTheSameOrAnotherAccountCanBeTried)
{
    shop.on("login_third").error(7, "系统繁忙");
    choose(Wallet);
    tapInPage("允许");
    EXPECT_TRUE(comesToRead("系统繁忙"));
    EXPECT_FALSE(VLUIUtils::isLogin());
    skipTime(3);
    // The page takes taps again only after the spinner has gone.
    ASSERT_TRUE(eventually([] { return !findView<ui::Spinner>(); }));

    // A different text, so that the first message can't be taken for the second.
    shop.on("login_third").error(7, "还是繁忙");
    tapInPage("允许");
    EXPECT_TRUE(comesToRead("还是繁忙"));
    skipTime(3);
    goBack();
    tapPicture(SinaBlog.button);
    tapInPage("允许");
    EXPECT_TRUE(comesToRead("我的地址簿"));
}
