/*
 * Follows orders after they are placed: listing, detail, cancelling, parcels and receipt. One test
 * compares request texts, two hand literal JSON to the parsers to check how sub-orders are grouped
 * and trade-ups split off, and the last takes one parcel through both services. There the order id
 * comes from the parcel list and is then used to track the parcel, confirm receipt and read the
 * order again.
 */
#include "services/trade/order_service.h"

#include "services/trade/express_service.h"
#include "services/wire_test.h"

TEST_F(WireTest, orderAndParcelRequests)
{
    VLOrderService orders;
    VLExpressService parcels;
    // Each field has a value of its own, so two swapped parameters would show in the text.
    const ReceiverOrder everything { "7", "a", "b", "c", "d", "e", "f", "g", "h", "i", "j" };
    // Fields not named here are null and are left out of the request, while the empty
    // invoice_content is sent as an empty parameter.
    const ReceiverOrder invoice { .order_id = "7", .invoice_title = "A&B", .invoice_content = "" };
    // The cancel reason contains "&order_id=8"; it goes out as %26order_id%3D8, so it stays part
    // of the text and cannot name a second order.
    expectSent({
        { [&] { orders.listOrderForIPhonePage(2, 10, {}); }, "list_order&page=2&pagesize=10" },
        { [&] { orders.listTypeOrder(OrdersAwaiting::Payment, {}); }, "get_type_orders&expand=1" },
        { [&] { orders.listTypeOrder(OrdersAwaiting::Receipt, {}); }, "get_type_orders&expand=2" },
        { [&] { orders.getTypeOrder("7", {}); }, "get_order&order_id=7" },
        { [&] { orders.Getorderstypecount({}); }, "get_orders_type_count" },
        { [&] { orders.checkOrderTask("7", {}); }, "order_task&order_id=7" },
        { [&] { orders.commitReceived("7", {}); }, "express_submit&order_id=7" },
        { [&] { orders.cancelOrder("7", {}); }, "cancel_order&order_id=7" },
        { [&] { orders.getCancelOrderReasons({}); }, "get_order_cancel_reason" },
        { [&] { orders.submitOrderCancelReasonForID("7", "贵&order_id=8", {}); },
            "submit_order_cancel_reason | POST order_id=7&content=%E8%B4%B5%26order_id%3D8" },
        { [&] { orders.ReceiverupdateOrder(everything, {}); },
            "update_invoice_receiver&order_id=7&receiver_name=a&old_receiver_name=b&receiver_tel=c&old_receiver_tel=d"
            "&receiver_mobile_tel=e&old_receiver_mobile_tel=f&invoice_title=g&old_invoice_title=h&invoice_content=i"
            "&old_invoice_content=j" },
        { [&] { orders.ReceiverupdateOrder(invoice, {}); },
            "update_invoice_receiver&order_id=7&invoice_title=A%26B&invoice_content=" },
        { [&] { parcels.getExpressList({}); }, "list_express" },
        { [&] { parcels.getExpress("7", {}); }, "get_express&order_id=7" },
        { [&] { parcels.GetOrderExpress("7", {}); }, "get_order_express&order_id=7" },
    });
}

TEST(OrderLists, groupSubOrdersUnderAHeader)
{
    // The first parent has no order_info and must vanish from the lists. The id of the second does
    // not fit into 32 bits, so it has to come through as text unharmed.
    const Value parents = Value::fromJson(R"([{"parent_id":1}, {"parent_id":8021308821,"total_payable":"20.25",
        "order_info":[
            {"order_id":11,"orderdate":"first","status":"已发货","price":"16777216.01",
                "order_items":[{"product_img":"a.jpg"},{"product_img":"b.jpg"}]},
            {"order_id":12,"orderdate":"second","status":"等待到款","price":20.25}]}])");

    const auto unpaid = assembleOrdersAwaitingPayment(Value::dictionary({ { "payment_orders", parents } }));
    ASSERT_EQ(unpaid.orderList.size(), 1);
    const Records<VLNormalOrderItem> rows = unpaid.orderList.first();
    // One header row comes first, then a row for each of the two sub-orders.
    ASSERT_EQ(rows.size(), 3);
    EXPECT_EQ(rows[0]->order_id, "8021308821");
    // The header takes its date from the first sub-order but its status from the second, which
    // still awaits payment.
    EXPECT_EQ(rows[0]->orderdate, "first");
    EXPECT_EQ(rows[0]->status, "等待到款");
    // The header's price is the sum 16777216.01 + 20.25, not total_payable, which goes into
    // payableDict. A 32-bit float could not hold the cents of such an amount.
    EXPECT_EQ(rows[0]->price, "16777236.26");
    EXPECT_EQ(rows[1]->parent_id, "8021308821");
    EXPECT_EQ(rows[1]->productCount, 2);
    EXPECT_EQ(rows[1]->product_img, "a.jpg");
    EXPECT_EQ(rows[2]->index, 2);
    // A sub-order without order_items counts as having no products instead of being dropped.
    EXPECT_EQ(rows[2]->productCount, 0);
    EXPECT_EQ(unpaid.payableDict.value("8021308821"), "20.25");

    const auto page = assembleOrderPage(Value::dictionary({ { "record_count", 9 }, { "order_list", parents } }));
    EXPECT_EQ(page.record_count, "9");
    // The same parents read as a normal page give a header with no price and no payable amounts.
    EXPECT_TRUE(page.orderList.value(0).value(0)->price.isNull());
    EXPECT_TRUE(page.payableDict.isEmpty());
}

TEST(OrderDetail, showsATradeUpAsALineOfItsOwn)
{
    const OrderDetailInfo order = assembleOrderDetail(Value::fromJson(R"({"products":[
        {"product_name":"锅","exchange_product_id":"0"},
        {"product_name":"壶","is_buyable":0,"exchange_product_id":19,"exchange_product_name":"伞",
            "exchange_product_sale_price":"9.90"},
        {"product_name":"煲","exchange_product_id":20,"exchange_product_name":"换购杯"}]})"));
    QStringList lines;
    for (const auto &product : order.products)
        lines.append(product->name + product->is_buyable);
    // An exchange id of 0 means no trade-up. Otherwise a line that cannot be bought follows its
    // product, with 【换购】 put before the name unless the name already says 换购. A product with no
    // is_buyable gets 1.
    EXPECT_EQ(lines.join(' '), "锅1 壶0 【换购】伞0 煲1 换购杯0");
    EXPECT_EQ(order.products.value(2)->bargin_price, "9.90");
}

TEST_F(ServiceTest, aParcelIsFollowedUntilItIsReceived)
{
    logIn("lin");
    VLOrderService orders;
    VLExpressService parcels;
    // Asks the service anew at each use, so the count and the id below come from two requests.
    const auto onTheirWay = [&] { return await<ExpressList>([&](auto done) { parcels.getExpressList(done); }); };
    EXPECT_EQ(onTheirWay().express_num, "3");
    const QString id = onTheirWay().orderList.value(0)->orderid;

    const auto parcel = await<VLExpressOrder>([&](auto done) { parcels.GetOrderExpress(id, done); });
    ASSERT_EQ(parcel.list.size(), 6);
    EXPECT_EQ(parcel.list.last()->warehouse, "徐汇区配送站");
    EXPECT_EQ(parcel.order_info["SendCompany"].text(), "闪风快递");

    // Receipt has to be confirmed before the order and the list are read, as both must already
    // show it.
    EXPECT_FALSE(await<VLModel>([&](auto done) { orders.commitReceived(id, done); }).hasError);
    const auto order = await<OrderDetailInfo>([&](auto done) { orders.getTypeOrder(id, done); });
    EXPECT_EQ(order.OrderStatus, "交易成功");
    EXPECT_EQ(order.payable, "428.00");
    EXPECT_EQ(order.route_info.value(3)["desc"].text(), "已签收");
    const auto waiting
        = await<VLNormalOrderInfos>([&](auto done) { orders.listTypeOrder(OrdersAwaiting::Receipt, done); });
    // Three parcels were on their way and one has been received, so two orders still wait.
    EXPECT_EQ(waiting.orderList.size(), 2);
}
