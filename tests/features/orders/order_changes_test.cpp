/*
 * Cancels, pays, receives and edits orders through the screens while the test shop refuses, stays
 * silent or has moved an order on behind the app's back. The main rule is that an action the app
 * knows to be over is not offered again, even when the reload after it fails. A typical test opens
 * a list and perhaps a detail on top, scripts the shop's replies, acts, and then goes back through
 * the screens to see that they have caught up. The script must come before the tap that sends the
 * request.
 */
#include "features/orders/orders_fixture.h"
#include "sampleshop/state/world.h"
#include "shell/screens.h"

TEST_F(ShortOrdersTest, aCancelledOrderAsksForItsReasonOnce)
{
    push(screens().ordersAwaitingPayment());
    shop.on("cancel_order").error(7, "订单已出库");
    tapAndAgree("取消订单", CancelQuestion);
    ASSERT_TRUE(comesToRead("订单已出库"));
    waitForReplies(); // The list stays, and is covered until the next one has come.
    skipTime(3);
    tapAndAgree("取消订单", CancelQuestion);
    ASSERT_TRUE(comesToRead("不想买了"));
    tap("提交");
    EXPECT_TRUE(comesToRead("请赐予一个理由吧"));
    skipTime(2);
    tap("不想买了");
    savePicture("cancel");

    tap("其他");
    // 201 characters are typed and 200 stay: the 199 a's and the b, as the reason stored in the
    // shop shows below.
    type(QString(199, 'a') + "bc");
    savePicture("cancel-other");
    // The first submission, sent by the line break, fails. Of the two quick taps after it only one
    // is sent, which makes two requests in all.
    shop.on("submit_order_cancel_reason").error(7);
    type("\n");
    ASSERT_TRUE(comesToRead("提交失败"));
    tap("提交");
    tap("提交");
    waitForReplies();
    EXPECT_EQ(sent("submit_order_cancel_reason").size(), 2);
    EXPECT_EQ(shop.orders("lin").last().packages[0].cancelReason, QString(199, 'a') + "b");

    skipTime(3);
    EXPECT_TRUE(comesToRead("您暂无待付款订单"));
    EXPECT_FALSE(reads("立即付款"));
    EXPECT_FALSE(reads("订单编号  8021457736"));
    savePicture("orders-payment-empty");
}

TEST_F(OrdersTest, anOrderIsCancelledFromItsDetailAndBoughtAgain)
{
    // Filled by the lambda below, which holds a reference to it. The blank screen takes the place
    // of the editor, so the test sees just what the detail hands over.
    OrderReceiver edited;
    screens().receiverChange.make = [&](const OrderReceiver &receiver, const Action<> &) {
        edited = receiver;
        return blankScreen("收货人");
    };
    open(QString("order://id=") + Unpaid);
    ASSERT_TRUE(comesToRead("订单编号  8021457736"));
    EXPECT_FALSE(reads("包裹编号  8021457736"));
    savePicture("order-unpaid");
    scrollTo("发票信息");
    savePicture("order-unpaid-end");
    tap("收货人信息");
    EXPECT_EQ(edited.order_id, Unpaid);
    EXPECT_EQ(edited.area, "上海,上海市,徐汇区");
    goBack();

    // Pulls the content down by 400 points, back from the invoice at the end towards the cancel
    // button.
    ui::Customer::drag({ 160, 120 }, { 160, 520 });
    skipTime(3); // A tap would only stop the glide.
    tapAndAgree("取消订单", CancelQuestion);
    ASSERT_TRUE(comesToRead("订单已取消，礼券冲抵金额稍后返还账户"));
    tap("确定");
    EXPECT_TRUE(comesToRead("您的订单已取消！"));
    goBack();

    waitForReplies();
    savePicture("order-cancelled");
    tap("重新购买");
    ASSERT_TRUE(eventually([] { return VLUIUtils::selectedTab() == &VLTabBarController::current()->tab(Tab::Cart); }));
    ASSERT_EQ(shop.cart("lin").size(), 1);
    EXPECT_EQ(VLTabBarController::current()->getCartBadge(), "1");
}

TEST_F(OrdersTest, anOrderThatWasJustPaidIsNotOfferedAgain)
{
    // Lies under the other screens with the unpaid order loaded, so the last step back shows
    // whether the payment reached this list too.
    push(screens().ordersAwaitingPayment());
    ASSERT_TRUE(comesToRead("立即付款"));
    openMyOrders();
    tap("共计: ¥ 549.00");
    ASSERT_TRUE(comesToRead("订单详情"));
    tap("立即支付");
    for (const QString step : { "支付宝", "立即支付", "确认付款" })
        tapInPage(step);
    ASSERT_TRUE(comesToRead("支付成功"));

    goBack();
    // Checked at once and again after the reload, because the old button must not show up in
    // between.
    EXPECT_FALSE(reads("立即支付"));
    EXPECT_TRUE(comesToRead("订单编号  8021457736"));
    EXPECT_FALSE(reads("立即支付"));

    // Nor when the shop can't be asked.
    shop.on("list_order").error(7);
    goBack();
    waitForReplies();
    EXPECT_FALSE(reads("立即支付"));
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("订单编号  8021457736"));
    EXPECT_FALSE(reads("立即支付"));

    shop.on("get_type_orders").error(7);
    goBack();
    EXPECT_TRUE(comesToRead("加载失败，请点击屏幕重试"));
    EXPECT_FALSE(reads("立即付款"));
}

TEST_F(OrdersTest, aParcelConfirmedInItsDetailLeavesTheListHoweverLateTheReplyComes)
{
    // The reply to the receipt comes either while the detail is still there or after it has been
    // left, and the list has to drop the parcel both ways.
    for (const bool goesBackFirst : { false, true }) {
        push(screens().ordersAwaitingReceipt());
        tap("包裹1（7921309）");
        ASSERT_TRUE(comesToRead("包裹编号  7921309"));
        shop.on("express_submit").body(R"({"errorCode": 0})");
        shop.on("get_type_orders").error(7); // Even if the list can't be had.
        tap("确认收货");
        if (!goesBackFirst)
            waitForReplies();
        VLUIUtils::topScreen()->leave(ui::Animated::No);
        EXPECT_TRUE(comesToRead("加载失败，请点击屏幕重试"));
        EXPECT_FALSE(reads("确认收货"));
        goBack();
        skipTime(3);
    }
}

TEST_F(OrdersTest, aCancelledOrderIsNotOfferedForPaymentWhenItsReloadFails)
{
    openMyOrders();
    open(QString("order://id=") + Unpaid);
    waitForReplies();
    ASSERT_TRUE(reads("立即支付"));
    // One failing reload for each of the two screens: the detail asks with get_order, the list
    // with list_order. Neither may fall back on the unpaid order it showed before.
    shop.on("get_order").error(7);
    shop.on("list_order").error(7);
    tapAndAgree("取消订单", CancelQuestion);
    ASSERT_TRUE(comesToRead("订单已取消，礼券冲抵金额稍后返还账户"));
    tap("确定");
    for (const QString title : { "订单详情", "我的订单" }) {
        goBack();
        EXPECT_TRUE(comesToRead(title));
        EXPECT_TRUE(comesToRead("刷新一下"));
        EXPECT_FALSE(reads("立即支付"));
    }
}

TEST_F(OrdersTest, anOrderWhoseCancellationWentUnansweredIsLoadedAgain)
{
    openMyOrders();
    ASSERT_TRUE(reads("立即支付"));
    // Without a reply the app can't know whether the order was cancelled, so it loads the list
    // again instead of sending the request a second time.
    shop.on("cancel_order").hangUp();
    tapAndAgree("取消订单", CancelQuestion);
    waitForReplies();
    EXPECT_TRUE(reads("订单编号  8021457736"));
    EXPECT_FALSE(reads("立即支付"));
    EXPECT_EQ(sent("cancel_order").size(), 1);
}

TEST_F(OrdersTest, anOrderThatWasShippedMeanwhileIsShownAsThatAfterTheRefusal)
{
    // Waiting first makes sure that the screen shows the unpaid order. Three steps in the shop
    // then take it to shipped while the app still offers the old buttons.
    const auto shipAndTry = [&](const std::function<void()> &change, const char *refusal) {
        waitForReplies();
        for (int step = 0; step < 3; ++step)
            shop.advance(QString(Unpaid).toLongLong());
        change();
        EXPECT_TRUE(comesToRead(refusal));
    };
    openMyOrders();
    open(QString("order://id=") + Unpaid);
    shipAndTry([this] { tapAndAgree("取消订单", CancelQuestion); }, "订单已发货，无法取消");
    waitForReplies();
    EXPECT_TRUE(reads("已发货"));
    EXPECT_FALSE(reads("取消订单"));
    goBack();
    waitForReplies();
    EXPECT_FALSE(reads("取消订单"));
}

TEST_F(OrdersTest, whatShowsOutlastsARefusalUntilTheNextListHasCome)
{
    const std::pair<std::function<void()>, const char *> cases[] = {
        { [this] { openMyOrders(); }, "list_order" },
        { [] { push(screens().ordersAwaitingPayment()); }, "get_type_orders" },
        { [] { open(QString("order://id=") + Unpaid); }, "get_order" },
    };
    for (const auto &[openOrders, reload] : cases) {
        openOrders();
        waitForReplies();
        shop.on("cancel_order").error(7, "系统繁忙");
        // The refusal must lead to one reload, and since that fails too, the button shown before
        // stays in place.
        auto failure = shop.on(reload).error(7, "加载失败，请稍后重试");
        tapAndAgree("取消订单", CancelQuestion);
        EXPECT_TRUE(comesToRead("加载失败，请稍后重试"));
        EXPECT_EQ(failure.hits(), 1);
        EXPECT_TRUE(reads("取消订单")) << reload;
        skipTime(3);
    }
}

TEST_F(OrdersTest, anImpatientFingerHitsNoButtonThatHasTakenAnothersPlace)
{
    open(QString("order://id=") + Unpaid);
    ASSERT_TRUE(comesToRead("取消订单"));
    for (int step = 0; step < 3; ++step)
        shop.advance(QString(Unpaid).toLongLong());
    tapAndAgree("取消订单", CancelQuestion);
    ASSERT_TRUE(comesToRead("确认收货"));
    // The refusal has just put this button where the cancel button was, so a tap at once must do
    // nothing. The ordinary tap further down goes through.
    ui::Customer::tapUnread("确认收货");
    waitForReplies();
    EXPECT_TRUE(sent("express_submit").isEmpty());

    tap("确认收货");
    ASSERT_TRUE(comesToRead("重新购买"));
    ui::Customer::tapUnread("重新购买");
    waitForReplies();
    EXPECT_TRUE(shop.cart("lin").isEmpty());
}

TEST_F(OrdersTest, aReceiverThatCanNoLongerBeChangedIsNotOfferedAgain)
{
    open(QString("order://id=") + Unpaid);
    scrollTo("收货人信息");
    // One step takes the order from unpaid to 正在配货 while the detail still offers the editor, so
    // the refusal comes only on saving.
    shop.advance(QString(Unpaid).toLongLong());
    tap("收货人信息");
    tap("保存");
    ASSERT_TRUE(comesToReadPart("订单已开始配货，无法修改"));
    goBack();
    EXPECT_TRUE(comesToRead("正在配货"));
}

TEST_F(OrdersTest, aReplyWithoutTheOrderIsAFailureAndNoOrderToCancel)
{
    // Success without an order in it counts as a failed load and gets the page that offers another
    // try.
    shop.on("get_order").body(R"({"errorCode":0})");
    open(QString("order://id=") + Unpaid);
    waitForReplies();
    EXPECT_FALSE(reads("取消订单"));
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("订单编号  8021457736"));
}
