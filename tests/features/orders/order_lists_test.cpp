/*
 * Walks through the order lists: paging, top-ups beside the goods, empty and failed lists, payment
 * of several orders at once and the step into a parcel's detail. Replies are scripted before the
 * list that needs them is opened, and going back or trying again then loads the shop's own orders.
 * Results are read from the screen, or from the requests the shop has received where the screen
 * can't tell.
 */
#include "features/orders/orders_fixture.h"
#include "shell/screens.h"
#include "ui/tables/table_view.h"

TEST_F(OrdersTest, theListGoesOnToItsEndAndBeginsAnewAfterAReceipt)
{
    openMyOrders();
    ASSERT_TRUE(reads("订单编号  8021457736"));
    savePicture("orders");

    // Page two is kept back until the receipt has started the list anew. It then belongs to the
    // old list and must be dropped: added to the new ten orders, its two would make 12 sections at
    // once.
    auto secondPage = shop.on("list_order").where("page", "2").hold();
    // The predicate accepts a table view alone, which is what makes the static_cast valid. Ten
    // sections, one per order of the first page, tell this table from others.
    auto *const table = static_cast<ui::TableView *>(frontView([](ui::View &view) {
        const auto *table = dynamic_cast<ui::TableView *>(&view);
        return table && table->numberOfSections() == 10;
    }));
    ASSERT_TRUE(table);
    // Bringing up the last of the ten sections is what asks for page two.
    table->scrollRowToTop({ 9, 0 }, ui::Animated::No);
    ASSERT_TRUE(eventually([&] { return secondPage.hits() == 1; }));
    table->scrollRowToTop({ 1, 0 }, ui::Animated::No);
    tapAndAgree("确认收货", ReceiptQuestion);
    ASSERT_TRUE(comesToRead("确认收货成功"));
    EXPECT_EQ(lastValue("express_submit", "order_id"), Shipped);
    ASSERT_TRUE(comesToRead("订单编号  8021457736"));

    secondPage.release();
    waitForReplies();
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
    // One top-up for each case: 51 is under way, 52 is done and can be repeated, 53 awaits payment
    // and has the button for it.
    shop.on("recharge_order_list").body(R"({"errorCode": 0, "orders_count": 3, "order_list": [
        {"order_id": "51", "order_status_name": "充值中", "order_total": "29.90", "order_recharge_mobile": "13800000001"},
        {"order_id": "52", "order_status_name": "充值成功", "order_total": "49.90", "order_recharge_mobile": "13800000002"},
        {"order_id": "53", "order_status_name": "等待到款", "order_total": "99.00", "payable_amount": "90.00"}]})");
    QString toppedUp;
    screens().topUpAgain.make = [&](const QString &mobile) { return blankScreen(toppedUp = mobile); };
    openMyOrders();
    swipe(280, 60);
    savePicture("orders-topups");
    tap("再充一次");
    EXPECT_EQ(toppedUp, "13800000002");
    goBack();
    // The payment page itself isn't needed, as the test looks at the request, in which a top-up
    // has order_type 1.
    shop.on("paycenter").error(7, "系统繁忙");
    tap("立即支付", "53");
    waitForReplies();
    EXPECT_EQ(lastValue("paycenter", "order_type"), "1");
    goBack();
    tap("彩票订单");
    EXPECT_TRUE(comesToRead("查看彩票订单"));
    savePicture("orders-lottery");
}

TEST_F(OrdersTest, aListSaysWhyItHasNothingToShow)
{
    shop.on("list_order").error(7, "系统繁忙");
    openMyOrders();
    savePicture("orders-failed");
    // Code -601 is taken as a customer without orders and gets the empty page, where code 7 gets
    // the one for failures.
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

TEST_F(OrdersTest, tickedOrdersArePaidTogetherToTheCent)
{
    const auto group = [](const char *id, const char *amount, const char *status) {
        return QString(R"({"parent_id": "%1", "total_payable": "%2",
            "order_info": [{"order_id": "%1", "status": "%3", "order_status": -100}]})")
            .arg(id, amount, status);
    };
    // 999999.99 + 0.02 is 1000000.01, a sum that a 32-bit float can't hold to the cent. The
    // cancelled order 13 starts unticked, so two are selected.
    const QStringList groups { group("11", "999999.99", "等待到款"), group("12", "0.02", "等待到款"),
        group("13", "5.00", "取消") };
    shop.on("get_type_orders").body(R"({"errorCode": 0, "payment_orders": [)" + groups.join(',').toUtf8() + "]}");
    push(screens().ordersAwaitingPayment());
    ASSERT_TRUE(comesToRead("总计    ¥ 1000000.01"));
    EXPECT_TRUE(reads("已选择 2 个订单进行支付"));
    EXPECT_TRUE(reads("合并付款"));

    tapPicture("select_select", "订单编号  11");
    tapPicture("select_select", "订单编号  12");
    tap("立即付款"); // Nothing is ticked.
    EXPECT_TRUE(reads("总计    ¥ 0.00"));
    tapPicture("select_normal", "订单编号  13");
    tapPicture("select_normal", "订单编号  12");
    shop.on("paycenter").error(7, "系统繁忙");
    tap("合并付款");
    waitForReplies();
    // The body is percent-encoded and has to be decoded before the amounts are looked for. The
    // local name hides the fixture's sent() from here on.
    const QString sent = QByteArray::fromPercentEncoding(lastRequest("paycenter").body);
    EXPECT_TRUE(sent.contains("0.02") && sent.contains("5.00") && !sent.contains("999999")) << sent.toStdString();

    goBack();
    EXPECT_TRUE(comesToRead("订单编号  8021457736"));
    skipTime(3);
    savePicture("orders-payment");
}

TEST_F(OrdersTest, theDetailOfAParcelNamesItsOrderAndMarksItsNewsRead)
{
    // Marks the first parcel of the second order as unread; opening it must report that once.
    shop.on("list_order").set("/order_list/1/order_info/0/is_unread", "1");
    openMyOrders();
    tap("包裹1（7921309）");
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
