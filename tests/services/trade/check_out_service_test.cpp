/*
 * Covers checkout from the text of its requests to a placed order. The request tests compare each
 * call with a table row. The settlement test runs the steps in the order a customer takes them:
 * the first flow yields a sequence id for each part, delivery and invoice are set under that id,
 * and placing the order comes last. The remaining tests feed in replies that parse as JSON but
 * confirm nothing or have unusual shapes.
 */
#include "services/trade/check_out_service.h"

#include "base/user_defaults.h"
#include "sampleshop/state/account/customer.h"
#include "services/wire_test.h"

TEST_F(WireTest, settlementRequests)
{
    VLCheckOutService s;
    const DeliveryChoice toDoor { "2", "1", {}, "9" }, pickUp { {}, "11", "8", "9" };
    // Absent values are not treated alike, and the rows fix which call does what. getOrderFlowV2
    // sends an empty password as "payment_psd=", while submitOrderFlow2 leaves it out;
    // leaveMessage2 sends "ship_msg=" even for a null message. Some calls name a shop and others a
    // sequence id, so the two must not be swapped. Typed text is encoded: "A&B" goes out as A%26B
    // and "1+1" as 1%2B1.
    expectSent({
        { [&] { s.getOrderFlow("5", {}); }, "get_order_flow&shop_id=5" },
        { [&] { s.getOrderFlowV2("0", "", {}); }, "get_order_flow&shop_id=0&payment_psd=" },
        { [&] { s.submitOrderFlow({}, "a&b", {}); }, "submit_order_flow&payment_psd=a%26b" },
        { [&] { s.submitOrderFlow2("5", "", {}); }, "submit_order_flow&shop_id=5" },
        { [&] { s.listShopFare("5", "8", "9", {}); }, "list_shop_fare&shop_id=5&city_id=8&template_id=9" },
        { [&] { s.saveAddress("4", "3", "1", {}); },
            "save_address&address_id=4&order_sequence_id=3&order_items_type=1" },
        { [&] { s.getShipmentOptionsForShopID("3", "5", {}); }, "get_shipment_options&shop_id=5&order_sequence_id=3" },
        { [&] { s.listShipDateType({}); }, "list_ship_date_type_new" },
        { [&] { s.submitShipDateType("2", "5", {}); }, "submit_ship_date_type&ship_date_type=2&shop_id=5" },
        { [&] { s.submitShipDateType(toDoor, "3", {}); },
            "submit_ship_date_type&ship_date_type=2&order_sequence_id=3&ship_type=1" },
        { [&] { s.submitShipDateType2(pickUp, "5", {}); },
            "submit_ship_date_type&shop_id=5&ship_type=11&town_id=8&pick_up_id=9" },
        { [&] { s.submit_package_type("3", "1", "multi", {}); },
            "submit_package_type&order_sequence_id=3&ship_type=1&package_type=multi" },
        { [&] { s.getpayTypeList("3", {}); }, "list_payment_type&order_sequence_id=3" },
        { [&] { s.getpayTypeList2("5", {}); }, "list_payment_type&shop_id=5" },
        { [&] { s.savePayment("2", "5", {}); }, "save_payment&pay_type=2&shop_id=5" },
        { [&] { s.savePaymentType("2", "54", "3", {}); }, "save_payment&pay_type=2&pay_id=54&order_sequence_id=3" },
        { [&] { s.savePaymentType2("2", "54", "5", {}); }, "save_payment&pay_type=2&pay_id=54&shop_id=5" },
        { [&] { s.listInvoiceType("3", {}); }, "list_invoice_type&order_sequence_id=3" },
        { [&] { s.listInvoiceByShop("3", {}); }, "list_invoice&order_sequence_id=3" },
        { [&] { s.submitInvoice("3", "t", "c", {}); },
            "submit_invoice&order_sequence_id=3&invoice_title=t&invoice_content=c" },
        { [&] { s.submitInvoice2("5", "t", "c", {}); }, "submit_invoice&shop_id=5&invoice_title=t&invoice_content=c" },
        { [&] { s.addInvoiceTitle("A&B", "c", "3", {}); },
            "submit_invoice | POST invoice_title=A%26B&invoice_content=c&order_sequence_id=3" },
        { [&] { s.cancelInvoice("3", {}); }, "cancel_invoice&order_sequence_id=3" },
        { [&] { s.delInvoiceByID("4", "3", {}); }, "del_invoice&invoice_id=4&order_sequence_id=3" },
        { [&] { s.leaveMessage("1+1", "3", {}); }, "submit_ship_msg | POST ship_msg=1%2B1&order_sequence_id=3" },
        { [&] { s.leaveMessage2({}, "5", {}); }, "submit_ship_msg | POST ship_msg=&shop_id=5" },
    });
}

TEST_F(WireTest, payRequests)
{
    VLCheckOutService s;
    const QString payCenter = "paycenter | script paycenter.php | POST ";
    // An order is written as id,amount and a semicolon parts it from the next; these separators go
    // out unencoded.
    const QString twoOrders = "order_info=123,45.60;124,1.00&order_type=1&shop_id=7";
    const QString verifying = "op=verify&type=sdk&pay_id=79&sign_data=";
    // Reads what getPayInfo has stored. It is called inside the row's lambda, so it runs only
    // after the rows before it and finds the two orders of the latest payment. Reading it while
    // the table is built would be too early.
    const auto lastOrders = [] { return UserDefaults::value(lastPayOrderParamsKey).text(); };
    expectSent({
        { [&] {
             s.getPayInfo({ { "123", "45.60" } }, "", PayOrderType::Goods, {});
         },
            payCenter + "order_info=123,45.60&order_type=0" },
        { [&] {
             s.getPayInfo({ { "123", "45.60" }, { "124", "1.00" } }, "7", PayOrderType::TopUp, {});
         },
            payCenter + twoOrders },
        { [&] { s.verifyAlixpayResult("a={1};b=/,:&sign=x+y", lastOrders(), {}); },
            payCenter + verifying + "a%3D%7B1%7D%3Bb%3D%2F%2C%3A%26sign%3Dx%2By&" + twoOrders },
        { [&] { s.verifyAlixpayResult("a", {}, {}); }, payCenter + verifying + "a" },
    });
    // Requests from the rows above may still be running; dropping them first makes isBusy() speak
    // for the next call alone, which must send nothing for an empty result.
    s.cancelService();
    s.verifyAlixpayResult({}, twoOrders, {});
    EXPECT_FALSE(s.isBusy());
}

TEST_F(ServiceTest, aSettlementIsFilledInAndPlaced)
{
    logIn("lin");
    shop.fillCart("lin", { { 1043 }, { 1610 } });
    VLCheckOutService s;
    auto flow = await<OrderFlowN>([&](auto done) { s.getOrderFlowV2("0", {}, done); });
    // The two products come back as two parts of one settlement; the second, with product 1610, is
    // the one changed below.
    ASSERT_EQ(flow.order_list.size(), 2);
    EXPECT_EQ(flow.payable_amount, "146.00");
    EXPECT_EQ(flow.coupons.size(), 1);
    EXPECT_EQ(flow.order_list[1]->cart_items.value(0)->product_id, "1610");
    EXPECT_EQ(flow.order_list[1]->package_list.value(0)->orderPartCartItems.size(), 1);

    // This id names the part within the settlement, and the delivery and invoice calls below all
    // need it.
    const QString merchant = flow.order_list[1]->order_sequence_id;
    const auto options = await<ShipmentOptions>([&](auto done) { s.getShipmentOptionsForShopID(merchant, {}, done); });
    EXPECT_EQ(options.ship_types.value(0)->ship_date.size(), 3);
    // The second delivery type is the one with pick-up points. Town and point id are taken from
    // the same entry so that they belong together.
    const auto point = options.ship_types.value(1)->pick_up.value(0);
    const DeliveryChoice pickUp { {}, "11", point->town_id, point->vl_id };
    // The reply is a whole new flow and replaces the old one. Picking up saves 8.00: 146.00
    // becomes 138.00, the amount the placed order must show as well.
    flow = await<OrderFlowN>([&](auto done) { s.submitShipDateType(pickUp, merchant, done); });
    EXPECT_EQ(flow.payable_amount, "138.00");

    // Saving a second title for the same part replaces the first, so one invoice is left, and its
    // & has survived the encoding.
    for (const QString title : { "个人", "A&B 公司" })
        await<VLModel>([&](auto done) { s.addInvoiceTitle(title, "明细", merchant, done); });
    const auto saved = await<VLInvoiceList>([&](auto done) { s.listInvoiceByShop(merchant, done); });
    ASSERT_EQ(saved.invoiceList.size(), 1);
    EXPECT_EQ(saved.invoiceList[0]->invoice_title, "A&B 公司");

    // Placing the order for shop 0 covers both parts, hence two entries in part_order_items.
    const auto placed = await<OrderFlow>([&](auto done) { s.submitOrderFlow2("0", {}, done); });
    EXPECT_EQ(placed.order_id, QString::number(shop.orders("lin").last().id));
    EXPECT_EQ(placed.payable, "138.00");
    EXPECT_EQ(placed.part_order_items.size(), 2);
    EXPECT_EQ(placed.orderFlow->ship_name, "林小满");
    // The invoice must have reached the order itself, not just the settlement it was entered in.
    EXPECT_EQ(shop.orders("lin").last().packages.last().terms.invoice.title, "A&B 公司");
}

TEST_F(ServiceTest, aListIsNoConfirmationOfAnOrderOrAPayment)
{
    logIn("lin");
    shop.on("paycenter").body("[]");
    // Two of the calls below submit an order, and each has to get the list.
    shop.on("submit_order_flow").body("[]").times(2);
    VLCheckOutService s;
    // The results have different types; they are converted to VLModel, which holds the raw reply
    // and the error fields checked below.
    const VLModel replies[] = {
        await<VLModel>([&](auto done) { s.verifyAlixpayResult("a", {}, done); }),
        await<OrderFlowN>([&](auto done) { s.submitOrderFlow("0", {}, done); }),
        await<OrderFlow>([&](auto done) { s.submitOrderFlow2("0", {}, done); }),
    };
    // An empty list is valid JSON and carries no error code. If that passed for success, the
    // customer would be told of an order or payment that the shop never confirmed.
    for (const VLModel &reply : replies) {
        EXPECT_TRUE(reply.arrayOriginalData.isList());
        EXPECT_TRUE(reply.hasError);
        EXPECT_EQ(reply.errorCode, ErrorCode::Unreadable);
    }
}

TEST(Settlement, readsOddReplies)
{
    const Value flow = Value::fromJson(R"({"coupon_money":{"vlmoney":{"payable":12.5}},
        "prods_lack":["gone",{"product_id":7}],"colletion_promo_info":[{"promotion_id":3,"available":true}]})");
    // The coupon amount sits two objects deep and still has to come out as "12.5", and true
    // becomes "1". The text "gone" keeps its place in the list, so product 7 is at index 1. The
    // order id is missing from the reply but must be empty, not null.
    const OrderFlow first = assembleOrderFlow(Value::dictionary({ { "order_flow", flow } }));
    EXPECT_EQ(first.orderFlow->coupon_money, "12.5");
    EXPECT_EQ(first.orderFlow->prodsLack.value(1)->product_id, "7");
    EXPECT_EQ(first.orderFlow->colletionPromoInfo.value(0)->available, "1");
    EXPECT_FALSE(first.order_id.isNull());
    EXPECT_EQ(assembleOrderFlowV2(flow).vlmoney, "12.5");

    // The invoice types may come as a bare list or under the key invoices, with the same result.
    for (const char *reply : { R"(["图书"])", R"({"invoices":["图书"]})" })
        EXPECT_EQ(assembleInvoiceType(Value::fromJson(reply)).typeArray, QStringList { "图书" }) << reply;
}
