/*
 * Drives the order list, the order detail, payment and parcel screens by taps, swipes and typing,
 * against a sample shop whose replies a test can hold back, replace or refuse. The fixture logs
 * `lin` in and offers the moves that several tests share. A scripted reply is set before the
 * action that asks for it and serves one request unless told otherwise, so a retry meets the
 * shop's ordinary answer. Replies come later than the taps, so tests wait for a text or for the
 * replies before they look, and skip time where a toast or a glide is in the way.
 */
#include "core/session/user_info.h"
#include "sampleshop/state/world.h"
#include "shell/screens.h"
#include "support/shop_test.h"
#include "ui/tables/table_view.h"

#include <QRegularExpression>

using namespace sampleshop;

namespace {

constexpr auto Unpaid = "8021457736";
// This numbers a parcel, not an order: it lies in order 8021308821, yet express_submit sends it as
// `order_id`.
constexpr auto Shipped = "7921309";
constexpr auto ReceiptQuestion = "您确定已经收到相关商品了吗？确认收货后将获得5个积分奖励。";
constexpr auto CancelQuestion = "订单取消后不能恢复，您确定要取消此订单吗？";

// The base is a parameter so that the same login and helpers serve ShopTest and ShortShopTest.
// Since it depends on the template argument, inherited members have to be reached through
// `this->`.
template <class Base>
class Orders : public Base {
protected:
    void SetUp() override
    {
        Base::SetUp();
        this->logIn("lin");
    }

    void openMyOrders()
    {
        this->open("myorder://");
        this->waitForReplies();
        this->skipTime(3); // The toast.
    }

    // The alert's button reads like the one that brought it up.
    void tapAndAgree(const QString &button, const QString &question)
    {
        this->tap(button);
        // Waiting for the question keeps the second tap from hitting the first button again. A
        // failed assertion returns from this helper alone; the calling test goes on.
        ASSERT_TRUE(this->comesToRead(question));
        this->tap(button);
    }

    // From a larger x to a smaller one, as in 280 to 60, brings the next page; the reverse brings
    // the former one back.
    void swipe(double fromX, double toX)
    {
        ui::Customer::drag({ fromX, 250 }, { toX, 250 });
        this->skipTime(1.5); // Until the page has settled.
    }

    QString lastValue(const QString &action, const QString &name) { return this->lastRequest(action).value(name); }
};

using OrdersTest = Orders<ShopTest>;
using ShortOrdersTest = Orders<ShortShopTest>;

}

// A reply for page 2 that was asked for before a receipt must not be added to the list that was
// loaded after it.
TEST_F(OrdersTest, theListGoesOnToItsEndAndBeginsAnewAfterAReceipt)
{
    openMyOrders();
    ASSERT_TRUE(reads("订单编号  8021457736"));
    savePicture("orders");

    auto secondPage = shop.on("list_order").where("page", "2").hold();
    // The count of sections picks the order list out of the tables in view. The predicate has
    // proved the type, so a static_cast is enough, and a null result stays null for the assertion
    // below.
    auto *const table = static_cast<ui::TableView *>(frontView([](ui::View &view) {
        const auto *table = dynamic_cast<ui::TableView *>(&view);
        return table && table->numberOfSections() == 10;
    }));
    ASSERT_TRUE(table);
    // Section 9 is the last of the ten, and showing it asks for page 2. Section 1 then brings the
    // parcel with the receipt button back into view.
    table->scrollRowToTop({ 9, 0 }, ui::Animated::No);
    ASSERT_TRUE(eventually([&] { return secondPage.hits() == 1; }));
    table->scrollRowToTop({ 1, 0 }, ui::Animated::No);
    tapAndAgree("确认收货", ReceiptQuestion);
    ASSERT_TRUE(comesToRead("确认收货成功"));
    EXPECT_EQ(lastValue("express_submit", "order_id"), Shipped);
    // The list has to be loaded anew before the held page is let go, or the late reply would not
    // be late.
    ASSERT_TRUE(comesToRead("订单编号  8021457736"));

    secondPage.release();
    waitForReplies();
    // Still the ten of the new first page. Scrolling on then asks for page 2 again, which adds two
    // and makes 12.
    EXPECT_EQ(table->numberOfSections(), 10);
    skipTime(3);
    scrollTo("Velora阅读");
    savePicture("orders-ebook");
    scrollTo("订单编号  8019655789");
    EXPECT_EQ(table->numberOfSections(), 12);
    EXPECT_FALSE(table->footerView());
}

TEST_F(OrdersTest, topUpsAndTheLotteryLieBesideTheGoods)
{
    // Of the three states, the one that has succeeded offers another top-up, so the number
    // expected below is that of order 52.
    shop.on("recharge_order_list").body(R"({"errorCode": 0, "orders_count": 3, "order_list": [
        {"order_id": "51", "order_status_name": "充值中", "order_total": "29.90", "order_recharge_mobile": "13800000001"},
        {"order_id": "52", "order_status_name": "充值成功", "order_total": "49.90", "order_recharge_mobile": "13800000002"},
        {"order_id": "53", "order_status_name": "等待到款", "order_total": "99.00", "payable_amount": "90.00"}]})");
    QString toppedUp;
    // The assignment both records the number and passes it on to the blank screen, so the real
    // top-up screen isn't needed.
    screens().topUpAgain.make = [&](const QString &mobile) { return blankScreen(toppedUp = mobile); };
    openMyOrders();
    swipe(280, 60);
    savePicture("orders-topups");
    tap("再充一次");
    EXPECT_EQ(toppedUp, "13800000002");
    goBack();
    tap("彩票订单");
    EXPECT_TRUE(comesToRead("查看彩票订单"));
    savePicture("orders-lottery");
}

TEST_F(OrdersTest, aListSaysWhyItHasNothingToShow)
{
    // Error 7 leaves a text that can be tapped for another try, while -601 is shown as a list
    // without orders.
    shop.on("list_order").error(7, "系统繁忙");
    openMyOrders();
    savePicture("orders-failed");
    shop.on("list_order").error(-601);
    tap("客户好多哦,忙不过来了...");
    EXPECT_TRUE(comesToRead("您还没有订单记录"));
    savePicture("orders-empty");
    goBack();

    shop.on("get_type_orders").error(7, "系统繁忙");
    push(screens().ordersAwaitingReceipt());
    ASSERT_TRUE(comesToRead("系统繁忙"));
    skipTime(2);
    tap("加载失败，请点击屏幕重试");
    EXPECT_TRUE(comesToRead("订单编号  8021308821"));
    savePicture("orders-receipt");
    goBack();

    shop.expireSessions();
    open("myorder://");
    typeLogin("lin", "velora1"); // Once, though both lists were refused.
    EXPECT_TRUE(comesToRead("订单编号  8021457736"));
}

// The sum is 999999.99 + 0.02 = 1000000.01. A 32-bit float moves in steps of 0.0625 at that size
// and would lose the cent.
TEST_F(OrdersTest, tickedOrdersArePaidTogetherToTheCent)
{
    const auto group = [](const char *id, const char *amount, const char *status) {
        return QString(R"({"parent_id": "%1", "total_payable": "%2",
            "order_info": [{"order_id": "%1", "status": "%3", "order_status": -100}]})")
            .arg(id, amount, status);
    };
    // The first two await payment and start out ticked; the cancelled one does not, hence 2 orders
    // in the count below.
    const QStringList groups { group("11", "999999.99", "等待到款"), group("12", "0.02", "等待到款"),
        group("13", "5.00", "取消") };
    shop.on("get_type_orders").body(R"({"errorCode": 0, "payment_orders": [)" + groups.join(',').toUtf8() + "]}");
    push(screens().ordersAwaitingPayment());
    ASSERT_TRUE(comesToRead("总计    ¥ 1000000.01"));
    EXPECT_TRUE(reads("已选择 2 个订单进行支付"));
    EXPECT_TRUE(reads("合并付款"));

    // Toggles an order by a tap at x = 24, level with its number. The number must be on the
    // screen, as the view found is dereferenced unchecked.
    const auto tick = [](const QString &id) {
        tapAt({ 24, ui::Customer::middleOf(*ui::Customer::viewReading("订单编号  " + id)).y() });
    };
    // Both were ticked from the start, so these taps untick them. Order 12 is ticked again below,
    // which leaves 5.00 and 0.02 to be paid and 999999.99 out of the request.
    tick("11");
    tick("12");
    tap("立即付款"); // Nothing is ticked.
    EXPECT_TRUE(reads("总计    ¥ 0.00"));
    tick("13");
    tick("12");
    shop.on("paycenter").error(7, "系统繁忙");
    tap("合并付款");
    waitForReplies();
    // The body is percent-encoded, so it is decoded before its amounts are looked for.
    const QString sent = QByteArray::fromPercentEncoding(lastRequest("paycenter").body);
    EXPECT_TRUE(sent.contains("0.02") && sent.contains("5.00") && !sent.contains("999999")) << sent.toStdString();

    // The scripted list has been used up, so coming back loads the shop's own unpaid order.
    goBack();
    EXPECT_TRUE(comesToRead("订单编号  8021457736"));
    skipTime(3);
    savePicture("orders-payment");
}

TEST_F(ShortOrdersTest, aCancelledOrderAsksForItsReasonOnce)
{
    push(screens().ordersAwaitingPayment());
    // A refused cancellation shows the shop's words and asks for no reason; the second attempt
    // goes through and does.
    shop.on("cancel_order").error(7, "订单已出库");
    tapAndAgree("取消订单", CancelQuestion);
    ASSERT_TRUE(comesToRead("订单已出库"));
    skipTime(3);
    tapAndAgree("取消订单", CancelQuestion);
    ASSERT_TRUE(comesToRead("不想买了"));
    tap("提交");
    EXPECT_TRUE(comesToRead("请赐予一个理由吧"));
    skipTime(2);
    tap("不想买了");
    savePicture("cancel");

    tap("其他");
    // These are 201 characters. The field keeps 200, so the b stays and the c is dropped, as the
    // reason stored in the shop shows below.
    type(QString(199, 'a') + "bc");
    savePicture("cancel-other");
    shop.on("submit_order_cancel_reason").error(7);
    // Return submits like the button does.
    type("\n");
    ASSERT_TRUE(comesToRead("提交失败"));
    // The refused attempt and the first of these taps make two requests; the second tap must not
    // add a third.
    tap("提交");
    tap("提交");
    waitForReplies();
    EXPECT_EQ(shop.requests("submit_order_cancel_reason").size(), 2);
    EXPECT_EQ(shop.orders("lin").last().packages[0].cancelReason, QString(199, 'a') + "b");

    skipTime(3);
    EXPECT_TRUE(comesToRead("您暂无待付款订单"));
    EXPECT_FALSE(reads("立即付款"));
    EXPECT_FALSE(reads("订单编号  8021457736"));
    savePicture("orders-payment-empty");
}

TEST_F(OrdersTest, anOrderIsCancelledFromItsDetailAndBoughtAgain)
{
    OrderReceiver edited;
    // The receiver handed to the next screen is kept for checking, and its callback is left
    // uncalled, so the order stays as it was.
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

    // The page was scrolled to its end, so it is dragged down again to reach the cancel button.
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
    // Buying again leads to the cart, and the tabs are compared by address, so it has to be that
    // very tab.
    ASSERT_TRUE(eventually([] { return VLUIUtils::selectedTab() == &VLTabBarController::current()->tab(Tab::Cart); }));
    ASSERT_EQ(shop.cart("lin").size(), 1);
    EXPECT_EQ(VLTabBarController::current()->getCartBadge(), "1");
}

TEST_F(OrdersTest, aReplyWithoutTheOrderIsAFailureAndNoOrderToCancel)
{
    // The code reports success, so the screen has to notice by itself that there is no order in
    // the reply.
    shop.on("get_order").body(R"({"errorCode":0})");
    open(QString("order://id=") + Unpaid);
    waitForReplies();
    EXPECT_FALSE(reads("取消订单"));
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("订单编号  8021457736"));
}

TEST_F(OrdersTest, anOrderThatWasJustPaidIsNotOfferedAgain)
{
    // Three screens are stacked here: the orders awaiting payment, the whole list and the detail.
    // Going back later uncovers them one by one, and none may still offer the paid order.
    push(screens().ordersAwaitingPayment());
    ASSERT_TRUE(comesToRead("立即付款"));
    openMyOrders();
    tapAt({ 160, 220 });
    ASSERT_TRUE(comesToRead("订单详情"));
    tap("立即支付");
    for (const QString step : { "支付宝", "立即支付", "确认付款" })
        tapInPage(step);
    ASSERT_TRUE(comesToRead("支付成功"));

    goBack();
    // Looked at before and after the reload, because the old content must not offer payment while
    // the new one is on its way.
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

TEST_F(OrdersTest, aPaidOrderTravelsByItselfUntilItIsReceived)
{
    constexpr Time Pace = 60;
    Time paid = 0;
    shop.withWorld([&](World &world) {
        world.pace = Pace;
        paid = world.now();
        for (Customer &customer : world.customers) {
            // Customers without this order owe nothing and yield an empty value, so payment is
            // made just for its owner.
            if (const auto owed = amountOwed(customer, QString(Unpaid).toLongLong()))
                payOrder(world, customer, QString(Unpaid).toLongLong(), *owed);
        }
    });
    // 2.5 times 60 puts the clock 150 past the payment, when the order reads as shipped but can
    // still be received.
    shop.setClock(paid + 2.5 * Pace);
    openMyOrders();
    EXPECT_FALSE(reads("立即支付"));
    tapAt({ 160, 220 });
    ASSERT_TRUE(comesToRead("订单详情"));
    tap("查看物流");
    ASSERT_TRUE(comesToRead("配送公司：闪风快递"));
    EXPECT_TRUE(reads("订单号：8021457736"));
    EXPECT_TRUE(reads("已发货"));
    // Coming from an order, the page knows its parcel and needs no list of parcels.
    EXPECT_TRUE(shop.requests("list_express").isEmpty());
    goBack();
    tap("确认收货");
    EXPECT_TRUE(comesToRead("交易成功"));
}

TEST_F(OrdersTest, eachParcelLoadsWhenItsPageComesAndReplacesWhatItShowed)
{
    open("express://");
    ASSERT_TRUE(comesToRead("配送公司：闪风快递"));
    waitForReplies();
    savePicture("parcel");
    EXPECT_EQ(shop.requests("get_order_express").size(), 1);
    const QStringList first = texts();
    // Texts that begin with four digits and a hyphen are the times of the news. Written year
    // first, they sort as text, and the newest comes first.
    const QStringList times = first.filter(QRegularExpression(R"(^\d{4}-)"));
    EXPECT_GT(times.size(), 2);
    EXPECT_TRUE(std::ranges::is_sorted(times, std::greater()));

    shop.on("get_order_express").error(92, "尚未出库");
    swipe(280, 60);
    EXPECT_TRUE(comesToRead("暂无物流信息"));
    skipTime(2);
    savePicture("parcel-none");

    shop.on("get_order_express").status(503);
    // Coming back asks for the first parcel again, and this time the shop is out of reach.
    swipe(60, 280);
    ASSERT_TRUE(comesToReadPart("请点击屏幕刷新"));
    savePicture("parcel-failed");
    tapAt({ 160, 300 });
    waitForReplies();
    swipe(280, 60);
    waitForReplies();
    EXPECT_FALSE(reads("暂无物流信息"));
    swipe(60, 280);
    waitForReplies();
    // The same times once more: loading again replaces the news rather than adding to it.
    EXPECT_EQ(texts().filter(QRegularExpression(R"(^\d{4}-)")), times);
    goBack();

    shop.on("list_express").set("/express_num", "0");
    open("express://");
    EXPECT_TRUE(comesToRead("暂时未查到物流信息"));
    savePicture("parcels-empty");
}

TEST_F(OrdersTest, theDetailOfAParcelNamesItsOrderAndMarksItsNewsRead)
{
    // The path counts from zero, so this marks the first parcel of the second order as unread.
    // Opening it must report that once.
    shop.on("list_order").set("/order_list/1/order_info/0/is_unread", "1");
    openMyOrders();
    tapAt(ui::Customer::middleOf(*ui::Customer::viewReading("包裹1（7921309）")));
    ASSERT_TRUE(comesToRead("包裹编号  7921309"));
    EXPECT_TRUE(reads("订单编号  8021308821"));
    savePicture("order");
    EXPECT_TRUE(eventually([&] { return shop.requests("read_message").size() == 1; }));

    shop.on("get_order").error(7);
    open("order://id=8021296054");
    tap("客户好多哦,忙不过来了...");
    waitForReplies();
    scrollTo("购买本商品赠送以下商品");
    scrollTo("付款方式");
    savePicture("order-gift");
}

TEST_F(OrdersTest, eachLapsedSessionBringsTheLoginOrAWord)
{
    shop.expireSessions();
    open("myorder://");
    typeLogin("lin", "velora1");
    ASSERT_TRUE(comesToRead("订单编号  8021457736"));
    waitForReplies();
    skipTime(3);

    shop.on("list_order").error(96).times(2); // The fresh login is refused, too.
    // Confirming reloads the list, which is refused. The login comes up, and when the list is
    // refused again after it, the page offers a retry instead of a second login.
    tapAndAgree("确认收货", ReceiptQuestion);
    ASSERT_TRUE(comesToRead("•••••••")); // The login remembers the customer.
    tapAt(ui::Customer::middleOf(*ui::Customer::viewReading("•••••••")));
    type("\n");
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("订单编号  8021457736"));
}

TEST_F(OrdersTest, anotherCustomerNeverSeesTheOrdersOfTheFormer)
{
    openMyOrders();
    shop.expireSessions();
    // The list asks the shop again when it is dragged far enough, which may take several drags;
    // the refusal then presents the login.
    ASSERT_TRUE(eventually([] {
        ui::Customer::drag({ 160, 500 }, { 160, 150 });
        return VLTabBarController::current()->presented();
    }));
    typeLogin("new", "velora1");
    EXPECT_TRUE(comesToRead("您还没有订单记录"));
    EXPECT_TRUE(texts().filter("订单编号").isEmpty());
}

TEST_F(OrdersTest, aLoginThatWasGivenUpLeavesTheListAndStaysAway)
{
    const auto *const tabs = VLTabBarController::current();
    const auto *const before = VLUIUtils::topScreen();
    // First the shop refuses a session the app still believes in, then the app itself knows of no
    // login. Both must end on the screen that was there before.
    for (const bool hasLapsed : { true, false }) {
        hasLapsed ? shop.expireSessions() : VLUserInfo::sharedUserInfo().loginState.clear();
        for (const auto &list :
            { screens().ordersAwaitingPayment, screens().ordersAwaitingReceipt, screens().myOrders }) {
            push(list());
            ASSERT_TRUE(eventually([&] { return tabs->presented(); }));
            skipAnimations();
            ui::Customer::pressKey(Qt::Key_Escape);
            // Replies that are still under way get two chances to bring the login back.
            for (int round = 0; round < 2; ++round) {
                waitForReplies();
                skipTime(1);
            }
            ASSERT_FALSE(tabs->presented());
            ASSERT_EQ(VLUIUtils::topScreen(), before);
        }
    }
}

TEST_F(OrdersTest, aParcelConfirmedInItsDetailLeavesTheListHoweverLateTheReplyComes)
{
    // The reply to the receipt comes while the detail is open in the first round, and after it was
    // left in the second.
    for (const bool goesBackFirst : { false, true }) {
        push(screens().ordersAwaitingReceipt());
        tap("包裹1（7921309）");
        ASSERT_TRUE(comesToRead("包裹编号  7921309"));
        // The canned success leaves the parcel as it was in the shop, so the second round finds it
        // again.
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
    // With both reloads refused, the detail and the list have to drop the old order by themselves.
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

TEST_F(OrdersTest, aShopThatIsOutOfReachIsNotTakenForOneWithoutParcels)
{
    // An unreachable shop has to offer a retry; the text for a customer without parcels would be
    // wrong here.
    shop.on("list_express").status(503);
    open("express://");
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("配送公司：闪风快递"));
}
