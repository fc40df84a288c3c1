/*
 * Drives the sample shop through the client's order actions and checks replies, stored orders,
 * stock, coupons and money. A typical test fills lin's cart, has the settlement shown by
 * get_order_flow and turns it into an order with submit_order_flow; place() joins these two steps.
 * Where the tests need more than client actions, withLin and withWorld reach into the shop's
 * state, which later requests then see. The order of calls matters: submitting again after an
 * order is placed answers 524, and submitting a settlement that has changed since it was shown
 * answers 525.
 */
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/shop_fixture.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

class Ordering : public Shop {
protected:
    void SetUp() override
    {
        Shop::SetUp();
        logIn("lin");
    }

    // Hands work the shop's own World and Customer, so what it changes counts for the requests
    // that follow. The result of findCustomer is dereferenced at once, so lin must exist.
    void withLin(const std::function<void(World &, Customer &)> &work)
    {
        shop.withWorld([&](World &world) { work(world, *world.findCustomer("lin")); });
    }

    // The flow is asked for first because a submit is held against what was last shown. The new
    // order is read from the end of lin's orders, so this works only while lin is logged in. The
    // returned copy does not follow later changes such as a payment.
    Order place()
    {
        expectCodes({ { "get_order_flow", "shop_id=0" }, { "submit_order_flow", "shop_id=0" } });
        return shop.orders("lin").last();
    }

    int stock(Id item)
    {
        int count = 0;
        shop.withWorld([&](World &world) { count = world.stock(catalogue().item(item)); });
        return count;
    }

    // The number may also be a package's: the tests below ask for the status of single packages
    // this way.
    static QString key(Id order) { return "order_id=" + idText(order); }
    QString statusOf(Id order) { return get("get_order", key(order))["OrderStatus"]; }
};

TEST_F(Ordering, aSettlementAddsUp)
{
    // In the third row only 1043 counts, at 79.00: 1610 is unticked, 1217 is sold out and 1441 is
    // an e-book. The coupon q20c4x9d takes 20.00 off three of 1043, 237.00 - 20.00 = 217.00, but
    // leaves two of them at 2 x 79.00 = 158.00.
    const struct {
        QList<CartLine> lines;
        QString coupon;
        const char *payable;
    } cases[] = {
        { { { 1402 } }, "", "27.80" }, // With shipping.
        { { { 1043 }, { 1610 } }, "", "146.00" }, // The merchant charges its own.
        { { { 1043 }, { .item = 1610, .isTicked = false }, { 1217 }, { 1441 } }, "", "79.00" },
        { { { 120101 }, { 1205 } }, "", "508.00" }, // A phone price, and 80 off.
        { { { 1310, 2, 1907 } }, "", "407.90" }, // One trade-up.
        { { { 104201, 1, 1907 } }, "", "59.00" }, { { { 1043, 3 } }, "q20c4x9d", "217.00" },
        { { { 1043, 2 } }, "q20c4x9d", "158.00" }, // Too little for it.
        { { { 1043, 2 } }, "q10g2p6w", "158.00" }, // Run out.
    };
    for (const auto &each : cases) {
        shop.fillCart("lin", each.lines);
        // The coupon is set in each round, after the cart is filled and before the flow is asked
        // for, because the amount is worked out from both.
        withLin([&](World &, Customer &lin) { lin.settlement.coupon = each.coupon; });
        EXPECT_EQ(get("get_order_flow", "shop_id=0")["payable_amount"], each.payable);
    }
}

TEST_F(Ordering, aGiftIsWorthWhatTheCartSays)
{
    shop.fillCart("lin", { { 104201, 1, 1907 } });
    const Json inCart = get("list_cart")["cartinfo"]["products"][0]["gift_list"][0];
    // The cart nests the gift in its product, while the flow lists it as a line of its own behind
    // the product, hence index 1.
    const Json inFlow = get("get_order_flow", "shop_id=0")["order_list"][0]["cart_items"][1];
    // Comparing the prices means nothing unless both replies speak of the same gift, so the test
    // stops here if they do not.
    ASSERT_EQ(inCart["g_p_id"], inFlow["product_id"]);
    EXPECT_EQ(inCart["g_s_price"], inFlow["vip_price"]);
}

TEST_F(Ordering, aPlacedSettlementIsOverAndOnlyWhatIsOwedCanBePaid)
{
    shop.fillCart("lin", { { 1043 } });
    // A one-click purchase goes before the cart: the order placed next costs 27.80, the price of
    // 1402 with shipping, and not the 79.00 of 1043.
    expectCodes({ { "one_click_buying", "product_id=1402&count=1" } });
    const QByteArray order = "order_info=" + idText(place().id).toUtf8();
    // The settlement went with its order, so neither submitting nor choosing a payment finds one.
    // Paying takes the exact number and amount: one hundredth less or a stray letter in the number
    // is a complaint.
    expectCodes({
        { "submit_order_flow", "shop_id=0", 524 },
        { "save_payment", "pay_type=1", 524 },
        { "paycenter", "", Case::Complaint, order + ",27.79" },
        { "paycenter", "", Case::Complaint, order + "x,27.80" },
        { "paycenter", "", 0, order + ",27.80" },
    });
    // The one-click purchase ended with its order, so the next settlement is made from the cart
    // again, which still holds 1043.
    EXPECT_EQ(place().packages[0].lines[0].item, 1043);
}

TEST_F(Ordering, isRefusedUntilAllIsInOrder)
{
    expectCodes({ { "get_order_flow", "shop_id=0", 524 }, { "submit_order_flow", "", 524 } });
    shop.fillCart("lin", { { 1043, 2 } });
    // Two are wanted and one is left. The flow is still shown, but submitting it answers 1 until
    // multi_update_cart, the last row below, lowers the count to 1; only then can place() succeed.
    shop.setStock(1043, 1);
    // These rows build on each other and must keep their order: address 502 and the message are
    // stored in the settlement and are looked for in the placed order.
    expectCodes({
        { "get_order_flow", "" },
        { "submit_order_flow", "", 1 },
        { "save_address", "address_id=9", 1 },
        { "save_address", "address_id=502&order_sequence_id=1" },
        { "save_payment", "pay_type=9", 1 },
        { "save_payment", "pay_type=1&order_sequence_id=9", 524 },
        { "submit_ship_date_type", "ship_type=9", 1 },
        { "submit_package_type", "package_type=multi", 1 },
        { "list_invoice", "", 2 },
        { "submit_ship_msg", "", 0, "ship_msg=hello&shop_id=0" },
        { "multi_update_cart", "product_id[0]=1043&count[0]=1" },
    });
    const Order order = place();
    EXPECT_EQ(order.address.id, 502);
    EXPECT_EQ(order.packages.first().terms.note, "hello");
    expectCodes({ { "submit_order_flow", "", 524 } });

    shop.fillCart("new", { { 1401 } });
    logIn("new");
    // The last two rows ask for lin's order as another customer and must be refused, although the
    // order exists.
    expectCodes({ { "get_order_flow", "" }, { "submit_order_flow", "", 1 }, { "list_order", "", -601 },
        { "get_type_orders", "expand=1", 2 }, { "get_order", key(order.id), 1 },
        { "cancel_order", key(order.id), 1 } });
}

TEST_F(Ordering, onlyTheOrderThatTheCustomerWasLastShownIsPlaced)
{
    const std::function<void(World &, Customer &)> changes[] = {
        [](World &, Customer &lin) { lin.cart.lines.append({ 1043 }); },
        [](World &, Customer &lin) { lin.cart.lines[0].count = 3; },
        [](World &, Customer &lin) { lin.cart.lines[1].gift = 1907; }, // A trade-up.
        [](World &, Customer &lin) { lin.cart.buyNow = CartLine { 1402 }; },
        [](World &world, Customer &) { world.setStock(catalogue().item(1909), 0); }, // A gift.
        [](World &world, Customer &) {
            world.promotions.removeIf([](const Promotion &each) { return each.id == 322; });
        },
        [](World &, Customer &lin) { lin.level = 0; }, // The member's price.
        [](World &, Customer &lin) { lin.cash -= 1; },
        [](World &, Customer &lin) { lin.addresses[0].street = "长安街 1 号"; },
    };
    // The cart and the cash are set anew in each round, but the loop does not put back the stock,
    // the promotion or the level. A new change must therefore still make a difference after those
    // before it.
    for (const auto &change : changes) {
        shop.fillCart("lin", { { 1502, 2 }, { 1310 }, { 1401, 3 }, { 1418 } });
        // Amounts are whole hundredths, so 100'00 is 100.00. The settlement uses up all the cash,
        // and taking away a single hundredth later leaves too little for it.
        withLin([](World &, Customer &lin) { lin.settlement.terms[0].cash = lin.cash = 100'00; });
        get("get_order_flow", "shop_id=0");
        const qsizetype before = shop.orders("lin").size();
        withLin(change);
        // Submitting twice shows that a refusal does not count as showing the new settlement;
        // otherwise the second try would go through.
        expectCodes({ { "submit_order_flow", "", 525 }, { "submit_order_flow", "", 525 } });
        EXPECT_EQ(shop.orders("lin").size(), before);

        // Once the changed settlement has been shown, it can be placed, and at the amount that was
        // shown.
        const Json shown = get("get_order_flow", "shop_id=0");
        EXPECT_EQ(get("submit_order_flow")["payable"], shown["payable"]);
    }
}

// What the client's lists say of each. The answers are lost after the shop has acted.
TEST_F(Ordering, whatIsBoughtAndPaidIsFoundAfterLostAnswersAndNotPaidTwice)
{
    // Arranges for the connection to be dropped before it sends the request. Status 0 means that
    // no answer arrived, though the shop has done what was asked.
    const auto lose
        = [&](const QString &target, const QByteArray &method, const QString &address, const QByteArray &form = {}) {
              shop.on(target).hangUp();
              EXPECT_EQ(send(method, address, FormHeader, form).status, 0);
          };
    shop.fillCart("lin", { { 1043 } });
    get("get_order_flow", "shop_id=0");
    lose("submit_order_flow", "GET", signedAddress("submit_order_flow"));
    lose("recharge_make_order", "POST", signedAddress("recharge_make_order"),
        "supplier_id=1&area_id=310000&charge_amount=50&phone_number=13812345678&sale_price=49.50&if_used_cust_cash=0"
        "&used_cust_cash_amount=0&product_id=91050");
    lose("lottery_submit_order", "GET", signedAddress("lottery_submit_order", "user_new=0&lotid=5&LotteryNo=1"));
    // The lost request did place the order, so trying again finds no settlement and cannot buy the
    // goods twice.
    expectCodes({ { "submit_order_flow", "", 524 } });

    // These three ask anew at each call, so the same finder shows the purchase before and after
    // payment. They take the first entry and so rely on the lists starting with the latest
    // purchase.
    const auto goods = [&] { return get("list_order")["order_list"][0]["order_info"][0]; };
    const auto topUp = [&] { return get("recharge_order_list", "page=1&page_size=1")["order_list"][0]; };
    const auto ticket = [&] { return get("lottery_get_order_list")["order_list"][0]; };
    const struct {
        std::function<Json()> find;
        OrderKind kind;
        const char *state, *amount;
        bool isPaidInWallet;
        OrderState paidState;
    } cases[] = {
        { goods, OrderKind::Goods, "order_status", "79.00", false, OrderState::InPreparation },
        { topUp, OrderKind::TopUp, "order_status_code", "49.50", true, OrderState::Completed },
        { ticket, OrderKind::Ticket, "order_status_code", "2.00", true, OrderState::Completed },
    };
    for (const auto &[find, kind, state, amount, isPaidInWallet, paidState] : cases) {
        const Json bought = find();
        EXPECT_EQ(bought[state], int(OrderState::Unpaid));
        // The arg with two values fills %1 and %2 in one pass and leaves %3 for the kind. The same
        // form is sent again after payment, when it must be turned down.
        const QByteArray debt = QString("order_info=%1,%2&order_type=%3")
                                    .arg(bought["order_id"].get<QString>(), amount)
                                    .arg(int(kind))
                                    .toUtf8();
        // Takes what follows the first equals sign of pay_url, which is the trade number.
        const QString trade = post("paycenter", "", debt)["pay_url"].get<QString>().section('=', 1);
        if (isPaidInWallet) {
            QByteArray order;
            // The wallet is not paid by the trade number but by a text that the trade makes. It is
            // copied out here and percent-encoded below, since it becomes part of a query.
            shop.withWorld([&](World &world) { order = findTrade(world, trade)->walletOrder().toUtf8(); });
            // The wallet answers on another host. The host has to be set back afterwards, because
            // the checks below and the next round talk to the shop.
            host = OutsideHost;
            lose("/alipay/wallet", "POST", "/alipay/wallet?scheme=velora&order=" + order.toPercentEncoding());
            host = ShopHost;
        } else {
            lose("/m/pay_way.php", "POST", "/m/pay_way.php", "trade=" + trade.toUtf8());
        }
        // The answer to the payment was lost too, so the list, the payment centre and the payment
        // page must each tell the client that it went through.
        EXPECT_EQ(find()[state], int(paidState));
        EXPECT_EQ(post("paycenter", "", debt)["errorMsg"], "该订单无需支付");
        EXPECT_TRUE(fetch("/m/pay.php?trade=" + trade).body.contains("支付成功"));
    }
}

TEST_F(Ordering, aSplitPackageKeepsItsSumsAndIsPaidByOneNumber)
{
    shop.fillCart("lin", { { 1043 }, { 1402 }, { 1610 } });
    // Splitting is refused for 2001 and accepted for 1. The gift money and the cash go to the same
    // part, so the sums below concern only that one.
    expectCodes({
        { "submit_package_type", "package_type=multi&order_sequence_id=2001", 1 },
        { "submit_package_type", "package_type=multi&order_sequence_id=1" },
        { "use_vlmoney", "vlmoney_use=80&order_sequence_id=1" },
        { "use_cash_money", "money=10&order_sequence_id=1" },
        { "get_order_flow", "" },
    });
    const Json own = get("submit_order_flow", "")["order_list"][0];
    // 79.00 for 1043 and 27.80 for 1402 with shipping make 106.80; less 80.00 gift money and 10.00
    // cash, 16.80 is left to pay.
    EXPECT_EQ(own["order_payable_amount"], "16.80");
    EXPECT_EQ(own["package_list"].size(), 2);
    withLin([&](World &world, Customer &lin) {
        // The parent number stands for both packages at once, so the debt is the whole 16.80. The
        // 67.00 for 1610 is not part of it.
        EXPECT_EQ(amountOwed(lin, own["parent_order_id"].get<QString>().toLongLong()), 16'80);
        EXPECT_EQ(giftMoneyOf(lin, world.now()), 80'00);
        EXPECT_EQ(lin.cash, 118'50);
    });
}

TEST_F(Ordering, onlyThePartnerRefusesAFlowThatLacksSomething)
{
    shop.fillCart("new", { { 1509 }, { 1610 } });
    logIn("new");
    // The cart and the customer stay the same for the three requests: 6666 refuses with 25, while
    // the other two still show their flow.
    expectCodes({ { "get_order_flow", "shop_id=6666", 25 } });
    EXPECT_EQ(get("get_order_flow", "shop_id=2001")["order_list"][0]["cur_edit_step"], 0);
    EXPECT_EQ(get("get_order_flow", "shop_id=0")["order_list"][1]["cur_edit_step"], 0);
}

TEST_F(Ordering, buyingNowLeavesTheCartAlone)
{
    shop.fillCart("lin", { { 1043 }, { 1401 } });
    get("one_click_buying", "product_id=1043&count=3");
    // Three of 1043 at 79.00 each make 237.00. The cart has a line for 1043 too, which must
    // survive the purchase.
    EXPECT_EQ(place().sum(&Package::payable), 237'00);
    EXPECT_EQ(shop.cart("lin").size(), 2);

    get("one_click_buying", "product_id=1043&count=3");
    get("cart_uncheck_items", "product_ids=1401");
    // Changing the ticks returns to the cart: one 1043 is bought for 79.00, not the three of the
    // second click. The unticked 1401 stays behind.
    EXPECT_EQ(place().sum(&Package::payable), 79'00);
    EXPECT_EQ(shop.cart("lin").value(0).item, 1401);
}

TEST_F(Ordering, cancellingGivesBackStockAndCouponOnce)
{
    shop.setStock(1502, 5);
    shop.setStock(1909, 5);
    shop.fillCart("lin", { { 1502, 2 } });
    withLin([](World &, Customer &lin) { lin.settlement.coupon = "q20c4x9d"; });
    const Id id = place().id;
    // Two of 1502 come with two of the gift 1909, so 10 - 4 = 6 are left of both together.
    EXPECT_EQ(stock(1502) + stock(1909), 6);
    EXPECT_EQ(shop.customer("lin").coupons[1].usedFor, id);

    // The receiver can be changed only while the order stands, and an old name that does not match
    // is refused. The second cancellation must fail, or stock would be given back twice. Order
    // 7921309 has been shipped and can no longer be cancelled.
    expectCodes({
        { "get_order_express", key(id), 92 },
        { "express_submit", key(id), 1 },
        { "update_invoice_receiver", key(id) + "&receiver_name=A&old_receiver_name=B", 1 },
        { "update_invoice_receiver", key(id) + "&receiver_name=A" },
        { "cancel_order", key(id) },
        { "cancel_order", key(id), 1 },
        { "update_invoice_receiver", key(id) + "&receiver_name=B", 1 },
        { "submit_order_cancel_reason", "", 0, key(id).toUtf8() + "&content=late" },
        { "cancel_order", "order_id=7921309", 1 },
    });
    EXPECT_EQ(shop.orders("lin").last().address.receiver, "A");
    // The sum is back at 5 + 5; a second return would have made it 14.
    EXPECT_EQ(stock(1502) + stock(1909), 10);
    EXPECT_EQ(shop.customer("lin").coupons[1].usedFor, 0);
}

TEST_F(Ordering, aPaidOrderMovesOnAtTheShopsPace)
{
    shop.fillCart("lin", { { 1043 }, { 1610 } });
    const int pointsBefore = shop.customer("lin").points;
    const Order order = place();
    withLin([&](World &world, Customer &lin) {
        // The clock times below are chosen for this pace, in seconds, and have to change along
        // with it.
        world.pace = 400;
        // payOrder returns null when the payment is accepted. The amount must match the whole debt
        // of 146.00, and a second payment is refused.
        EXPECT_FALSE(payOrder(world, lin, order.id, 145'00).isNull());
        EXPECT_TRUE(payOrder(world, lin, order.id, 146'00).isNull());
        EXPECT_FALSE(payOrder(world, lin, order.id, 146'00).isNull());
    });
    const Id package = order.packages.last().id;
    // The time is read from a fresh copy, since `order` was copied before the payment.
    const Time paid = shop.orders("lin").last().packages.last().reached(OrderState::InPreparation);
    EXPECT_EQ(statusOf(package), "正在配货");
    EXPECT_EQ(get("list_order")["order_list"][0]["order_info"][0]["payableprice"], "0.00");

    shop.setClock(paid + 910);
    EXPECT_EQ(statusOf(package), "已发货");
    EXPECT_EQ(get("get_order_express", key(package))["express"].size(), 4); // Two stations are still to come.
    // Moves only this package on; the other one is still on its way when it is checked below.
    shop.advance(package);
    EXPECT_EQ(statusOf(package), "已送达");

    shop.setClock(paid + 3000);
    EXPECT_EQ(statusOf(order.packages.first().id), "已发货"); // There is time to confirm it.
    shop.setClock(paid + 6000);
    EXPECT_EQ(statusOf(order.packages.first().id), "交易成功");
    // Points are earned on the goods alone: 79 + 59 = 138 of the 146.00 paid, as the other 8.00 is
    // the merchant's shipping.
    EXPECT_EQ(shop.customer("lin").points - pointsBefore, 79 + 59);
    EXPECT_EQ(statusOf(7921309), "已发货"); // Past orders stay as they are.
}

TEST_F(Ordering, aShippedOrderIsUnreadUntilItsMessageIsRead)
{
    // The second entry has to be order 7921309, whose number is sent as relation_id below.
    const auto shipped = [&] { return get("list_order")["order_list"][1]["order_info"][0]; };
    const Json row = shipped();
    EXPECT_EQ(row["is_unread"], 1);
    get("read_message",
        QString("message_type_id=%1&msg_id=%2&relation_id=7921309")
            .arg(row["message_type_id"].get<int>())
            .arg(row["msg_id"].get<QString>()));
    EXPECT_EQ(shipped()["is_unread"], 0);
}

TEST_F(Ordering, linHasAnOrderInEveryState)
{
    QSet<QString> states;
    for (const Order &order : shop.orders("lin")) {
        for (const Package &package : order.packages)
            states.insert(statusOf(package.id));
    }
    // The set keeps each status text once, so this counts different states and not packages.
    EXPECT_EQ(states.size(), 9);
    EXPECT_EQ(get("list_order", "page=1&pagesize=10")["order_list"][0]["total_payable"], "549.00");
    // Ten entries on the first page and two on the second: an order added to lin's past changes
    // this number and maybe the counts below.
    EXPECT_EQ(get("list_order", "page=2&pagesize=10")["order_list"].size(), 2);
    // Comparing the text checks the order of the keys as well as the counts.
    EXPECT_EQ(get("get_orders_type_count")["counts"].dump(),
        R"({"onlinepay_orders_count":1,"confirm_orders_count":3,"comment_orders_count":5})");
}

}
