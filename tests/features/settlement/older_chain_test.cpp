/*
 * Walks the older settlement screens through a simulated shop: the payment result, the chooser for
 * a cart that splits into several orders, the settlement, the submitted page and the cells they
 * draw. A screen test prepares customer and cart, pushes a screen, acts by the texts a customer
 * can read, and then checks the screen, the requests sent or the orders the shop holds. Replies
 * prepared with shop.on() have to be in place before the step that triggers the request. The last
 * two tests need no navigation and read the words straight out of single views.
 */
#include "features/settlement/older/cart_table_view_cell.h"
#include "features/settlement/older/checkout_summary.h"
#include "features/settlement/older/checkout_view_controller.h"
#include "features/settlement/older/payment_view_controller.h"
#include "features/settlement/older/submit_success_view_controller1.h"
#include "features/settlement/settlement_fixture.h"

// Goes depth first, a view's own texts before those of its subviews, and leaves out a hidden
// subview with everything below it. The order is kept, so a caller can join the words and check
// which ones stand next to each other. The view passed in is not itself tested for being hidden.
static QStringList wordsIn(const ui::View &view)
{
    QStringList words = view.readableTexts();
    for (const auto &part : view.subviews())
        words += part->isHidden() ? QStringList() : wordsIn(*part);
    return words;
}

// Knows the button by its type and its exact size, and returns the view itself or null so that
// frontView() can use it as a test. If the button's size changes, it has to change here too:
// otherwise the check that the button is gone would hold without proving anything.
static ui::View *payNowButton(ui::View &view)
{
    return dynamic_cast<ui::Button *>(&view) && view.size() == QSizeF(80, 29) ? &view : nullptr;
}

TEST_F(SettlementTest, theOlderChainRunsFromThePaymentResultToThePayCentre)
{
    // Nappies belong to the partner and the shirt to the shop's own goods, so one cart becomes two
    // orders.
    fill("new", { { Nappies, 2 }, { Shirt } });
    shop.on("order_task").body(R"({"errorCode":0,"task_result":{"errorMsg":"获得 20 元宝","task_reward":"20"}})");
    show("older-payment-result");
    rest();
    EXPECT_TRUE(reads("获得 20 元宝 去福利社看看吧"));
    savePicture("older-payment-result");
    press("您还有1张订单等待提交");
    EXPECT_TRUE(reads("您购买的商品将被分为2个订单，请依次提交！"));
    savePicture("older-chooser");

    // Two packs at 79.00 make the 158.00 that tells this order's button from the other's.
    tap("结算", "¥ 158.00");
    rest();
    EXPECT_TRUE(reads("您还没有收货地址, 请添加"));
    press("确定");
    press("新增收货地址");
    typeAddress();
    EXPECT_TRUE(reads("您需要支付的总金额:"));
    savePicture("older-settlement");

    press("提交订单");
    ASSERT_EQ(newOrders().size(), 1);
    // The shop gives out the number on submission, so the expected sentences can only be put
    // together now.
    const QString id = QString::number(newOrders()[0].id);
    EXPECT_TRUE(reads("您的订单" + id + "已提交，预计付款后 24 小时内发货，您需支付158.00元"));
    EXPECT_TRUE(reads("您还有1张订单等待提交"));
    // The nappies have left the cart with their order, and the one shirt still waits there.
    EXPECT_EQ(VLTabBarController::current()->getCartBadge(), "1");
    savePicture("older-submitted");
    // The settlement must be off the stack, or going back would lead to an order that is already
    // placed.
    for (const auto &screen : VLUIUtils::selectedTab()->screens())
        EXPECT_FALSE(as<CheckoutViewController>(screen));

    tap(*frontView(payNowButton));
    payInPage();
    EXPECT_EQ(newOrders()[0].packages[0].state, sampleshop::OrderState::InPreparation);
    goBack();
    rest();
    EXPECT_TRUE(reads("您的订单" + id + "已提交，预计付款后 24 小时内发货"));
    EXPECT_FALSE(frontView(payNowButton));
}

// Every case saves partner terms or a town that the shop turns down, then checks that confirming
// the alert opens the place where exactly that can be mended, with no submit button in reach.
TEST_F(SettlementTest, eachRefusalOfThePartnerLeadsToItsPanel)
{
    using namespace sampleshop;
    const struct {
        Id town;
        Terms terms;
        QString alert, panel;
    } cases[] = {
        { 360101, { .payment = Payment::OnDelivery }, "您的地址不支持货到付款, 请添加或修改地址", "我的地址簿" },
        { 310102, { .delivery = Delivery::PickUp, .pickUpPoint = 9 }, "请更改送货方式", "送货方式及时间" },
        { 310102, { .delivery = Delivery::PickUp, .payment = Payment::OnDelivery }, "请更改支付方式", "付款方式" },
        { 540101, {}, "该商品无法送达您所选择的地区, 请添加或修改地址", "我的地址簿" },
    };
    fill("lin", { { Nappies } });
    for (const auto &each : cases) {
        // With one address left, there is no other that the settlement could use in place of the
        // town under test.
        change("lin", [&](Customer &lin) {
            lin.addresses.resize(1);
            lin.addresses[0].town = each.town;
            lin.settlement.terms[Seller::Partner] = each.terms;
        });
        push(make<CheckoutViewController>("6666"));
        rest();
        EXPECT_TRUE(reads(each.alert));
        press("确定");
        EXPECT_TRUE(reads(each.panel)) << each.alert.toStdString();
        EXPECT_FALSE(reads("提交订单"));
        // From the address book one press has to end at the root. The other two panels are closed
        // by a tap beside them, and the settlement then takes a step back of its own.
        each.panel == "我的地址簿" ? press("返回") : (leavePanel(), goBack());
        EXPECT_FALSE(hasPanel());
        EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 1);
    }
    // The lists offered in a panel depend on the seller, so the requests must carry the partner's
    // id and not the shop's own.
    EXPECT_EQ(lastRequest("list_payment_type").value("shop_id"), "6666");
    EXPECT_EQ(lastRequest("get_shipment_options").value("shop_id"), "6666");
}

TEST_F(SettlementTest, aMerchantsOlderSettlementSavesItsChoicesAndMasksThePassword)
{
    change("lin", [](auto &lin) {
        lin.security.paymentPassword = "pay4711";
        // Money is counted in hundredths, with the digit separator at the decimal point: 7'00 is
        // 7.00.
        lin.settlement.terms[2001].cash = 7'00;
    });
    fill("lin", { { Pillow } });
    // The order flow comes without ship types, and the payment, invoice and note rows must work
    // all the same.
    shop.on("get_order_flow").set("/ship_types", "[]");
    show("older-settlement");
    rest();
    choose("网上支付");
    tap("货到付款");
    press("保存");
    choose("发票信息");
    tap("个人");
    press("明细");
    savePicture("older-invoice");
    goBack();
    rest();
    choose("告知商家您对商品的要求");
    typeInto("告知商家您对商品的要求，如颜色，尺码等", "尽快");
    press("保存");
    scrollTo("尽快");
    EXPECT_TRUE(reads("发票抬头: 个人\n发票内容: 明细"));

    choose("请输入");
    // The line break ends the entry. From then on the password may not stand in any text on the
    // screen.
    type("pay4711\n");
    EXPECT_FALSE(texts().join(' ').contains("pay4711"));
    savePicture("older-settlement-end");
    // The badge gets a value that the cart does not have, and list_cart keeps failing. A 7 at the
    // end therefore means that a failed refresh leaves the badge alone.
    VLUIUtils::setCartBadge("7");
    shop.on("list_cart").status(503).always();
    press("提交订单");
    // 59.00 for the pillow and 8.00 for the courier, less 7.00 from the balance, leave 60.00 to
    // pay at the door.
    EXPECT_TRUE(comesToReadPart("您需要在收货时向送货员支付60.00元"));
    EXPECT_EQ(VLTabBarController::current()->getCartBadge(), "7");
}

TEST_F(SettlementTest, theOlderSettlementTellsOfLackingGoodsAndOrdersOnceIfTheAnswerIsLost)
{
    fill("lin", { { Nappies, 2 } });
    // One pack in stock against two in the cart is enough for the refusal, which names the goods.
    shop.setStock(Nappies, 1);
    push(make<CheckoutViewController>("6666"));
    rest();
    EXPECT_TRUE(reads("“棉朵 柔薄纸尿裤 L48 片”库存不足，\n请在购物车中调整数量或删除"));
    press("返回购物车");
    EXPECT_FALSE(reads("订单结算"));

    shop.setStock(Nappies, 9);
    push(make<CheckoutViewController>("6666"));
    // hangUp() lets the shop place the order but loses the answer; hold() keeps the request open,
    // so that the second tap falls into the wait. tap() is used because press() would wait for the
    // held reply.
    auto lost = shop.on("submit_order_flow").hangUp().hold();
    tap("提交订单");
    tap("提交订单");
    lost.release();
    rest();
    // Confirming loads the order flow again. The order has emptied the cart, so there is nothing
    // left to settle.
    press("确定");
    EXPECT_TRUE(reads("没有可结算的商品"));
    EXPECT_FALSE(reads("提交订单"));
    EXPECT_EQ(sent("submit_order_flow").size(), 1);
    EXPECT_EQ(newOrders().size(), 1);
}

TEST_F(SettlementTest, neitherSettlementPlacesAnOrderThatItHasNotShown)
{
    for (const bool isOlder : { false, true }) {
        fill("lin", { { Pillow } });
        push(isOlder ? make<CheckoutViewController>("2001") : screens().settlement("0"));
        rest();
        // The cart changes at the shop while the screen still shows one pillow. The first press
        // may only bring the new content and the notice; the second one orders it.
        shop.fillCart("lin", { { Pillow, 2 } });
        press("提交订单");
        EXPECT_TRUE(reads("订单内容有变化，请核对后再提交")) << isOlder;
        press("确定");
        EXPECT_TRUE(newOrders().isEmpty());
        press("提交订单");
        ASSERT_EQ(newOrders().size(), 1);
        // Two pillows at 59.00: what was ordered is what the notice asked the customer to check.
        EXPECT_EQ(newOrders()[0].packages[0].payable(), 118'00);
        VLUIUtils::selectedTab()->popToRoot(ui::Animated::No);
    }
}

TEST_F(SettlementTest, afterALostBuyNowTheOlderSettlementSaysThatItShowsTheCartAndAsks)
{
    fill("lin", { { Nappies } });
    // Buy-now holds two packs and the cart one. Once the lost submission has used up the buy-now
    // line, the reload shows the cart instead, which differs from what was on the screen.
    change("lin", [](auto &lin) { lin.cart.buyNow = sampleshop::CartLine { Nappies, 2 }; });
    push(make<CheckoutViewController>("6666"));
    rest();
    submitInVain();
    EXPECT_TRUE(reads("订单内容有变化，请核对后再提交"));
    press("确定");
    press("提交订单");
    // Even after the notice the next press only asks, since the first order may exist, and in fact
    // does.
    EXPECT_TRUE(reads("可能重复提交"));
    EXPECT_EQ(newOrders().size(), 1);
}

TEST_F(SettlementTest, theOlderSettlementDoesNotSubmitGoodsThatItHasNotShown)
{
    fill("lin", { { Nappies } });
    // A reply that reports success but holds no orders counts as an empty settlement, so no submit
    // button may appear.
    shop.on("get_order_flow").body(R"({"errorCode":0})");
    push(make<CheckoutViewController>("6666"));
    rest();
    EXPECT_TRUE(reads("没有可结算的商品"));
    EXPECT_FALSE(reads("提交订单"));
}

TEST_F(SettlementTest, theOlderSettlementForgetsThePasswordWithTheLogin)
{
    fill("lin", { { Nappies } });
    push(make<CheckoutViewController>("6666"));
    rest();
    choose("请输入");
    type("pay4711\n");
    shop.expireSessions();
    press("提交订单");
    // The password did go out with the request that met the lapsed session. After the new login it
    // must be typed again, so the next submission carries none.
    EXPECT_EQ(lastRequest("submit_order_flow").value("payment_psd"), "pay4711");
    EXPECT_FALSE(reads("提交订单失败！"));
    typeLogin("lin", "velora1");
    ASSERT_TRUE(comesToRead("提交订单"));
    rest();
    press("提交订单");
    EXPECT_FALSE(lastRequest("submit_order_flow").has("payment_psd"));
}

TEST_F(SettlementTest, aRefreshedOrderIsPaidUnderTheSubmissionsId)
{
    logIn("lin");
    const auto screen = make<SubmitSuccessViewController1>(
        assembleOrderFlow(Value::fromJson(R"({"order_id":"8021457736","payable":"1.00"})")),
        SubmitSuccessViewController1::PayType::Online, "0");
    push(screen);
    shop.on("get_order").set("/payable", "\"2.00\"");
    // The refusal keeps the payment page from opening; only the request counts here.
    shop.on("paycenter").error(1);
    screen->update("8021457736");
    rest();
    tap(*frontView(payNowButton));
    rest();
    // The amount is the refreshed 2.00 and no longer the 1.00 of the submission, while the id
    // stays the same.
    EXPECT_EQ(lastRequest("paycenter").value("order_info"), "8021457736,2.00");
}

TEST_F(SettlementTest, aTagChoosesThePackageToFollowWhileAllArePaid)
{
    logIn("lin");
    const auto screen = make<SubmitSuccessViewController1>(assembleOrderFlow(Value::fromJson(R"({"part_order_items":[
            {"order_id":"8021296054","payable":"1.00"},{"order_id":"8021457736","payable":"2.00"}]})")),
        SubmitSuccessViewController1::PayType::Online, "0");
    push(screen);
    shop.on("paycenter").error(1);
    screen->pay(3);
    screen->pay(2);
    screen->updateView({ { .order_id = "8021296054", .payOrNot = true }, { .order_id = "8021457736" } });
    rest();
    ASSERT_EQ(sent("paycenter").size(), 1);
    // Both ids begin with 8021, so a count of two shows that the single payment request covers
    // both packages.
    EXPECT_EQ(lastRequest("paycenter").value("order_info").count("8021"), 2);
    EXPECT_EQ(lastRequest("get_order").value("order_id"), "8021457736");
}

TEST_F(SettlementTest, theRowAfterThePaidPackagesLeadsToTheWaitingOrders)
{
    fill("lin", { { Nappies }, { Shirt } });
    const auto screen = make<PaymentViewController>(
        PaymentViewController::Paid { "8021296054", "118.00", true, 1, {}, { "11", "12" } });
    push(screen);
    rest();
    EXPECT_TRUE(reads("包裹12"));
    // The two packages take rows 0 and 1, so row 2 is the first one after them.
    screen->didSelectRow(2);
    EXPECT_TRUE(comesToRead("您购买的商品将被分为2个订单，请依次提交！"));
    rest();
    screen->didSelectRow(1);
    // Row 1 is a package. Choosing it must leave nothing but the root on the stack.
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 1);
}

TEST_F(SettlementTest, theSummaryShowsPackagesOrTheWholeOrder)
{
    const auto summaryOf = [](const QByteArray &json) {
        return wordsIn(*make<CheckoutSummary>(*assembleOrderFlow(Value::fromJson(json)).orderFlow)).join('|');
    };
    // The first package is empty, yet it counts: the second is still called 包裹2, and each has its
    // own sum line. The third item costs 3 but shows ￥ 0.00 because of the promotion type 3 before
    // it; the first has the same type "0" as the third and keeps its 1.00.
    const QString split = summaryOf(R"({"order_flow":{"part_order_items":[{},{"order_part_cart_items":[
        {"sale_price":"1","product_count":1,"promotion_type":"0"},{"sale_price":"2","product_count":1,"promotion_type":"3"},
        {"sale_price":"3","product_count":1,"promotion_type":"0"}]}]}})");
    EXPECT_TRUE(split.contains("包裹2 :|商家 :|￥ 1.00 * 1|￥ 2.00 * 1|￥ 0.00 * 1")) << split.toStdString();
    EXPECT_EQ(split.count("您需支付："), 2);

    // Each promotion gets the heading, but only the first has its name as a label: 乙 carries type
    // 22, and 丙 follows it.
    const QString whole = summaryOf(R"({"order_flow":{"colletion_promo_info":[{"collection_promotion_desc":"甲"},
        {"collection_promotion_desc":"乙","promotion_type":22},{"collection_promotion_desc":"丙"}]}})");
    EXPECT_EQ(whole.count("你已经享受以下促销"), 3);
    EXPECT_TRUE(whole.contains("|甲:") && !whole.contains("|乙:") && !whole.contains("|丙:"));
}

TEST_F(SettlementTest, theOlderCellsNameGiftsOnceAndOfferOnlyWhatIsInStock)
{
    const auto line = make<CartTableViewCell>();
    line->setGiftProduct({ .g_p_name = "伞" });
    // contains() on a string list compares whole entries, so a doubled 【赠品】 would fail.
    EXPECT_TRUE(wordsIn(*line).contains("【赠品】伞"));
    line->setExchangeProduct({ .gift_name = "换购杯" });
    EXPECT_TRUE(wordsIn(*line).contains("换购杯"));

    const auto choice = make<GiftProductListCell>();
    // What is already selected can be given back even with no stock, so 取消 stays enabled. Only
    // goods that are neither selected nor in stock are disabled.
    for (const auto &[selected, stock, title] :
        { std::tuple("0", "0", "缺货"), { "1", "0", "取消" }, { "0", "3", "选择" } }) {
        choice->setGiftProduct({ .selected = selected, .gift_stock = stock });
        EXPECT_EQ(choice->actionButton().title(), title);
        // The QString makes this a comparison of texts; two plain literals would be compared by
        // address.
        EXPECT_EQ(choice->actionButton().isEnabled(), title != QString("缺货"));
    }
}
