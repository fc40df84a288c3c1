/*
 * Checks what the order screens do when a session has lapsed, the login is given up, another
 * customer signs in or the customer logs out. A login can end in two places: expireSessions makes
 * the shop refuse later requests, while clearing loginState changes what the app itself knows. The
 * tests then fill in or close the login and look at which screen is on top and whether orders can
 * still be read.
 */
#include "core/session/user_info.h"
#include "features/orders/orders_fixture.h"
#include "shell/login_presenter.h"
#include "shell/screens.h"

TEST_F(OrdersTest, eachLapsedSessionBringsTheLoginOrAWord)
{
    shop.expireSessions();
    open("myorder://");
    typeLogin("lin", "velora1");
    ASSERT_TRUE(comesToRead("订单编号  8021457736"));
    waitForReplies();
    skipTime(3);

    shop.on("list_order").error(96).times(2); // The fresh login is refused, too.
    tapAndAgree("确认收货", ReceiptQuestion);
    ASSERT_TRUE(comesToRead("•••••••")); // The login remembers the customer.
    // The seven dots stand for velora1, so a line break is enough to submit the login.
    typeInto("•••••••", "\n");
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("订单编号  8021457736"));
}

TEST_F(OrdersTest, anotherCustomerNeverSeesTheOrdersOfTheFormer)
{
    openMyOrders();
    shop.expireSessions();
    ASSERT_TRUE(eventually([] {
        // Repeated until the list sends a request, which the shop refuses and which so brings the
        // login.
        ui::Customer::drag({ 160, 500 }, { 160, 150 });
        return VLTabBarController::current()->presented();
    }));
    skipTime(1); // The login may have come in the middle of a drag.
    typeLogin("new", "velora1");
    EXPECT_TRUE(comesToRead("首页"));
    EXPECT_TRUE(texts().filter("订单编号").isEmpty());
}

TEST_F(OrdersTest, aLoginThatWasGivenUpLeavesTheListAndStaysAway)
{
    const auto *const tabs = VLTabBarController::current();
    const auto *const before = VLUIUtils::topScreen();
    for (const bool hasLapsed : { true, false }) {
        hasLapsed ? shop.expireSessions() : VLUserInfo::sharedUserInfo().loginState.clear();
        for (const auto &list :
            { screens().ordersAwaitingPayment, screens().ordersAwaitingReceipt, screens().myOrders }) {
            push(list());
            ASSERT_TRUE(eventually([&] { return tabs->presented(); }));
            skipAnimations();
            ui::Customer::pressKey(Qt::Key_Escape);
            // Two rounds of replies and time give a late reply the chance to bring the login back.
            // It must stay away, and the list must have left with it.
            for (int round = 0; round < 2; ++round) {
                waitForReplies();
                skipTime(1);
            }
            ASSERT_FALSE(tabs->presented());
            ASSERT_EQ(VLUIUtils::topScreen(), before);
        }
    }
}

TEST_F(OrdersTest, aReceiptUnderALapsedSessionBringsTheLogin)
{
    push(screens().ordersAwaitingReceipt());
    waitForReplies();
    shop.expireSessions();
    // The receipt goes on by itself after the login, with no second tap.
    tapAndAgree("确认收货", ReceiptQuestion);
    typeLogin("lin", "velora1");
    EXPECT_TRUE(comesToRead("确认收货成功"));
    EXPECT_EQ(lastValue("express_submit", "order_id"), Shipped);
}

TEST_F(OrdersTest, anOrderOnAnotherTabGoesWithTheLogout)
{
    open(QString("order://id=") + Unpaid);
    ASSERT_TRUE(comesToRead("订单编号  8021457736"));
    VLUIUtils::tabBarSelectIndex(Tab::Account);
    waitForReplies();
    scrollTo("退出登录");
    tap("退出登录");
    waitForReplies();
    ASSERT_FALSE(VLUIUtils::isLogin());
    // The detail must be gone from its own tab, though the logout took place on another.
    VLUIUtils::tabBarSelectIndex(Tab::Home);
    EXPECT_FALSE(reads("订单编号  8021457736"));
}
