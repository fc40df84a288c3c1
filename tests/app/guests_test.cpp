/*
 * Follows the cart, its badge and the login of a customer who is a guest, becomes one when his
 * session ends, or declines to log in. Sessions end at the shop without the client being told, so
 * a test must then make the client ask for something before it can notice. Replies are held to fix
 * the order in which the client hears of things. The tests of declined logins run twice, with the
 * client's own login and with the web page.
 */
#include "base/notices.h"
#include "core/request/identity.h"
#include "features/cart/cart_fixture.h"
#include "shell/app_notices.h"
#include "shell/login_presenter.h"

namespace {

struct GuestTest : CartTest {
    static QString badge() { return VLTabBarController::current()->getCartBadge(); }

    static void leaveAndReturn()
    {
        ui::LifeCycle::enterBackground();
        ui::LifeCycle::enterForeground();
        // On its return the client may ask the shop who is logged in, and the checks must not run
        // before it knows.
        waitForReplies();
    }

    void changeTo(const QString &name)
    {
        logIn(name);
        notify(AppNotice::customerDidChange);
        waitForReplies();
    }
};

// In the client's own login, and on the web page.
struct DeclinedLoginTest : GuestTest, testing::WithParamInterface<bool> {
    void SetUp() override
    {
        // Comes before the base's SetUp, so that the kind of login is settled by the time anything
        // there asks for it.
        shop.useWebLogin(GetParam());
        GuestTest::SetUp();
    }

    static void decline()
    {
        ASSERT_TRUE(comesToRead("登录"));
        ui::Customer::pressKey(Qt::Key_Escape);
        // Waits until the login is gone, or the next check could still read the old one.
        ASSERT_TRUE(ceasesToRead("登录"));
    }

    static bool showsGuestsCart() { return comesToRead("您还没有购买任何商品") && comesToRead("立即登录，同步购物车"); }
};

}

TEST_F(GuestTest, theBadgeCountsTheCartOfWhoeverIsThere)
{
    shop.fillCart("lin", { { Plain, 7 } });
    shop.fillCart("new", { { Book, 2 } });
    open("addcart://pid=1043");
    waitForReplies();
    EXPECT_EQ(badge(), "1");

    changeTo("lin");
    EXPECT_EQ(badge(), "7") << "The guest's cart waits until it is merged.";

    // With the session over, the guest's single article counts again. The second customer then has
    // 2 and not 3, for the guest's cart is not added to his either.
    shop.expireSessions();
    leaveAndReturn();
    EXPECT_EQ(badge(), "1");
    changeTo("new");
    EXPECT_EQ(badge(), "2");
}

INSTANTIATE_TEST_SUITE_P(NativeAndWeb, DeclinedLoginTest, testing::Bool());

TEST_P(DeclinedLoginTest, letsTheCustomerGoOnAsAGuest)
{
    // The account has seven articles and the guest none, so the badge and the text of an empty
    // cart tell whose cart is shown.
    shop.fillCart("lin", { { Plain, 7 } });
    logIn("lin");
    shop.expireSessions(); // Before the cart's first list.
    selectTab(Tab::Cart);
    decline();
    EXPECT_TRUE(showsGuestsCart());
    EXPECT_TRUE(eventually([] { return badge() == "0"; }));

    logIn("lin");
    comeBack();
    shop.expireSessions(); // While the customer's own cart shows.
    comeBack();
    decline();
    EXPECT_TRUE(showsGuestsCart());

    logIn("lin");
    comeBack();
    shop.expireSessions();
    comeBack();
    ASSERT_TRUE(comesToRead("登录"));
    leaveAndReturn(); // The client now knows that the login is over.
    decline();
    EXPECT_TRUE(showsGuestsCart());

    logIn("lin");
    comeBack();
    // The 7 on the button shows that the customer's own cart has loaded before he goes to check
    // out.
    tap("去结算(7)");
    ASSERT_TRUE(comesToReadPart("提交订单"));
    shop.expireSessions();
    tapInPage("提交订单");
    decline();
    EXPECT_TRUE(showsGuestsCart());

    logIn("lin");
    shop.expireSessions();
    open("product://pid=1043");
    tap("加入购物车");
    decline();
    waitForReplies();
    skipTime(2); // The page still rests, as after a refusal.
    tap("加入购物车");
    // The article went into the guest's cart: with the account's seven the badge would read 8.
    EXPECT_TRUE(eventually([] { return badge() == "1"; }));
}

TEST_P(DeclinedLoginTest, theNextScreenThatNeedsALoginAsksForItWhicheverReplyComesFirst)
{
    // Two replies race: the one that says who is logged in and the one that refuses the addresses.
    // The login must come up after both, in either order, and not before the first.
    for (const bool isRefusedFirst : { true, false }) {
        logIn("lin");
        shop.expireSessions();
        open("address://");
        ASSERT_TRUE(comesToRead("登录"));
        waitForReplies();
        auto whoIsLoggedIn = shop.on("get_config").hold().always();
        decline();
        skipAnimations();
        auto refusal = shop.on("get_address").hold().always(); // The former screen may still have asked.
        open("address://");
        ASSERT_TRUE(eventually([&] { return refusal.hits() > 0; }));
        EXPECT_FALSE(reads("登录"));

        (isRefusedFirst ? refusal : whoIsLoggedIn).release();
        // If the answer about the login comes first, the client must have taken it in before the
        // refusal is let go, or the order would not be certain. In the other case the condition is
        // true at once and nothing is awaited.
        EXPECT_TRUE(isRefusedFirst || eventually([] { return !VLUIUtils::isLoginBeingChecked(); }));
        (isRefusedFirst ? whoIsLoggedIn : refusal).release();
        decline();
        waitForReplies();
        // Both holds last until ended and would otherwise stop the requests of the second round.
        whoIsLoggedIn.end();
        refusal.end();
    }
}

TEST_P(DeclinedLoginTest, aGuestSendsWithoutWaitingToBeKnown)
{
    // This reply is not released in the test, so whether somebody is logged in stays open while
    // the feedback is sent.
    shop.on("get_config").hold().always();
    open("login://");
    decline();
    open("feedback://");
    typeInto("请写下您的意见或建议", "很好");
    tap("提交");
    EXPECT_TRUE(comesToRead("提交成功"));
}

TEST_P(DeclinedLoginTest, leavesAGuestHisOwnCartThoughTheShopHasTakenIt)
{
    // The web page and the client's own form send the login to different places, and the hold must
    // catch the right one.
    const char *const action = GetParam() ? "/account/session" : "login_user";
    open("addcart://pid=1401");
    for (const bool hasOwnCart : { true, false }) {
        shop.fillCart("lin", hasOwnCart ? QList<sampleshop::CartLine> { { Plain, 7 } } : QList<sampleshop::CartLine>());
        comeBack();
        tap("立即登录，同步购物车");
        auto login = shop.on(action).hold();
        typeLogin("lin", "velora1");
        // The shop has received the login before the customer declines it, so the client must log
        // out there. The guest keeps his one book, whether the account's cart holds seven articles
        // or none.
        ASSERT_TRUE(eventually([&] { return login.hits() == 1; }));
        decline();
        EXPECT_TRUE(eventually([&] { return !sent("logout_user").isEmpty(); }));
        waitForReplies();
        EXPECT_TRUE(comesToRead(nameOf(Book)));
        EXPECT_EQ(badge(), "1");
    }
}

TEST_P(DeclinedLoginTest, leavesAnAccountItsCartAfterAnyOther)
{
    selectTab(Tab::Account);
    tap("登录");
    typeLogin("new", "velora1");
    ASSERT_TRUE(eventually([] { return VLUIUtils::isLogin(); }));
    open("addcart://pid=1401");
    waitForReplies();
    selectTab(Tab::Account);
    scrollTo("退出登录");
    tap("退出登录");
    waitForReplies();
    EXPECT_FALSE(VLUIUtils::isLogin());
    // The article was added while logged in, so it belongs to the account and stays there after
    // the logout.
    EXPECT_EQ(shopsCart(), "1401x1");
}

TEST_P(DeclinedLoginTest, doesNotEndTheNextOne)
{
    comeBack();
    // The shop now has a session for this device that the client has not heard of. On its return
    // the client finds it and sends a logout, which is held.
    shop.logIn("lin", Utilities::vlUniqueIdentifier()); // Unheard.
    auto logout = shop.on("logout_user").hold();
    ui::LifeCycle::enterBackground();
    ui::LifeCycle::enterForeground();
    ASSERT_TRUE(eventually([&] { return logout.hits() == 1; }));
    tap("立即登录，同步购物车");
    // The form of the client's own login can be filled in now, but its request must wait for the
    // logout. On the web the page itself must wait, so there is nothing to type into until the
    // release.
    if (!GetParam())
        typeLogin("new", "velora1");
    runFor(0.5);
    // A login sent now could reach the shop before the old logout and be ended by it.
    EXPECT_TRUE(sent(GetParam() ? "/account/login.html" : "login_user").isEmpty());
    logout.release();
    if (GetParam())
        typeLogin("new", "velora1");
    EXPECT_TRUE(eventually([] { return VLUIUtils::isLogin(); }));
    // Asks the shop once more, to prove that the new session has outlived the late logout.
    leaveAndReturn();
    EXPECT_TRUE(VLUIUtils::isLogin());
}
