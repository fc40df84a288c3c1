/*
 * Takes the newer settlement from the cart or buy-now through its panels, the submission, the
 * password and the payment page, and through what happens when answers are refused, late or lost.
 * Two measures are kept apart throughout: sent() tells what the app has asked for, newOrders()
 * what the shop has really placed. In the shop's prepared replies, drop() loses a request before
 * it has any effect, hangUp() loses only the answer, and hold() keeps it open until release(). The
 * SettlementRules tests at the end need neither shop nor screen and feed JSON straight into the
 * calculations.
 */
#include "base/files.h"
#include "base/user_defaults.h"
#include "core/logs/user_operate_log.h"
#include "features/settlement/older/checkout_view_controller.h"
#include "features/settlement/order_settlement_view_controller.h"
#include "features/settlement/settlement_fixture.h"
#include "features/settlement/settlement_rules.h"
#include "features/settlement/submit_success_view_controller.h"

#include <QDirIterator>

using sampleshop::OrderState;

// A case needs to give only the fields it is about; the assembler supplies the rest.
static OrderFlowN flowFrom(const QByteArray &json)
{
    return assembleOrderFlowV2(Value::fromJson(json));
}

TEST_F(SettlementTest, goodsOfTwoShopsAreSettledInAllPanelsAndPaid)
{
    fill("lin", { { Shirt, 3 }, { Pillow } });
    selectTab(Tab::Cart);
    rest();
    // Three shirts and one pillow.
    press("去结算(4)");
    ASSERT_TRUE(comesToRead("收货人：林小满"));
    // 3 x 79.00 + 59.00 = 296.00 for the goods, and 8.00 for the merchant's courier.
    EXPECT_TRUE(reads("￥304.00"));
    savePicture("settlement");

    press("中国 上海 上海市 徐汇区\n衡山路 128 弄 6 号 302 室");
    savePicture("address-panel");
    press("林建国 13987654321\\0571-88112233");
    ASSERT_TRUE(reads("收货人：林建国"));

    press("2张可用");
    savePicture("coupon-panel");
    // The shop's own goods come to 237.00, above the 199 that this coupon asks for.
    press("全场满 199 减 20");
    EXPECT_TRUE(reads("￥ 20.00"));

    press("全部收起");
    EXPECT_FALSE(reads("送货方式"));
    // Both orders have rows with the same names, and saving in a panel loads the screen again.
    // Going to the top, closing all sections and opening only the second one makes sure that the
    // next choose() finds the second order's row.
    const auto openSecondOrder = [] {
        scrollToTop();
        if (reads("全部收起"))
            press("全部收起");
        press("订单 2");
    };
    openSecondOrder();
    choose("送货方式");
    savePicture("delivery-panel");
    press("自提(支持货到付款)");
    press("保存");
    // Pick-up without a point can't be saved; the panel stays and says what is lacking.
    EXPECT_TRUE(reads("提示\n请选择自提点"));
    skipTime(3);
    press("西湖区便利店自提柜地址:\n西湖区中山路 206 号一层");
    savePicture("pick-up-panel");
    press("保存");
    // The first press confirms the point, the second the delivery panel beneath it.
    press("保存");

    openSecondOrder();
    choose("开具发票");
    press("新增发票");
    // & and = separate the fields of a form body. Unescaped, they would cut the title short, and
    // the note further down would even bring a shop_id of its own.
    type("A&B=甲公司\n");
    tap("日用品");
    savePicture("invoice-composer");
    press("保存");

    openSecondOrder();
    choose("商家留言");
    savePicture("note");
    typeInto("告知商家您对商品的要求，如颜色，尺码等", "颜色=黄&shop_id=1");
    press("保存");
    openSecondOrder();
    scrollTo("颜色=黄&shop_id=1");
    savePicture("settlement-second-order");

    toggleTotals();
    for (const QString text : { "￥296.00", "(冲抵) -￥20.00", "￥276.00" })
        EXPECT_TRUE(reads(text)) << text.toStdString();
    // The second order is now picked up, so its 8.00 is gone: 296.00 less 20.00 is the whole sum.
    EXPECT_FALSE(reads("运费:"));
    savePicture("totals");

    press("提交订单");
    EXPECT_TRUE(reads("共合并2笔网上支付订单"));
    EXPECT_TRUE(reads("￥276.00"));
    savePicture("submitted");
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 2) << "The settlement is still under it.";
    tap("合并付款");
    payInPage();
    goBack();
    rest();
    EXPECT_TRUE(reads("订单已付清"));

    ASSERT_EQ(newOrders().size(), 1);
    const sampleshop::Order order = newOrders().first();
    ASSERT_EQ(order.packages.size(), 2);
    EXPECT_EQ(order.address.id, 502);
    // The coupon lowers the shop's own package alone: 237.00 less 20.00. The merchant's package
    // stays at 59.00.
    EXPECT_EQ(order.packages[0].payable(), 217'00);
    EXPECT_EQ(order.packages[0].coupon, "q20c4x9d");
    EXPECT_EQ(order.packages[0].terms.delivery, sampleshop::Delivery::Courier);
    const sampleshop::Terms &terms = order.packages[1].terms;
    EXPECT_EQ(order.packages[1].payable(), 59'00);
    EXPECT_EQ(terms.pickUpPoint, 3301032);
    EXPECT_EQ(terms.invoice.title, "A&B=甲公司");
    EXPECT_EQ(terms.invoice.content, "日用品");
    EXPECT_EQ(terms.note, "颜色=黄&shop_id=1");
    for (const sampleshop::Package &package : order.packages)
        EXPECT_EQ(package.state, OrderState::InPreparation);
}

TEST_F(SettlementTest, giftCardAndBalanceNeedThePaymentPassword)
{
    const QByteArray password = "pay4711secret";
    // The password is long and distinctive, so that the searches below can't hit it by chance.
    change("lin", [&](auto &lin) { lin.security.paymentPassword = password; });
    settle("lin", { { Shirt } });
    choose("礼品卡");
    tap("您有160.00元可用");
    typeInto("请输入", "30");
    tap("使用余额");
    typeInto("请输入", "9.5");
    savePicture("own-money-panel");
    press("使用");
    EXPECT_TRUE(reads("已使用30.00元，还有130.00元可用"));
    // 30.00 and 9.50 are used, and 79.00 less 39.50 leaves the same figure to pay.
    EXPECT_TRUE(reads("￥39.50"));

    press("提交订单");
    press("确定");
    // Confirming an empty password must not reach the shop.
    EXPECT_TRUE(sent("submit_order_flow").isEmpty());
    skipTime(3);
    // The right password with one letter too many, so that a single backspace mends it later.
    typeInto("请输入支付密码", password + "x");
    savePicture("password-panel");
    EXPECT_FALSE(texts().join(' ').contains(password));
    press("确定");
    EXPECT_TRUE(reads("支付密码错误"));
    ASSERT_TRUE(hasPanel());
    EXPECT_TRUE(newOrders().isEmpty());

    // The accepted submission reports the password as switched off. That may not turn the success
    // into anything else.
    shop.on("submit_order_flow").set("/payment_password_enabled", "0");
    tap("••••••••••••••");
    type("\b");
    press("确定");
    ASSERT_TRUE(reads("订单提交成功"));
    ASSERT_EQ(newOrders().size(), 1);
    EXPECT_EQ(newOrders()[0].packages[0].payable(), 39'50);
    // Only the 9.50 has left the balance, and 30.00 of the 160.00 the gift card: the refused
    // attempt has cost nothing.
    EXPECT_EQ(shop.customer("lin").cash, 119'00);
    EXPECT_EQ(giftMoneyOf(shop.customer("lin"), newOrders()[0].placed), 130'00);

    // Brings the defaults to disk first, or the search below would miss what is still only in
    // memory.
    UserDefaults::flush();
    rest();
    EXPECT_FALSE(UserOperateLog::getUserLogData().contains(password));
    int fileCount = 0;
    // Searches all the files around the documents folder, hidden ones included. The count guards
    // against a walk that finds nothing and so passes.
    for (QDirIterator files(
             QFileInfo(Files::documents()).path(), QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
         files.hasNext(); ++fileCount)
        EXPECT_FALSE(Files::read(files.next()).contains(password)) << files.filePath().toStdString();
    EXPECT_GT(fileCount, 0);
    // The submission is the one request allowed to carry the password.
    for (const sampleshop::Request &request : sent()) {
        if (request.value("action") != "submit_order_flow") {
            EXPECT_FALSE(request.body.contains(password));
            EXPECT_FALSE(request.has("payment_psd"));
        }
    }
}

TEST_F(SettlementTest, aFirstAddressIsAddedInThePanelAndALostAnswerLeavesOneOrder)
{
    settle("new", { { Shirt } });
    EXPECT_TRUE(reads("收货人：未填写"));
    savePicture("settlement-without-address");
    press("请填写收货地址");
    savePicture("address-panel-empty");
    press("新增收货地址");
    typeAddress();
    ASSERT_TRUE(reads("收货人：新朋友"));
    EXPECT_FALSE(hasPanel());
    EXPECT_FALSE(lastRequest("save_address").has("order_sequence_id"));

    choose("支付方式");
    tap("货到付款");
    savePicture("payment-panel");
    press("保存");

    // The order is placed and its answer lost; the load that follows the alert is then held open.
    shop.on("submit_order_flow").hangUp();
    auto reload = shop.on("get_order_flow").hold();
    tap("提交订单");
    ASSERT_TRUE(comesToReadPart("订单可能已经提交"));
    tap("确定");
    // Waits until the load has reached the shop, so that the next tap certainly falls into it.
    // That tap may not submit again.
    ASSERT_TRUE(eventually([&] { return reload.hits() == 1; }));
    tap("提交订单");
    reload.release();
    rest();
    // The reload finds an empty cart, and the screen closes by itself after a short while.
    skipTime(2.5);
    EXPECT_FALSE(reads("订单结算"));

    EXPECT_EQ(sent("submit_order_flow").size(), 1);
    ASSERT_EQ(newOrders().size(), 1);
    EXPECT_EQ(newOrders()[0].packages[0].terms.payment, sampleshop::Payment::OnDelivery);
}

TEST_F(SettlementTest, afterALostBuyNowAnotherTryDoesNotOrderTheCart)
{
    fill("lin", { { Book } });
    change("lin", [](auto &lin) { lin.cart.buyNow = sampleshop::CartLine { Shirt }; });
    push(screens().settlement("0"));
    rest();
    // This request is lost on its way, so there is no order yet and buy-now still holds the shirt.
    shop.on("submit_order_flow").drop();
    press("提交订单");
    press("确定");
    ASSERT_TRUE(newOrders().isEmpty());

    // This time the order is placed. What remains is the book in the cart, which the customer
    // never meant to settle here, so the screen has to close and not offer it.
    shop.on("submit_order_flow").hangUp();
    press("提交订单");
    press("再次提交");
    press("确定");
    EXPECT_FALSE(reads("提交订单"));
    skipTime(2.5);
    EXPECT_FALSE(reads("订单结算"));
    EXPECT_EQ(newOrders().size(), 1);
}

TEST_F(SettlementTest, aRefusalIsToldThoughTheQuestionIsStillFading)
{
    settle("lin", { { Shirt } });
    shop.on("submit_order_flow").drop();
    press("提交订单");
    press("确定");

    shop.on("submit_order_flow").error(1, "库存不足");
    press("提交订单");
    // The refusal comes while the question is still fading out, and a second alert has to appear
    // all the same.
    withInstantReplies([] { tap("再次提交"); });
    EXPECT_TRUE(comesToRead("库存不足"));
}

TEST_F(SettlementTest, afterALostBuyNowOfWhatIsAlsoInTheCartAnotherTapOnlyAsks)
{
    fill("lin", { { Shirt } });
    // Buy-now and the cart hold the same shirt. After the lost answer the reload looks just like
    // before, so comparing contents can't show that the order exists; the screen has to remember
    // its doubt and ask.
    change("lin", [](auto &lin) { lin.cart.buyNow = sampleshop::CartLine { Shirt }; });
    push(screens().settlement("0"));
    rest();
    submitInVain();
    press("提交订单");
    EXPECT_TRUE(reads("可能重复提交"));
    savePicture("settlement-in-doubt");
    press("取消");
    EXPECT_EQ(newOrders().size(), 1);
}

TEST_F(SettlementTest, aSplitOrderIsPaidThoughTheBalanceHasCoveredOneParcel)
{
    change("lin", [](auto &lin) {
        lin.settlement.terms[0].isSplit = true;
        lin.settlement.terms[0].cash = 80'00;
    });
    settle("lin", { { Shirt }, { Book } });
    press("提交订单");
    // 79.00 + 22.80 + 5.00 for splitting = 106.80, less 80.00 from the balance. The 80.00 covers
    // the shirt's parcel, and the page must still pay for the other.
    EXPECT_TRUE(reads("￥26.80"));
    tap("立即支付");
    payInPage();
    const QList<sampleshop::Package> packages = newOrders().value(0).packages;
    ASSERT_EQ(packages.size(), 2);
    for (const sampleshop::Package &package : packages)
        EXPECT_EQ(package.state, OrderState::InPreparation);
    // Down by the 80.00 from 128.50; the rest went through the payment page.
    EXPECT_EQ(shop.customer("lin").cash, 48'50);
}

TEST_F(SettlementTest, onlyWhatIsPaidIsCalledPaid)
{
    const struct {
        QList<sampleshop::CartLine> goods;
        qsizetype cancelledCount;
        QString summary;
    } cases[] = { { { { Shirt } }, 1, "订单已取消" }, { { { Shirt }, { Pillow } }, 1, "部分订单已取消" } };
    for (const auto &each : cases) {
        settle("lin", each.goods);
        press("提交订单");
        tap(each.goods.size() == 1 ? "立即支付" : "合并付款");
        ASSERT_TRUE(comesToRead("还需支付"));
        // The first cancelledCount packages are cancelled and the others paid, so the second case
        // ends with the shirt cancelled and the pillow paid. The page learns of it only on coming
        // back.
        for (qsizetype index = 0; index < each.goods.size(); ++index) { // On another device.
            const sampleshop::Package package = newOrders()[0].packages[index];
            shop.withWorld([&](sampleshop::World &world) {
                sampleshop::Customer &lin = *world.findCustomer("lin");
                const auto objection = index < each.cancelledCount
                    ? cancelOrder(world, lin, package.id)
                    : payOrder(world, lin, package.id, package.payable());
                // An empty objection means that the shop has carried the step out.
                ASSERT_EQ(objection, QString());
            });
        }
        goBack();
        rest();
        EXPECT_TRUE(reads(each.summary) && reads("无需支付"));
        savePicture("submitted-and-cancelled");
        VLUIUtils::selectedTab()->popToRoot(ui::Animated::No);
    }
}

TEST_F(SettlementTest, aLostAnswerClosesThePasswordPanelAndLoadsAgain)
{
    change("lin", [](auto &lin) {
        lin.security.paymentPassword = "pay4711";
        lin.settlement.terms[0].cash = 10'00;
    });
    settle("lin", { { Shirt } });
    // Nothing reaches the shop, but the app can't know that and has to treat the order as
    // doubtful.
    shop.on("submit_order_flow").drop();
    press("提交订单");
    typeInto("请输入支付密码", "pay4711");
    press("确定");
    EXPECT_TRUE(comesToReadPart("订单可能已经提交"));
    press("确定");
    EXPECT_FALSE(hasPanel());
    // One load for opening and one after the alert. 79.00 less the 10.00 from the balance is still
    // to pay, as no order was placed.
    EXPECT_EQ(sent("get_order_flow").size(), 2);
    EXPECT_TRUE(reads("￥69.00"));

    press("提交订单");
    // The way to the security centre has to take the password panel down with it.
    press("去设置 >");
    EXPECT_TRUE(reads("安全中心"));
    EXPECT_FALSE(hasPanel());
}

TEST_F(SettlementTest, afterARefusalAnOrderThatHasChangedIsShownAndSaid)
{
    change("lin", [](auto &lin) {
        lin.security.paymentPassword = "pay4711";
        lin.settlement.terms[0].cash = 10'00;
    });
    // The cases build on each other: a balance of 4.00 leaves 79.00 - 4.00 = 75.00, and with two
    // shirts 158.00 - 4.00 = 154.00.
    const struct {
        std::function<void(sampleshop::Customer &)> change;
        QString sum;
    } cases[] = {
        { [](auto &lin) { lin.cash = 4'00; }, "￥75.00" },
        { [](auto &lin) {
             lin.cart.lines = { { Shirt, 2 } };
         },
            "￥154.00" },
    };
    settle("lin", { { Shirt } });
    for (const auto &each : cases) {
        press("提交订单");
        typeInto("请输入支付密码", "wrong");
        press("确定");
        EXPECT_TRUE(hasPanel()) << "Only the password was wrong.";

        // The refusal reads just like the one before. What closes the panel is the change that the
        // following load reveals.
        shop.on("submit_order_flow").error(1, "支付密码错误");
        change("lin", each.change);
        press("确定");
        EXPECT_FALSE(hasPanel());
        press("确定");
        EXPECT_TRUE(reads(each.sum));
    }
    EXPECT_TRUE(newOrders().isEmpty());
}

TEST_F(SettlementTest, whoComesBackFromASecondSettlementIsToldThatItHasReplacedTheFirst)
{
    settle("lin", { { Book } });
    open("product://pid=" + QString::number(Shirt));
    rest();
    press("立即购买");
    // The second settlement has shown nothing before, so it has nothing to compare with and may
    // not give the notice.
    EXPECT_FALSE(reads("订单内容有变化，请核对后再提交"));
    // One step back to the product, one to the first settlement, which loads again and finds the
    // shirt where the book was.
    goBack();
    goBack();
    rest();
    EXPECT_TRUE(reads("订单内容有变化，请核对后再提交"));
    EXPECT_TRUE(reads("￥79.00"));
}

TEST_F(SettlementTest, aPasswordThatIsCorrectedWhileTheOrderLoadsAnewPaysOnlyWhatWasShown)
{
    // Both rounds follow the same steps; only whether the sum changes during the load decides
    // between the notice and an order.
    for (const bool changes : { true, false }) {
        change("lin", [](auto &lin) {
            lin.security.paymentPassword = "pay4711";
            lin.cash = 10'00;
            lin.settlement.terms[0].cash = 10'00;
        });
        settle("lin", { { Shirt } });
        press("提交订单");
        typeInto("请输入支付密码", "pay471");
        // The refusal makes the screen load the order again. Holding that load gives time to
        // correct the password while the sum on the screen is no longer certain.
        auto reload = shop.on("get_order_flow").hold().always();
        tap("确定");
        ASSERT_TRUE(comesToRead("支付密码错误"));
        ASSERT_TRUE(eventually([&] { return reload.hits() == 1; }));
        if (changes)
            change("lin", [](auto &lin) { lin.cash = 4'00; }); // The goods stay, the sum doesn't.
        // Six bullets for the six characters typed; the 1 completes the password.
        tap("••••••");
        type("1");
        tap("确定");
        for (int impatientTap = 0; impatientTap < 3; ++impatientTap)
            ui::Customer::tapAgain();
        reload.release();
        rest();
        // The load after the refusal and one more. The impatient taps may add none.
        EXPECT_EQ(reload.hits(), 2);
        // always() would otherwise hold the loads of the next round too.
        shop.clearFaults();
        EXPECT_FALSE(hasPanel());
        EXPECT_EQ(reads("订单内容有变化，请核对后再提交"), changes);
        EXPECT_EQ(newOrders().size(), changes ? 0 : 1);
        if (changes)
            press("确定");
        VLUIUtils::selectedTab()->popToRoot(ui::Animated::No);
    }
}

TEST_F(SettlementTest, aLinkThatComesDuringASubmissionWaitsUntilTheSuccessHasBeenRead)
{
    settle("lin", { { Shirt } });
    auto answer = shop.on("submit_order_flow").hold();
    tap("提交订单");
    // The link has to arrive after the submission has left, so the test waits for the shop to have
    // it.
    ASSERT_TRUE(eventually([&] { return answer.hits() == 1; }));
    open("product://pid=" + QString::number(Book));
    answer.release();
    rest();
    // The success comes first, and only confirming its alert lets the link open the product.
    EXPECT_TRUE(reads("订单提交成功"));
    EXPECT_TRUE(reads("订单已提交，请到“我的订单”查看"));
    press("确定");
    EXPECT_TRUE(reads("商品详情"));
}

TEST_F(SettlementTest, twoTapsSubmitOnceAndARefusalLeavesTheScreenAsItWas)
{
    settle("lin", { { Shirt } });
    // error() applies once and hold() leaves room for the second tap. The later press then meets a
    // normal shop.
    auto refusal = shop.on("submit_order_flow").error(1, "库存不足").hold();
    tap("提交订单");
    tap("提交订单");
    refusal.release();
    rest();
    EXPECT_TRUE(reads("库存不足"));
    press("确定");
    EXPECT_EQ(sent("submit_order_flow").size(), 1);
    press("提交订单");
    EXPECT_TRUE(reads("立即支付"));
}

TEST_F(SettlementTest, anImpatientFingerPlacesNoOrderThatHasOnlyJustCome)
{
    const std::function<Ref<ui::ViewController>()> settlements[] = {
        [] { return screens().settlement("0"); },
        []() -> Ref<ui::ViewController> { return make<CheckoutViewController>("2001"); },
    };
    for (const auto &makeSettlement : settlements) {
        fill("lin", { { Pillow } });
        push(makeSettlement());
        ASSERT_TRUE(comesToRead("提交订单"));
        // Taps without the time it takes to read. A submit button that has only just appeared has
        // to ignore this, or the customer would order something unseen.
        ui::Customer::tapUnread("提交订单");
        shop.on("submit_order_flow").error(1, "库存不足");
        press("提交订单");
        EXPECT_TRUE(reads("库存不足"));
        tap("确定");
        // Closing the alert counts like a fresh appearance, so the same wait applies again.
        ui::Customer::tapUnread("提交订单"); // It may be another order now.
        rest();
        EXPECT_TRUE(newOrders().isEmpty());
        press("提交订单");
        EXPECT_EQ(newOrders().size(), 1);
        VLUIUtils::selectedTab()->popToRoot(ui::Animated::No);
    }
}

TEST_F(SettlementTest, aFailedLoadHidesTheOldTotalsUntilARetry)
{
    settle("lin", { { Shirt } });
    toggleTotals();
    ASSERT_TRUE(reads("商品总金额:"));
    shop.on("get_order_flow").status(503);
    // Leaving and coming back makes the settlement load again, and this load fails.
    push(blankScreen("别处"));
    goBack();
    rest();
    EXPECT_FALSE(reads("提交订单"));
    savePicture("settlement-failed");

    shop.fillCart("lin", { { Shirt, 2 } });
    press("刷新一下");
    press("确定"); // The order has changed.
    // Exactly one button: the retry may not leave an old bar under the new one. The opened totals
    // are closed as well.
    EXPECT_EQ(texts().count("提交订单"), 1);
    EXPECT_TRUE(reads("￥158.00"));
    EXPECT_FALSE(reads("商品总金额:"));
    choose("支付方式"); // No dimming is left over the rows.
    EXPECT_TRUE(reads("付款方式"));
}

TEST_F(SettlementTest, withTheShopGoneNothingIsSubmittedUntilItIsBack)
{
    settle("lin", { { Shirt } });
    // A stopped shop can't have received anything, unlike with drop() or hangUp(). The next press
    // therefore submits at once, without asking about a double order.
    shop.stop();
    press("提交订单");
    skipTime(3);
    shop.start();
    press("提交订单");
    EXPECT_EQ(newOrders().size(), 1) << "Nothing had left, so nothing is in doubt.";
}

TEST_F(SettlementTest, onlyTheNewestLoadIsDrawn)
{
    fill("lin", { { Shirt } });
    // The first load is marked by a false sum and held back. Returning to the screen starts a
    // second one, which is drawn first; the late reply must then be thrown away.
    auto first = shop.on("get_order_flow").set("/payable_amount", "\"1.00\"").hold();
    push(screens().settlement("0"));
    ASSERT_TRUE(eventually([&] { return first.hits() == 1; }));
    push(blankScreen("别处"));
    goBack();
    ASSERT_TRUE(comesToRead("提交订单"));
    first.release();
    rest();
    EXPECT_FALSE(reads("￥1.00"));
}

TEST_F(SettlementTest, withNothingToSettleOnlyThisScreenCloses)
{
    fill("lin", { { Shirt } });
    shop.on("get_order_flow").set("/order_list", "[]");
    push(screens().settlement("0"));
    rest();
    EXPECT_TRUE(reads("没有可结算的商品"));
    EXPECT_FALSE(reads("提交订单"));
    // Another screen now lies on top when the empty settlement closes itself. It has to take
    // itself out of the stack and not simply pop the top; the root and 别处 remain.
    push(blankScreen("别处"));
    skipTime(2.5);
    EXPECT_TRUE(reads("别处"));
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 2);
}

TEST_F(SettlementTest, buyNowOpensItAndThePartnersRefusalCanBeMended)
{
    fill("new", {});
    open("product://pid=1509");
    rest();
    press("立即购买");
    UserDefaults::set("ZUDA_ID", "7777"); // The panels go by the constant.
    press("去设置");
    press("新增收货地址");
    typeAddress();
    EXPECT_TRUE(reads("收货人：新朋友"));
    // The stored 7777 has not found its way into the request.
    EXPECT_EQ(lastRequest("save_address").value("shop_id"), "6666");
}

TEST_F(SettlementTest, theSubmittedPagePaysWhatIsOwedOnline)
{
    const auto order = [](const QByteArray &id, const QByteArray &amount, const QByteArray &way) -> QByteArray {
        return R"({"parent_order_id":")" + id + R"(","order_payable_amount":")" + amount + R"(","pay_type_name":")"
            + way + R"("})";
    };
    const QByteArray online = "网上支付", cash = "货到付款";
    // 167772.17 is 16777217 hundredths, the first whole number that a float can't hold, and the
    // long id is beyond a double's exact range, so both must survive as they are. Adding 0.01
    // gives 167772.18. Orders paid on delivery or owing 0.00 stay out of the payment request, and
    // the others go in ascending order of their ids. The last two cases expect no request at all.
    const struct {
        QByteArrayList orders;
        QString summary, sum, button, orderInfo;
    } cases[] = {
        { { order("98765432109876543", "167772.17", online), order("2", "5", cash), order("3", "0.01", online) },
            "共合并2笔网上支付订单", "￥167772.18", "合并付款", "3,0.01;98765432109876543,167772.17" },
        { { order("1", "0.00", online), order("2", "7.50", online) }, "共合并1笔网上支付订单", "￥7.50", "立即支付",
            "2,7.50" },
        { { order("1", "5", cash), order("2", "6", cash) }, "您需向快递员支付", "￥11.00", "货到付款" },
        { { order("1", "0.00", online) }, "订单已付清", "￥0.00", "无需支付" },
    };
    logIn("lin");
    shop.on("paycenter").error(1).always();
    for (const auto &each : cases) {
        push(make<SubmitSuccessViewController>(flowFrom("{\"order_list\":[" + each.orders.join(',') + "]}")));
        EXPECT_TRUE(reads(each.summary) && reads(each.sum) && reads(each.button)) << each.summary.toStdString();
        // The position of the next request. value() gives an empty one if the tap sends nothing,
        // which matches the cases without orderInfo.
        const qsizetype before = sent("paycenter").size();
        tap(each.button);
        rest();
        EXPECT_EQ(sent("paycenter").value(before).value("order_info"), each.orderInfo);
        VLUIUtils::selectedTab()->popToRoot(ui::Animated::No);
        skipTime(3);
    }
}

TEST(SettlementRules, theTotalsListWhatCounts)
{
    // In the first case the fee of 0.50, the promotion of 0.99 and the balance of 0.5 all stay
    // out, being below 1. In the second the 8.50 and the second order's 8.00 are listed but the
    // first order's 0.50 is not, while an order's promotion shows even at 0.40. The third adds up
    // the orders' gift cards, 167772.17 + 0.01, and ignores the 1 above them. The fourth adds
    // coupon and gift card: 20 + 2 = 22.
    const struct {
        QByteArray flow;
        QString lines;
    } cases[] = {
        { R"({"bargin_total":"5","shipping_fee":"0.50","promo_discount_amount":"0.99","cust_cash_used":"0.5"})",
            "商品总金额:￥5.00" },
        { R"({"shipping_fee":"8.50","promo_discount_amount":"1.00","order_list":[
              {"order_shipping_fee":"0.50","order_promo_discount_amount":"0.40"},{"order_shipping_fee":"8.00"}]})",
            "商品总金额:￥0.00|运费:￥8.50|订单2运费￥8.00|促销:(冲抵) -￥1.00|订单1促销(冲抵) -￥0.40" },
        { R"({"coupon_number":"vlb","coupon_amount":"1","gift_card_charge":"0.30","order_list":[
              {"coupon_number":"vlb","coupon_amount":"167772.17"},{"coupon_number":"vlb","coupon_amount":"0.01"}]})",
            "商品总金额:￥0.00|礼券/礼品卡(冲抵) -￥167772.18|订单1使用礼品卡(冲抵) -￥167772.17|"
            "订单2使用礼品卡(冲抵) -￥0.01|礼品卡手续费+￥0.30" },
        { R"({"coupon_number":"q1","coupon_amount":"20","cust_cash_used":"3.00","order_list":[
              {"coupon_number":"q1"},{"coupon_number":"vlb","coupon_amount":"2","cust_cash_used":"3.00"}]})",
            "商品总金额:￥0.00|礼券/礼品卡(冲抵) -￥22.00|余额:-￥3.00|订单2使用余额-￥3.00" },
    };
    for (const auto &each : cases) {
        QStringList lines;
        // Title and value are joined without a space, so each expected piece shows the sign just
        // as the line carries it.
        for (const TotalsLine &line : totalsLinesOf(flowFrom(each.flow)))
            lines += line.title + line.value;
        EXPECT_EQ(lines.join('|'), each.lines);
    }
}

TEST(SettlementRules, onlyOwnMoneyNeedsAPasswordThatIsSetAndEnabled)
{
    // A number that begins with vlb marks a gift card, which is own money even at 0.01; the coupon
    // q1 is not. The last two cases use the balance but lack one of the two flags, and both flags
    // are needed.
    const struct {
        QByteArray uses;
        QByteArray isSet, isEnabled;
        bool isNeeded;
    } cases[] = {
        { R"("coupon_number":"vlb1","coupon_amount":"0.01")", "1", "1", true },
        { R"("cust_cash_used":"0.01")", "1", "1", true },
        { R"("coupon_number":"q1","coupon_amount":"5")", "1", "1", false },
        { R"("cust_cash_used":"5")", "1", "0", false },
        { R"("cust_cash_used":"5")", "0", "1", false },
    };
    for (const auto &each : cases) {
        // The flags go in as bare numbers, without quotes.
        const OrderFlowN flow = flowFrom('{' + each.uses + R"(,"is_set_payment_password":)" + each.isSet
            + R"(,"payment_password_enabled":)" + each.isEnabled + '}');
        EXPECT_EQ(SettlementRules::needsPaymentPassword(flow), each.isNeeded) << each.uses.toStdString();
    }
}
