/*
 * Checks what becomes of something begun in the app when the same customer, another or nobody logs
 * in next. A Change combines a beginning, what was known of its customer, who comes and by which
 * login, and it predicts whether the beginning stays in sight and goes on. NextCustomer takes the
 * possible combinations through one test: begin, let the login lapse, come to the login form, log
 * in or give up, and compare with the prediction. The tests after it follow orders of events
 * outside that table, such as held checks, lost answers and requests sent in doubt.
 */
#include "base/notices.h"
#include "kit/panels/slide_layer.h"
#include "shell/login_presenter.h"
#include "shell/screens.h"
#include "shell/share/oauth2_vc.h"
#include "support/codes.h"
#include "support/shop_test.h"
#include "ui/web/web_page.h"

namespace {

// Something that a customer has begun, and that needs a login to go on.
struct Begun {
    // The first part of the test's name, so it has to differ between beginnings.
    const char *where;
    // The first shows the draft. The second is the step that needs the login, and thereby the way
    // to the login form unless the customer is still logged in.
    std::function<void()> begin, goOn;
    QString draft; // What is read of it till then …
    const char *action; // … and what the shop hears once somebody is logged in.
    enum { Pushed, Covering } place = Pushed; // What covers all else is left by its own ways only.
    enum { ByAnyLogin, ByNativeLogin } tried = ByAnyLogin; // The kind of login matters to what it lies over.
    enum { WaitsForTap, GoesOn } afterWebRegistration = WaitsForTap; // Which welcomes the customer first.
};

enum class Known { Guest, GuestAfterRestart, Customer, Lapsed, LapseNoticed };
// A login without an answer is given up. The shop hasn't heard it, or has logged him or another in. In silence, it
// doesn't say either who is logged in. A late answer comes after the customer has left the window and returned.
enum class Comes {
    // The position of a value picks its word in nameOf(), and isGivenUp() compares by order, so a
    // new value has to fit both.
    Same,
    SameLate,
    Another,
    Newcomer,
    Nobody,
    NobodyHeard,
    SameUnanswered,
    AnotherUnanswered,
    AnotherInSilence,
    Logout
};
enum class Login { Native, Web, Wallet };

// One case of the test. What is expected follows from these four values alone, so it is settled
// before the app has done anything.
struct Change {
    Begun begun;
    Known known;
    Comes comes;
    Login login;

    bool isOfGuest() const { return known == Known::Guest || known == Known::GuestAfterRestart; }
    // Sorts out the 600 combinations that possibleChanges() makes, leaving those that can happen
    // and differ from one another.
    bool isPossible() const
    {
        if (login != Login::Native && begun.tried == Begun::ByNativeLogin)
            return false;
        // AnotherInSilence isn't counted here, so the conditions below leave it to the native
        // login.
        const bool isAnother = comes == Comes::Another || comes == Comes::AnotherUnanswered;
        if (login == Login::Web && !isAnother && comes != Comes::Newcomer && comes != Comes::SameLate)
            return false; // Nothing would differ.
        if (login == Login::Web && comes == Comes::AnotherUnanswered && known == Known::Customer)
            return false; // The token still says who he is.
        if (login == Login::Wallet && (!isAnother || known == Known::Customer || known == Known::Lapsed))
            return false; // It isn't listened to while somebody is logged in.
        if (known == Known::Customer && begun.place == Begun::Covering)
            return false;
        // The login is native by now, since the conditions above have dropped a logout for the
        // other two. So it is tried once and not three times.
        if (comes == Comes::Logout)
            return begun.place == Begun::Pushed && (known == Known::Customer || known == Known::Lapsed);
        // The same customer can only come back after a login that has ended. A fresh guest never
        // had one, and for a customer still logged in nothing would change.
        return !isSame() || (known != Known::Guest && known != Known::Customer);
    }

    bool isSame() const { return comes == Comes::Same || comes == Comes::SameLate; }
    // Relies on the order of the enum, from Nobody up to AnotherInSilence.
    bool isGivenUp() const { return comes >= Comes::Nobody && comes <= Comes::AnotherInSilence; }
    // A guest's beginning is for whoever comes. A customer's stays unless somebody else is, or may
    // be, logged in: after a lapse, SameUnanswered keeps it and AnotherUnanswered doesn't.
    bool staysInSight() const
    {
        return isOfGuest() || isSame() || comes == Comes::Nobody || comes == Comes::SameUnanswered
            || (comes == Comes::NobodyHeard && known != Known::Customer); // The shop still has him logged in.
    }
    // Staying isn't enough. With a guest and Nobody the beginning stays and waits, with a guest
    // and Another it goes on, and with a lapsed customer and Another it does neither.
    bool goesOn() const
    {
        const bool isWebRegistration = login == Login::Web && comes == Comes::Newcomer;
        return staysInSight() && !isGivenUp() && (!isWebRegistration || begun.afterWebRegistration == Begun::GoesOn);
    }
};

// Leaves the launch to each test, so that a login can be made and ended before the app starts.
class HandoverTest : public UnlaunchedShopTest {
protected:
    // The client asks whether the login still holds.
    static void leaveAndReturn()
    {
        ui::LifeCycle::enterBackground();
        ui::LifeCycle::enterForeground();
        waitForReplies();
    }

    // After it has been sent.
    static void giveUpLogin()
    {
        // Escape must not close the form before the request is out, or there would be no login to
        // give up.
        waitForReplies();
        ui::Customer::pressKey(Qt::Key_Escape);
        skipAnimations();
    }

    void walletLogsIn()
    {
        // The wallet opens the app by a link and names itself as the sender, so no form is filled
        // in.
        ui::LifeCycle::enterForeground({ walletLoginLink(shop), "com.alipay.iphoneclient" });
        waitForReplies();
    }
};

// Somebody has begun something, and somebody else may come.
class NextCustomer : public HandoverTest, public testing::WithParamInterface<Change> {
public:
    static QList<Change> possibleChanges();

protected:
    void SetUp() override;
    void lapse();
    void comeToLogin();
    void logInOrNot();
    void logInLate();
    void giveUpLoginAs(const QString &name);
    void registerNewcomer();
    void logInByWallet();
    static void logOut();

private:
    static QList<Begun> beginnings();
};

QList<Begun> NextCustomer::beginnings()
{
    static constexpr auto Number = "18612345678";
    // The same screen as in "screen", but in a layer that slides in from the right. The width is
    // set first, because the screen would otherwise keep its own.
    const auto inPanel = [] {
        const auto screen = screens().topUpAgain(Number);
        screen->view().setWidth(280);
        VLSlideLayer::sharedLayer().callSlideLayerWithViewCtrlor(screen, SlideEdge::Right);
        skipAnimations();
    };
    const auto nextStep = [] { tap("下一步"); };
    // Leads the page to one of the app's own links by script, in place of a tap inside it.
    const auto bet = [] { findView<ui::WebPage>()->run("location = 'velora://lotid=5'"); };
    const auto write = [] {
        open("sns_publish://type=1&topic_id=84");
        tap("文字");
        typeInto("请输入文字...", "新锅");
    };
    return {
        { "screen", [] { push(screens().topUpAgain(Number)); }, nextStep, Number, "recharge_cust_cash" },
        { "page", [] { show("betting"); }, bet, "红球，选 6 个", "lottery_get_user_status", Begun::Pushed,
            Begun::ByNativeLogin },
        { "panel", inPanel, nextStep, Number, "recharge_cust_cash", Begun::Covering, Begun::ByNativeLogin },
        { "editor", write, [] { tap("发送"); }, "新锅", "iwant_add_original", Begun::Covering, Begun::ByAnyLogin,
            Begun::GoesOn },
    };
}

QList<Change> NextCustomer::possibleChanges()
{
    QList<Change> changes;
    for (const Begun &begun : beginnings()) {
        for (const Known known :
            { Known::Guest, Known::GuestAfterRestart, Known::Customer, Known::Lapsed, Known::LapseNoticed }) {
            // The values are written out, so a new one has to be added here to be tried.
            for (const Comes comes :
                { Comes::Same, Comes::SameLate, Comes::Another, Comes::Newcomer, Comes::Nobody, Comes::NobodyHeard,
                    Comes::SameUnanswered, Comes::AnotherUnanswered, Comes::AnotherInSilence, Comes::Logout }) {
                for (const Login login : { Login::Native, Login::Web, Login::Wallet })
                    changes.append({ begun, known, comes, login });
            }
        }
    }
    changes.removeIf([](const Change &change) { return !change.isPossible(); });
    return changes;
}

// Has to differ for each change, since googletest refuses double names. A lapsed customer's screen
// followed by another's web login becomes screenOfLapsedCustomerThenAnotherByWeb.
std::string nameOf(const Change &change)
{
    static constexpr const char *Of[]
        = { "OfGuest", "OfGuestAfterRestart", "OfCustomer", "OfLapsedCustomer", "AfterNoticedLapse" };
    static constexpr const char *Then[]
        = { "ThenTheSame", "ThenTheSameLate", "ThenAnother", "ThenANewcomer", "ThenNobody", "ThenNobodyHeard",
              "ThenTheSameUnanswered", "ThenAnotherUnanswered", "ThenAnotherInSilence", "ThenALogout" };
    static constexpr const char *Through[] = { "", "ByWeb", "ByWallet" };
    return std::string(change.begun.where) + Of[int(change.known)] + Then[int(change.comes)]
        + Through[int(change.login)];
}

void PrintTo(const Change &change, std::ostream *out)
{
    *out << nameOf(change);
}

void NextCustomer::SetUp()
{
    // A fatal failure in the base would only return from there. This passes it on, so that nothing
    // is launched after it.
    ASSERT_NO_FATAL_FAILURE(UnlaunchedShopTest::SetUp());
    shop.useWebLogin(GetParam().login == Login::Web);
    // The app then starts with what lin's login has left, and learns only from the shop that it no
    // longer holds.
    if (GetParam().known == Known::GuestAfterRestart) {
        logIn("lin");
        shop.expireSessions();
    }
    launch();
    waitForReplies();
    // Holds for Customer, Lapsed and LapseNoticed. The lapse itself comes later, once something
    // has been begun.
    if (!GetParam().isOfGuest())
        logIn("lin");
}

void NextCustomer::lapse()
{
    // Lapsed is known to the shop alone until the client next asks for something. For LapseNoticed
    // the client asks at once, which has to come after the expiry to find it.
    const Known known = GetParam().known;
    if (known == Known::Lapsed || known == Known::LapseNoticed)
        shop.expireSessions();
    if (known == Known::LapseNoticed)
        leaveAndReturn();
}

void NextCustomer::comeToLogin()
{
    // While the login holds, going on would succeed and never show the form.
    if (GetParam().known == Known::Customer)
        open("login://");
    else
        GetParam().begun.goOn();
    ASSERT_TRUE(comesToRead("登录"));
    waitForReplies();
}

void NextCustomer::logInOrNot()
{
    switch (GetParam().comes) {
    case Comes::Same:
        return typeLogin("lin", "velora1");
    case Comes::SameLate:
        return logInLate();
    case Comes::Another:
        return GetParam().login == Login::Wallet ? logInByWallet() : typeLogin("new", "velora1");
    case Comes::Newcomer:
        return registerNewcomer();
    case Comes::NobodyHeard:
        // The login never reaches the shop, so whatever held there before still holds.
        shop.on("login_user").drop();
        return giveUpLoginAs("new");
    case Comes::SameUnanswered:
        // The shop carries the login out and only the answer is lost, so lin is logged in again
        // without the client knowing.
        shop.on("login_user").hangUp();
        return giveUpLoginAs("13812345678"); // lin's number.
    case Comes::AnotherInSilence:
        // Without this answer the client can't find out who is logged in. The login has to stay
        // unanswered as well, so the next case follows.
        shop.on("get_config").drop().always();
        [[fallthrough]];
    case Comes::AnotherUnanswered:
        // One for each kind of login, so that the same case serves the form, the web page and the
        // wallet.
        for (const char *const login : { "login_user", "/account/session", "ali_oauth_token" })
            shop.on(login).hangUp().always();
        return giveUpLoginAs("new");
    // This is Nobody: the form is closed without a login. A logout doesn't get here, since the
    // test calls logOut() for it.
    default:
        ui::Customer::pressKey(Qt::Key_Escape);
        skipAnimations();
    }
}

void NextCustomer::logInLate()
{
    // Has to be set before the typing. The client leaves and returns while the login is held, so
    // the answer arrives after a newer check has begun.
    auto answer = shop.on("login_user").hold();
    typeLogin("lin", "velora1");
    ASSERT_TRUE(eventually([&] { return shop.countHeld() > 0; }));
    ui::LifeCycle::enterBackground();
    ui::LifeCycle::enterForeground();
    sent("get_config");
    answer.release();
}

// The name is for the two forms. The wallet's link has its own customer.
void NextCustomer::giveUpLoginAs(const QString &name)
{
    if (GetParam().login == Login::Wallet)
        walletLogsIn();
    else
        typeLogin(name, "velora1");
    // The page sends its login by itself, so its arrival is awaited before the form is closed.
    if (GetParam().login == Login::Web)
        ASSERT_TRUE(eventually([&] { return !shop.requests("/account/session").isEmpty(); }));
    giveUpLogin();
}

void NextCustomer::registerNewcomer()
{
    if (GetParam().login == Login::Native) {
        tap("注册");
        waitForReplies();
        type("a@x.cn\nvelora1\n");
        waitForReplies();
        // What the picture shows is asked of the shop, so the replies that bring the picture have
        // to be in first.
        type(shownCaptcha(shop) + '\n');
        waitForReplies();
        return skipTime(1.5); // It lets the success be read.
    }
    registerOnPage("13700001111");
    // After a registration on the web a pushed beginning waits to be returned to. The editor goes
    // on without that.
    if (GetParam().begun.place == Begun::Pushed)
        goBack();
}

// With as much as can lie over the login.
void NextCustomer::logInByWallet()
{
    tap("注册");
    tap("《Velora交易条款》");
    walletLogsIn();
}

void NextCustomer::logOut()
{
    VLUIUtils::tabBarSelectIndex(Tab::Account);
    scrollTo("退出登录");
    tap("退出登录");
    waitForReplies();
    // Back to the tab where the beginning was, so that its absence is judged there and not on the
    // account's page.
    VLUIUtils::tabBarSelectIndex(Tab::Home);
    skipAnimations();
}

}

INSTANTIATE_TEST_SUITE_P(Changes, NextCustomer, testing::ValuesIn(NextCustomer::possibleChanges()),
    [](const auto &info) { return nameOf(info.param); });

TEST_P(NextCustomer, hasNothingOfTheFormerAndLosesNothing)
{
    const Change &change = GetParam();
    change.begun.begin();
    ASSERT_TRUE(comesToRead(change.begun.draft));
    waitForReplies();
    lapse();

    // Stays zero for a logout, where even a single request would count as going on.
    qsizetype before = 0;
    if (change.comes == Comes::Logout) {
        logOut();
    } else {
        comeToLogin();
        // Taken once the form is shown, because a lapsed customer's attempt may have been sent and
        // refused by then. That one mustn't pass for going on.
        before = shop.requests(change.begun.action).size();
        logInOrNot();
        ASSERT_TRUE(ceasesToRead("登录"));
        skipAnimations(); // Its end is told when it has left.
    }
    const auto hasGoneOn = [&] { return shop.requests(change.begun.action).size() > before; };
    // What should go on is given time to do so. The comparison after the next wait also catches
    // what goes on and shouldn't.
    if (change.goesOn())
        EXPECT_TRUE(eventually(hasGoneOn));
    waitForReplies();
    EXPECT_EQ(hasGoneOn(), change.goesOn());
    // Going on may lead to another screen, so the draft is looked for only where it has to wait or
    // to vanish.
    if (!change.goesOn())
        EXPECT_EQ(reads(change.begun.draft), change.staysInSight()) << qUtf8Printable(texts().join(" | "));

    // The shop did carry out that login, so the same step now gets through without the form.
    if (change.comes == Comes::SameUnanswered && !change.isOfGuest()) {
        change.begun.goOn();
        EXPECT_TRUE(eventually(hasGoneOn));
        waitForReplies();
    }

    // Escape is pressed anew at each try, so the layers that are left go one after another.
    const auto leadsHome = [&] {
        ui::Customer::pressKey(Qt::Key_Escape);
        skipAnimations();
        return reads("首页") && !reads(change.begun.draft);
    };
    ASSERT_TRUE(eventually(leadsHome)) << qUtf8Printable(texts().join(" | "));
    selectTab(Tab::Account);
    EXPECT_TRUE(comesToRead("福利社"));
}

TEST_F(HandoverTest, whatIsBegunBeforeTheFirstCheckHasAnsweredIsAGuests)
{
    constexpr auto Number = "18612345678";
    logIn("lin");
    shop.expireSessions();
    // The login has ended, but the client can't know while its first check is held. What is begun
    // in the meantime has to be kept for the customer who logs in next.
    auto check = shop.on("get_config").hold();
    launch();
    push(screens().topUpAgain(Number));
    ASSERT_TRUE(comesToRead(Number));
    ui::LifeCycle::enterBackground();
    ui::LifeCycle::enterForeground(); // It asks anew.
    check.release();
    waitForReplies();
    tap("下一步");
    typeLogin("new", "velora1");
    ASSERT_TRUE(ceasesToRead("登录"));
    EXPECT_TRUE(comesToRead("确认充值信息"));
}

TEST_F(HandoverTest, aTypingErrorDoesntMakeAnUnansweredLoginAnothers)
{
    constexpr auto Number = "18612345678";
    shop.useWebLogin(false);
    logIn("lin");
    launch();
    waitForReplies();
    push(screens().topUpAgain(Number));
    waitForReplies();
    shop.expireSessions();
    tap("下一步");
    ASSERT_TRUE(comesToRead("登录"));
    // The last digit of lin's number is missing. The 8 typed later makes it 13812345678, so the
    // login that is given up is lin's own and the top-up has to stay.
    typeLogin("1381234567", "velora1");
    ASSERT_TRUE(comesToRead("用户名或密码错误"));
    shop.on("login_user").hangUp();
    typeInto("1381234567", "8\n\n");
    waitForReplies();
    ui::Customer::pressKey(Qt::Key_Escape);
    waitForReplies();
    EXPECT_TRUE(reads(Number));
}

TEST_F(HandoverTest, aPostIsntSentForSomebodyUnknownThoughItsEditorStillGoes)
{
    shop.useWebLogin(false);
    logIn("lin");
    launch();
    waitForReplies();
    open("sns_publish://type=1&topic_id=84");
    tap("文字");
    typeInto("请输入文字...", "新锅");
    shop.expireSessions();
    tap("发送");
    ASSERT_TRUE(comesToRead("登录"));
    shop.on("login_user").hangUp();
    // With the login unanswered and the checks held, the client can't tell at the second tap who
    // is logged in.
    auto answer = shop.on("get_config").hold().always();
    typeLogin("new", "velora1");
    giveUpLogin();
    tap("发送");
    answer.release();
    waitForReplies();
    EXPECT_EQ(sent("iwant_add_original").size(), 1); // That which the shop has refused.
    EXPECT_TRUE(reads("首页"));
}

TEST_F(HandoverTest, aLateLoginByTheWalletKeepsWhatItsCustomerHasBegun)
{
    constexpr auto Number = "18612345678";
    launch();
    waitForReplies();
    // The first of the two requests for a token that are counted below. The second comes after the
    // lapse and is held.
    walletLogsIn();
    push(screens().topUpAgain(Number));
    shop.expireSessions();
    leaveAndReturn();
    auto answer = shop.on("ali_oauth_token").hold();
    ui::LifeCycle::enterForeground({ walletLoginLink(shop), "com.alipay.iphoneclient" });
    ASSERT_EQ(sent("ali_oauth_token").size(), 2);
    // Leaving and returning starts a newer check while the token is still out. The login has to
    // count nevertheless, and since the same customer comes back, the top-up stays.
    ui::LifeCycle::enterBackground();
    ui::LifeCycle::enterForeground();
    sent("get_config");
    answer.release();
    waitForReplies();
    EXPECT_TRUE(VLUIUtils::isLogin());
    EXPECT_TRUE(reads(Number));
}

// Opinions, which a guest may send as well.
class FormerRequestTest : public HandoverTest {
protected:
    static constexpr auto Send = "add_feedback";

    void SetUp() override
    {
        ASSERT_NO_FATAL_FAILURE(HandoverTest::SetUp());
        logIn("lin");
        launch();
        waitForReplies();
    }

    static void writeOpinion()
    {
        open("feedback://");
        typeInto("请写下您的意见或建议", "很好");
    }

    static void sendOpinion()
    {
        writeOpinion();
        tap("提交");
    }

    // Whose it is by then, the shop only says once that is released.
    sampleshop::Fault sendOpinionAfterLostLogin()
    {
        // The caller decides beforehand what happens to login_user. The login as "new" is then
        // given up while the checks are held, so the opinion is submitted in doubt about who is
        // there. Releasing the returned answer ends the doubt.
        writeOpinion();
        shop.expireSessions();
        leaveAndReturn();
        open("login://");
        auto answer = shop.on("get_config").hold().always();
        typeLogin("new", "velora1");
        giveUpLogin();
        tap("提交");
        return answer;
    }

    // And leaves nothing open.
    void loseAnswerAndLogin()
    {
        // The client only sees that no answer comes, so it has to reckon with an opinion that may
        // have arrived.
        shop.on(Send).drop();
        sendOpinion();
        tap("确定");
        goBack();
        shop.expireSessions();
        leaveAndReturn();
    }

    static void logInAs(const QString &name)
    {
        open("login://");
        typeLogin(name, "velora1");
        ASSERT_TRUE(ceasesToRead("登录"));
    }
};

TEST_F(FormerRequestTest, whatAGuestHasSentGoesOutForWhoeverLogsInForIt)
{
    shop.expireSessions();
    leaveAndReturn();
    // The refusal brings up the login form, and the opinion is sent again once "new" has logged
    // in.
    shop.on(Send).error(96);
    sendOpinion();
    typeLogin("new", "velora1");
    EXPECT_TRUE(comesToRead("提交成功"));
}

TEST_F(FormerRequestTest, whatIsSentAfterALostLoginWaitsUntilTheShopSaysThatNobodyIsLoggedIn)
{
    // The login never arrives, so the released check will find nobody logged in.
    shop.on("login_user").drop();
    auto answer = sendOpinionAfterLostLogin();
    EXPECT_EQ(sent(Send).size(), 0);
    answer.release();
    EXPECT_TRUE(comesToRead("提交成功"));
}

TEST_F(FormerRequestTest, itDoesntGoOutForSomebodyUnknown)
{
    // Here the login is carried out and only its answer is lost. The released check therefore
    // finds somebody logged in whom the client can't name, and the opinion stays unsent.
    shop.on("login_user").hangUp();
    auto answer = sendOpinionAfterLostLogin();
    answer.release();
    waitForReplies();
    EXPECT_EQ(sent(Send).size(), 0);
}

TEST_F(FormerRequestTest, norForAnOutsideAccountThatGaveWayToAnother)
{
    writeOpinion();
    open("login://");
    // The first request is held and the second refused, so the answer for account 7 is still out
    // when 8 has failed. It is released after the form has been closed, and must not bring the
    // opinion back into sight.
    auto answer = shop.on("login_third").hold();
    shop.on("login_third").error(7, "系统繁忙");
    for (const char *const account : { "7", "8" }) {
        notify(getThirdLoginTokenNotice, Value::dictionary({ { "third_name", "sina" }, { "openId", account } }));
        sent("login_third");
    }
    ASSERT_TRUE(comesToRead("系统繁忙"));
    ui::Customer::pressKey(Qt::Key_Escape);
    skipAnimations();
    answer.release();
    waitForReplies();
    EXPECT_FALSE(reads("很好"));
    EXPECT_TRUE(reads("首页"));
}

TEST_F(FormerRequestTest, aDoubtWaitsForItsCustomer)
{
    loseAnswerAndLogin();
    // With the same customer back, the lost sending is still theirs, so sending again raises the
    // question.
    logInAs("lin");
    sendOpinion();
    EXPECT_TRUE(comesToRead("可能重复提交"));
}

TEST_F(FormerRequestTest, aDoubtIsNoneOfAnothers)
{
    loseAnswerAndLogin();
    // For "new" it is a first sending, so no question comes in between.
    logInAs("new");
    sendOpinion();
    EXPECT_TRUE(comesToRead("提交成功"));
}

TEST_F(FormerRequestTest, whatWasToBeToldOrAskedGoesWithItsCustomer)
{
    shop.on(Send).drop();
    sendOpinion();
    tap("确定");
    shop.expireSessions();
    leaveAndReturn();
    tap("提交");
    ASSERT_TRUE(comesToRead("可能重复提交"));
    // The wallet brings somebody else, so both the question and the feedback screen have to go.
    walletLogsIn();
    EXPECT_FALSE(reads("可能重复提交"));
    EXPECT_TRUE(reads("首页"));
}

TEST_F(FormerRequestTest, soDoesWhatWasAskedOverAScreenForAnybody)
{
    shop.on("add_cart").drop();
    open("product://pid=1043");
    tap("加入购物车");
    tap("确定");
    skipTime(2); // The button rests.
    tap("加入购物车");
    ASSERT_TRUE(comesToRead("可能重复提交"));
    shop.expireSessions();
    leaveAndReturn();
    // The product page is for anybody and stays open. Only the question about the former
    // customer's cart goes.
    walletLogsIn();
    EXPECT_FALSE(reads("可能重复提交"));
    EXPECT_TRUE(reads("加入购物车"));
}
