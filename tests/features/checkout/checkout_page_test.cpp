/*
 * Drives the checkout screen as a customer would, against a sample shop that can hold, cut or
 * refuse its answers, and checks both what the screen says and what the shop has recorded. A test
 * logs a customer in, fills the cart and pushes the screen, then taps and types in its web page;
 * scripts run in the page read or change what fingers can't reach. Faults are set on a path before
 * the request they are meant for, and a held one is released once the test has seen the request
 * arrive. Since screen, page and shop answer in their own time, the tests wait for a text or a
 * request before the next step. Through most of it runs one rule: an order whose answer was lost
 * is neither placed twice nor passed over in silence.
 */
#include "base/configuration.h"
#include "base/notices.h"
#include "core/request/identity.h"
#include "device/stand_ins.h"
#include "features/checkout/h5_settlement_view_controller.h"
#include "net/cookies.h"
#include "net/reach.h"
#include "sampleshop/state/world.h"
#include "shell/app_notices.h"
#include "shell/screens.h"
#include "shell/we_chat.h"
#include "support/shop_test.h"
#include "support/web_processes.h"
#include "ui/screens/navigation_controller.h"

using namespace sampleshop;

class CheckoutTest : public ShopTest {
protected:
    static constexpr auto Page = "/m/checkout.php";
    static constexpr Id Shirt = 104201;

    // The customer and the cart are set before the screen is pushed, so that the page finds both
    // when it loads. Two shirts at ¥59.00 make the ¥118.00 that many tests below expect.
    void checkOutAs(const QString &name)
    {
        logIn(name);
        shop.fillCart(name, { { Shirt, 2 } });
        push(make<H5SettlementViewController>());
    }

    // The engine hands a script's result to a callback; await turns that into a plain return
    // value. It comes as text, so callers compare it with "false" or "0", or convert it to a
    // number.
    static QString valueInPage(const QString &script)
    {
        return await<QString>([&](auto done) { findView<ui::WebPage>()->run(script, done); });
    }

    // The cast yields null for another kind of screen. A checkout that lies below another screen
    // therefore counts as not shown.
    static bool showsCheckout() { return dynamic_cast<H5SettlementViewController *>(VLUIUtils::topScreen()); }
    // The link is put between single quotes in the script, so it must not contain one itself.
    static void followLink(const QString &link) { findView<ui::WebPage>()->run("location.href = '" + link + "'"); }
};

TEST_F(CheckoutTest, aNewcomerEntersAnAddressOrdersAndPays)
{
    checkOutAs("new");
    tapInPage("提交订单");
    ASSERT_TRUE(eventually([&] { return !shop.requests("/m/checkout/submit").isEmpty(); }));
    // The shop has been asked although there is no address yet. The page must be done with that
    // answer before it is tapped again.
    ASSERT_TRUE(eventually([] { return valueInPage("isWaiting()") == "false"; }));
    savePicture("checkout-new");
    tapInPage("告诉我们把商品送到哪里");
    ASSERT_TRUE(eventually([&] { return shop.requests("/m/checkout/regions").size() == 3; }));
    // The markup in the name has to come back as plain text: the check after saving expects the
    // "<b>" to be readable, which it wouldn't be if the page took it for a tag.
    typeInPage("姓名", "王<b>明");
    typeInPage("街道、门牌号", "长安街 1 号");
    typeInPage("11 位手机号码", "13900001111");
    ASSERT_TRUE(comesToReadPart("东城区"));
    savePicture("checkout-address");
    // The first tap on the submit button reached the shop but must not have left an order behind.
    EXPECT_TRUE(shop.orders("new").isEmpty());
    tapInPage("保存并使用");
    ASSERT_TRUE(comesToRead("王<b>明 13900001111"));

    tapInPage("提交订单");
    ASSERT_TRUE(comesToRead("还需支付"));
    // The shop gives out the number, so it is read from there. The pay centre and then the
    // checkout page beneath it must both show the same one.
    const QString number = "订单 " + idText(shop.orders("new").first().packages.first().id);
    EXPECT_TRUE(reads(number));
    goBack();
    // The page beneath has turned from a form into the state of the placed order, and payment can
    // be taken up again from it.
    ASSERT_TRUE(comesToRead("还需支付 ¥118.00"));
    EXPECT_TRUE(reads(number));
    savePicture("checkout-unpaid");
    tapInPage("去支付");
    ASSERT_TRUE(comesToRead("还需支付"));
    savePicture("pay");
    tapInPage("演示支付");
    tapInPage("立即支付");
    ASSERT_TRUE(comesToRead("支付成功"));
    savePicture("pay-demo");
    const QList<Order> orders = shop.orders("new");
    // Two submissions and two visits to the pay centre must have led to a single order.
    ASSERT_EQ(orders.size(), 1);
    EXPECT_EQ(orders[0].address.street, "长安街 1 号");
    EXPECT_EQ(orders[0].packages[0].state, OrderState::InPreparation);

    goBack();
    EXPECT_TRUE(comesToRead("订单已付款"));
    savePicture("checkout-placed");
}

TEST_F(CheckoutTest, whoHasPaidIsNotAskedToPayAgainWhileTheShopDoesNotAnswer)
{
    // The misfortune strikes between the successful payment and the return, so it hits the
    // checkout page just when that asks how the order stands.
    const auto payAndReturn = [&](const std::function<void()> &misfortune) {
        checkOutAs("lin");
        tapInPage("提交订单");
        tapInPage("演示支付");
        tapInPage("立即支付");
        ASSERT_TRUE(comesToRead("支付成功"));
        misfortune();
        goBack();
    };
    // This question gets no answer, so the page can't know of the payment. It must admit that and
    // offer another look, not a second payment; the next question is answered again.
    payAndReturn([&] { shop.on("/m/checkout/placed").drop(); });
    ASSERT_TRUE(comesToRead("网络连接失败，请稍后重试"));
    savePicture("checkout-unknown");
    EXPECT_FALSE(reads("去支付"));
    tapInPage("刷新付款状态");
    EXPECT_TRUE(comesToRead("订单已付款"));

    // Here the shop does answer, but no longer knows the customer, so the page can just point to
    // the list of orders.
    payAndReturn([&] { shop.expireSessions(); });
    EXPECT_TRUE(comesToRead("登录已失效，请到“我的订单”查看"));
}

TEST_F(CheckoutTest, ofAnOrderThatIsPartlyCancelledOnlyTheRestIsCalledPaid)
{
    logIn("lin");
    shop.fillCart("lin", { { Shirt }, { 1610 } });
    push(make<H5SettlementViewController>());
    tapInPage("提交订单");
    ASSERT_TRUE(comesToRead("还需支付"));
    // The packages are copied before the world changes below, so ids and amounts stay those of the
    // order as it was placed.
    const QList<Package> packages = shop.orders("lin").last().packages;
    ASSERT_EQ(packages.size(), 2);
    shop.withWorld([&](World &world) { // On another device.
        Customer &lin = *world.findCustomer("lin");
        // An empty text means that the step succeeded. One package is cancelled and the other paid
        // while the pay centre is still open, so the checkout page learns of both on return.
        ASSERT_EQ(cancelOrder(world, lin, packages[0].id), QString());
        ASSERT_EQ(payOrder(world, lin, packages[1].id, packages[1].payable()), QString());
    });
    goBack();
    ASSERT_TRUE(comesToRead("订单已付款"));
    EXPECT_TRUE(reads("订单 " + idText(packages[1].id)));
}

TEST_F(CheckoutTest, behindAStalledShopThePagesWaitAndThenSaySo)
{
    // Taps the button twice while the answer is held: the first tap must show that the page waits,
    // the second must send nothing. The counts of one hit and one request prove it, so each path
    // can be stalled just once in a test.
    const auto stall = [&](const char *path, const QString &button, const QString &words) {
        Fault stalled = shop.on(path).hold();
        // Shortens the time after which the page gives up waiting. The variable goes with its
        // page, so it is set anew for each page that is stalled.
        findView<ui::WebPage>()->run("patience = 3000");
        tapInPage(button);
        ASSERT_TRUE(comesToRead("请稍候"));
        savePicture("page-waiting");
        tapInPage(button);
        ASSERT_TRUE(comesToReadPart(words));
        savePicture("page-unanswered");
        EXPECT_FALSE(reads("请稍候"));
        EXPECT_EQ(stalled.hits(), 1);
        EXPECT_EQ(shop.requests(path).size(), 1);
        stalled.release();
    };
    checkOutAs("lin");
    ASSERT_TRUE(comesToReadPart("提交订单"));
    stall("/m/checkout/submit", "提交订单", "订单可能已经提交");

    const Package package = shop.orders("lin").last().packages.first();
    // The link carries the package's number and the amount due in yuan, with a comma between them.
    open("paycenter://" + idText(package.id) + ',' + yuanText(package.payable()));
    ASSERT_TRUE(comesToRead("还需支付"));
    stall("/m/pay_way.php", "立即支付", "没有收到回复");
    // With the stall released, the same button works again: the unanswered attempt must not have
    // locked the page.
    tapInPage("立即支付");
    EXPECT_TRUE(comesToRead("确认付款"));
}

TEST_F(CheckoutTest, orderingAgainAfterALostAnswerLeadsToTheOrderThatWasPlaced)
{
    const qsizetype before = shop.orders("lin").size();
    shop.on("/m/checkout/submit").cut(5); // The engine itself may repeat only one that got no byte at all.
    logIn("lin");
    shop.fillCart("lin", { { Shirt, 2 } });
    // A purchase that goes past the cart. The shirts in the cart aren't part of it, so their line
    // must still be there at the end; if the repeated submission had ordered the cart instead, it
    // would be gone.
    shop.withWorld([](World &world) { world.findCustomer("lin")->cart.buyNow = CartLine { 1402, 1 }; });
    push(make<H5SettlementViewController>());
    tapInPage("提交订单");
    ASSERT_TRUE(comesToReadPart("订单可能已经提交"));

    // Even if the cart's settlement has begun elsewhere meanwhile.
    shop.withWorld([](World &world) { world.findCustomer("lin")->settlement.isPlaced = false; });
    tapInPage("提交订单");
    ASSERT_TRUE(comesToRead("还需支付"));
    EXPECT_TRUE(comesToRead("订单 " + idText(shop.orders("lin").last().id)));
    // The second submission must have been recognised as the first one repeated, so there is one
    // order more than before, not two.
    EXPECT_EQ(shop.orders("lin").size(), before + 1);
    EXPECT_EQ(shop.cart("lin").size(), 1);
}

TEST_F(CheckoutTest, aFormWithoutAnyAnswerPlacesOneOrderWhoeverRepeatsIt)
{
    const qsizetype before = shop.orders("lin").size();
    shop.on("/m/checkout/submit").hangUp();
    checkOutAs("lin");
    tapInPage("提交订单");
    const auto isToldToLook = [] { return !texts().filter("订单可能已经提交").isEmpty(); };
    // Either the engine has repeated the form by itself and the pay centre is open, or the page
    // reports the doubt. Both are right, so the test waits for whichever comes.
    ASSERT_TRUE(eventually([&] { return !showsCheckout() || isToldToLook(); }));
    if (showsCheckout()) // The engine repeats it only on a connection that it has used before.
        tapInPage("提交订单");
    EXPECT_TRUE(comesToRead("还需支付"));
    EXPECT_EQ(shop.orders("lin").size(), before + 1);
}

TEST_F(CheckoutTest, whatIsChosenOnThePageGoesIntoTheOrder)
{
    shop.withWorld([](World &world) {
        // Amounts are whole numbers of fen, with the digit separator where the yuan end: 10'00 is
        // 1000 fen, or ¥10.00.
        world.findCustomer("lin")->coupons = { { "C1", "新人礼券", 10'00, 0, {}, 0, world.now() + Day } };
    });
    checkOutAs("lin");
    ASSERT_TRUE(comesToRead("1 张可用"));
    tapInPage("礼券");
    savePicture("checkout-coupons");
    // The gap between the amount and the name is a full-width space, as in the page's own text.
    tapInPage("¥10.00　新人礼券");
    ASSERT_TRUE(comesToRead("已用 1 张 -¥10.00"));
    tapInPage("发票");
    tapInPage("开发票");
    ASSERT_TRUE(comesToRead("个人 · 明细"));
    savePicture("checkout");
    tapInPage("付款");
    tapInPage("部分地区支持");
    // Waits until the page has taken over the new way to pay; a submission before that might still
    // carry the old one.
    ASSERT_TRUE(ceasesToRead("网上支付"));
    tapInPage("提交订单");

    ASSERT_TRUE(comesToRead("订单已提交"));
    EXPECT_TRUE(showsCheckout()); // Nothing is to be paid now.
    const Package package = shop.orders("lin").last().packages.first();
    EXPECT_EQ(package.couponValue, 10'00);
    EXPECT_EQ(package.terms.invoice.title, "个人");
    EXPECT_EQ(package.terms.payment, Payment::OnDelivery);
    open("order://id=" + idText(package.id));
    EXPECT_TRUE(comesToRead("礼券冲抵"));
}

TEST_F(CheckoutTest, giftCardsAndBalancePayAsFarAsNeededAndANoteGoesAlong)
{
    logIn("lin");
    shop.fillCart("lin", { { Shirt, 3 } });
    push(make<H5SettlementViewController>());
    // Three shirts cost ¥177.00. The gift cards give all of their ¥160.00, and the balance of
    // ¥128.50 gives just the ¥17.00 that are left.
    tapInPage("可用 ¥160.00");
    tapInPage("使用礼品卡");
    ASSERT_TRUE(comesToRead("已用 -¥160.00"));
    tapInPage("可用 ¥128.50");
    tapInPage("使用账户余额");
    ASSERT_TRUE(comesToRead("¥ 0.00"));
    tapInPage("选填");
    // The "&" and "=" would split the field in two if the page sent the note without encoding it.
    typeInPage("50 字以内", "放门口 & a=b");
    tapInPage("保存留言");
    ASSERT_TRUE(comesToRead("放门口 & a=b"));
    savePicture("checkout-own-money");
    // Takes everything after the first "商品金额 " and compares its beginning, so texts further down
    // don't matter. The sum must work out: 177.00 + 0.00 - 160.00 - 17.00 = 0.00.
    const QString sums = texts().join(' ').section("商品金额 ", 1);
    EXPECT_TRUE(sums.startsWith("¥177.00 运费 +¥0.00 礼品卡 -¥160.00 账户余额 -¥17.00 实付款 ¥ 0.00"))
        << qPrintable(sums);
    tapInPage("提交订单");

    ASSERT_TRUE(comesToRead("订单已付款"));
    const Package package = shop.orders("lin").last().packages.first();
    // As nothing remains to be paid, the order goes straight into preparation without a visit to
    // the pay centre.
    EXPECT_EQ(package.state, OrderState::InPreparation);
    EXPECT_EQ(package.terms.note, "放门口 & a=b");
    // The balance loses only what the gift cards left open: 12850 - (17700 - 16000) = 11150 fen.
    EXPECT_EQ(shop.customer("lin").cash, 128'50 - (package.cost() - 160'00));
    open("order://id=" + idText(package.id));
    EXPECT_TRUE(comesToRead("礼品卡冲抵"));
}

TEST_F(CheckoutTest, giftCardsAndACouponTakeEachOthersPlaceAndOwnMoneyNeedsThePassword)
{
    shop.withWorld([](World &world) {
        Customer &lin = *world.findCustomer("lin");
        lin.coupons = { { "C1", "新人礼券", 10'00, 0, {}, 0, world.now() + Day } };
        lin.security.paymentPassword = "pay4711";
    });
    const qsizetype before = shop.orders("lin").size();
    // The cards hold ¥160.00, but no more than the order's ¥118.00 is taken from them.
    const auto useGiftCards = [] {
        tapInPage("可用 ¥160.00");
        tapInPage("使用礼品卡");
        ASSERT_TRUE(comesToRead("已用 -¥118.00"));
    };
    checkOutAs("lin");
    useGiftCards();
    tapInPage("礼券");
    tapInPage("¥10.00　新人礼券");
    // The coupon has pushed the gift cards out: 118.00 - 10.00 = 108.00. With both in use there
    // would be nothing left to pay.
    ASSERT_TRUE(comesToRead("¥ 108.00"));
    useGiftCards();
    // Using the cards again frees the coupon, which is why the order at the end must have a coupon
    // value of 0.
    EXPECT_TRUE(reads("1 张可用"));

    tapInPage("提交订单");
    // One character short of the password. The refusal must leave no order and let the customer
    // try again in the same place.
    typeInPage("使用礼品卡或余额时需要", "pay471");
    savePicture("checkout-password");
    tapInPage("确定");
    ASSERT_TRUE(comesToRead("支付密码错误"));
    EXPECT_EQ(shop.orders("lin").size(), before);
    typeInPage("使用礼品卡或余额时需要", "pay4711");
    tapInPage("确定");
    ASSERT_TRUE(comesToRead("订单已付款"));
    EXPECT_EQ(shop.orders("lin").last().sum(&Package::couponValue), 0);
}

TEST_F(CheckoutTest, anOrderThatHasChangedIsShownBeforeItIsPlaced)
{
    const auto changeLin = [&](const std::function<void(Customer &)> &change) {
        shop.withWorld([&](World &world) { change(*world.findCustomer("lin")); });
    };
    const auto submit = [] {
        tapInPage("提交订单");
        typeInPage("使用礼品卡或余额时需要", "pay4711");
        tapInPage("确定");
    };
    changeLin([](Customer &lin) {
        lin.security.paymentPassword = "pay4711";
        // Ten yuan of the balance are in use from the start, so the page opens with 118.00 - 10.00
        // = 108.00 and asks for the password.
        lin.settlement.terms[0].cash = 10'00;
    });
    const qsizetype before = shop.orders("lin").size();
    checkOutAs("lin");
    ASSERT_TRUE(comesToRead("¥ 108.00"));
    // The cart grows by a product for ¥79.00 behind the page's back. The order now comes to 118.00
    // + 79.00 - 10.00 = 187.00, which the customer hasn't seen yet.
    changeLin([](Customer &lin) { lin.cart.lines.append({ 1043 }); });
    submit();
    ASSERT_TRUE(comesToRead("订单内容有变化，请核对后再提交"));
    savePicture("checkout-changed");
    EXPECT_TRUE(reads("¥ 187.00"));
    // The password was given for the old sum, so its dialog must be gone; the second submission
    // enters it again for the new one.
    EXPECT_FALSE(reads("输入支付密码"));
    EXPECT_EQ(shop.orders("lin").size(), before);

    submit();
    ASSERT_TRUE(comesToRead("还需支付"));
    EXPECT_EQ(shop.orders("lin").last().sum(&Package::payable), 187'00);
}

TEST_F(CheckoutTest, anImpatientFingerOrdersAndPaysOnlyWhatHasBeenInSightForASecond)
{
    // Taps one spot over and over until a form is sent, then checks how old the page was at that
    // moment. It taps by position and not by text, so that early taps meet whatever lies there.
    const auto tapUntilItSends = [](const QString &button) {
        const auto edge = [&](const char *name) {
            return valueInPage("document.querySelector('" + button + "').getBoundingClientRect()." + name).toDouble();
        };
        // Listens in the capture phase, before the page's own handlers on the form. The "||="
        // keeps the time of the first submission if there are more.
        valueInPage("sent = 0; document.addEventListener('submit', () => sent ||= performance.now(), true)");
        const QPointF place = findView<ui::WebPage>()->convert(QPointF(edge("left") + 10, edge("top") + 10));
        EXPECT_TRUE(eventually([&] {
            tapAt(place);
            return valueInPage("sent") != "0";
        }));
        // Both times count in milliseconds from the start of the navigation, so their difference
        // is the age of the page since its first byte came. For example, sent at 1450 with a first
        // byte at 300 gives 1150, which passes.
        const QString sinceItCame = "sent - performance.getEntriesByType('navigation')[0].responseStart";
        EXPECT_GE(valueInPage(sinceItCame).toDouble(), 1000) << button.toStdString();
    };
    for (int visit = 0; visit < 2; ++visit) { // The first page of all is a slow one.
        checkOutAs("lin");
        ASSERT_TRUE(comesToRead("¥ 118.00"));
    }
    tapUntilItSends(".bar .button");
    ASSERT_TRUE(comesToRead("立即支付"));
    tapUntilItSends("form .button");
    ASSERT_TRUE(comesToRead("确认付款"));
    tapUntilItSends("form .button");
    EXPECT_TRUE(comesToRead("支付成功"));
}

TEST_F(CheckoutTest, theSecondOfTwoQuickTapsOrdersNothingThatHasOnlyJustCome)
{
    // A fixed point, so that the second tap lands where the first one did, whatever has appeared
    // there meanwhile.
    constexpr QPointF SubmitButton { 262, 543 };
    const std::function<void()> firstTaps[] = {
        [&] {
            shop.withWorld([](World &world) { world.findCustomer("lin")->cart.lines.append({ 1043 }); });
            tapInPage("提交订单");
            ASSERT_TRUE(comesToRead("¥ 197.00"));
        },
        [] { // On a button that lay over that one.
            tapInPage("选填");
            typeInPage("50 字以内", "放门口");
            tapInPage("保存留言");
            ASSERT_TRUE(comesToRead("放门口"));
        },
    };
    for (const auto &tapFirst : firstTaps) {
        checkOutAs("lin");
        ASSERT_TRUE(comesToRead("¥ 118.00"));
        const qsizetype before = shop.orders("lin").size();
        // The long pause keeps the page's guard up however slowly the test runs. A click's detail
        // is 0 when a script made it and at least 1 for a real tap, so taps counts just what came
        // from the finger.
        valueInPage("pause = 60000; taps = 0; addEventListener('click', event => taps += event.detail, true)");
        tapFirst();
        ASSERT_TRUE(eventually([&] { // A page drops touches until it has been drawn.
            tapAt(SubmitButton);
            return valueInPage("taps") != "0";
        }));
        // Gives an order that was wrongly sent the time to reach the shop before the orders are
        // counted.
        runFor(0.3);
        EXPECT_EQ(shop.orders("lin").size(), before);

        // The counter-check: with the guard down, the same tap at the same point does order.
        // Without it the test would also pass if the point missed the button.
        valueInPage("pause = 0");
        tapAt(SubmitButton);
        EXPECT_TRUE(comesToRead("还需支付"));
        VLUIUtils::selectedTab()->popToRoot();
    }
}

TEST_F(CheckoutTest, thePageGoesWithItsCustomer)
{
    checkOutAs("lin");
    ASSERT_TRUE(comesToReadPart("林小满"));
    // The submission is under way for one customer when another takes over, so its outcome is
    // still open at the change.
    Fault slow = shop.on("/m/checkout/submit").hold();
    tapInPage("提交订单");
    ASSERT_TRUE(eventually([&] { return slow.hits() == 1; }));
    logIn("new");
    notify(AppNotice::customerDidChange);
    waitForReplies();
    const Impatience soon(1);
    // The doubt belongs to the customer who has left; the new one must not hear of it, nor see the
    // other's name.
    EXPECT_FALSE(comesToReadPart("可能已经提交"));
    EXPECT_FALSE(showsCheckout());
    EXPECT_TRUE(texts().filter("林小满").isEmpty());
}

TEST_F(CheckoutTest, thePageAsksForALoginAndLoadsAgainOrCloses)
{
    // Fills the cart without logging in, so the page is refused and the login appears over it.
    shop.fillCart("lin", { { Shirt, 1 } });
    push(make<H5SettlementViewController>());
    ASSERT_TRUE(eventually([] { return VLTabBarController::current()->presented(); }));
    // Whoever declines to log in has no use for the page, so closing the login must close the
    // checkout too.
    goBack();
    ASSERT_TRUE(eventually([] { return !showsCheckout(); }));

    skipAnimations();
    // The screen beneath must have its bar back after the checkout has gone.
    EXPECT_FALSE(VLUIUtils::topScreen()->isBarHidden());
    push(make<H5SettlementViewController>());
    ASSERT_TRUE(eventually([] { return VLTabBarController::current()->presented(); }));
    typeLogin("lin", "velora1");
    EXPECT_TRUE(comesToReadPart("提交订单"));
}

TEST_F(CheckoutTest, aLapsedLoginHidesNoOrderWhoseAnswerWasLost)
{
    const auto submitAfterLapse = [&] {
        ASSERT_TRUE(comesToReadPart("提交订单"));
        shop.expireSessions();
        tapInPage("提交订单");
        ASSERT_TRUE(eventually([] { return VLTabBarController::current()->presented(); }));
    };
    checkOutAs("lin");
    submitAfterLapse();
    waitForReplies();
    // A submission refused for want of a login has ordered nothing, so there is no doubt to speak
    // of.
    EXPECT_TRUE(texts().filter("可能已经提交").isEmpty());
    typeLogin("lin", "velora1");
    // The second request is the page loading again by itself after the login.
    ASSERT_TRUE(eventually([&] { return shop.requests(Page).size() == 2; }));

    // Now an answer is really lost, and the lapse that follows must not wipe out the doubt: the
    // refusal concerns the later submission and says nothing about the earlier one.
    shop.on("/m/checkout/submit").cut(5);
    tapInPage("提交订单");
    ASSERT_TRUE(comesToReadPart("没有收到回复"));
    submitAfterLapse();
    EXPECT_TRUE(comesToRead("订单可能已经提交，请到“我的订单”查看"));
}

TEST_F(CheckoutTest, whoHasLoggedInOnAnotherScreenSinceThePageAskedIsNotAskedAgain)
{
    checkOutAs("lin");
    ASSERT_TRUE(comesToReadPart("提交订单"));
    shop.expireSessions();
    Fault refusal = shop.on("/m/checkout/submit").hold();
    tapInPage("提交订单");
    // The refusal must have been made under the lapsed session before the login below starts a new
    // one.
    ASSERT_TRUE(eventually([&] { return refusal.hits() == 1; }));
    open("myorder://");
    // The refusal reaches the checkout while it is covered and the other screen is already asking
    // for the login. One login has to serve both.
    refusal.release();
    typeLogin("lin", "velora1");
    ASSERT_TRUE(comesToRead("我的订单"));
    waitForReplies();
    goBack();
    // On return the page loads once more with the new session instead of asking for another login.
    ASSERT_TRUE(eventually([&] { return shop.requests(Page).size() == 2; }));
    EXPECT_TRUE(comesToReadPart("提交订单"));
    EXPECT_FALSE(VLTabBarController::current()->presented());
}

TEST_F(CheckoutTest, thePagesErrorClosesTheScreenWithItsMessage)
{
    // This cookie fits the shop's host, so it would go along with the page's request if cookies
    // from before were kept.
    net::Cookies::set(QNetworkCookie::parseCookies("old=1; domain=127.0.0.1; path=/").first());
    logIn("new");
    push(make<H5SettlementViewController>(""));
    EXPECT_TRUE(comesToRead("没有可结算的商品"));
    EXPECT_FALSE(showsCheckout());
    // An empty shop id is sent as "0".
    EXPECT_EQ(lastRequest(Page).value("shop_id"), "0");
    EXPECT_FALSE(lastRequest(Page).headers.contains("cookie"));
}

TEST_F(CheckoutTest, aSecureCheckoutAddressIsLoadedAndItsFailureCanBeRetried)
{
    const auto useAddress = [](const QString &address) {
        Configuration::overlay(
            Value::dictionary({ { "server", Value::dictionary({ { Prefix::Checkout, address } }) } }));
        // The prefixes are set up again so that the changed configuration takes effect.
        Utilities::setupPrefixsWith({});
    };
    useAddress("https://127.0.0.1:2/m/checkout.php");
    checkOutAs("lin");
    ASSERT_TRUE(comesToRead("刷新一下"));
    savePicture("checkout-failed");
    EXPECT_TRUE(showsCheckout());

    // The retry must use the address as it is now, not the one that the screen was opened with.
    useAddress(shop.address(Page));
    tap("刷新一下");
    ASSERT_TRUE(comesToReadPart("提交订单"));
    EXPECT_TRUE(ceasesToRead("刷新一下"));

    // A failing link away from the checkout is another matter than a failing checkout: it leaves
    // no retry, the screen closes.
    followLink("https://localhost:2/elsewhere");
    EXPECT_TRUE(eventually([] { return !showsCheckout(); }));
}

TEST_F(CheckoutTest, aFailedPageLeavesAWayBackAndARetry)
{
    const std::function<void()> failures[] = {
        [&] {
            shop.on(Page).status(502);
            checkOutAs("lin");
        },
        [&] {
            Fault slow = shop.on(Page).hold();
            // The copy acts on the same fault: the request is first held, then dropped once it is
            // released. This leaves time for the tap in between.
            Fault(slow).drop();
            checkOutAs("lin");
            ASSERT_TRUE(eventually([&] { return slow.hits() == 1; }));
            // A touch while nothing has been loaded can't have ordered anything, so the error page
            // must not speak of an order.
            tapAt({ 160, 300 });
            slow.release();
        },
        [&] {
            // An answer that arrives properly but is no page counts as a failure as well.
            shop.on(Page).body(R"({"errorCode":94})");
            checkOutAs("lin");
        },
    };
    for (const auto &fail : failures) {
        fail();
        ASSERT_TRUE(comesToRead("刷新一下"));
        EXPECT_TRUE(texts().filter("提交了订单").isEmpty());
        savePicture("checkout-error-page");
        tap("刷新一下");
        ASSERT_TRUE(comesToReadPart("提交订单"));
        EXPECT_FALSE(reads("刷新一下"));
        goBack();

        // Each failure is produced a second time, to leave by the back button instead of the
        // retry.
        fail();
        ASSERT_TRUE(comesToRead("刷新一下"));
        tapPicture("nav_back");
        EXPECT_FALSE(showsCheckout());
    }
}

TEST_F(CheckoutTest, aPageThatAnotherScreenHasInterruptedLoadsAgain)
{
    Fault slow = shop.on(Page).hold();
    checkOutAs("lin");
    ASSERT_TRUE(eventually([&] { return slow.hits() == 1; }));
    // Covering the screen interrupts its loading, so the late answer is of no use and the page
    // must be fetched anew on return.
    push(blankScreen("别处"));
    slow.release();
    goBack();
    EXPECT_TRUE(comesToReadPart("提交订单"));
}

TEST_F(CheckoutTest, belowAnotherScreenThePageGoesOnAndItsLastWishWaits)
{
    // The answer arrives while a product covers the checkout. The pay centre that it leads to must
    // not open over the product, but as soon as the checkout is seen again. The last two steps
    // back leave the pay centre and the checkout for the next part.
    const auto expectPayCentreOnReturn = [](const Fault &answer) {
        ASSERT_TRUE(eventually([&] { return answer.hits() == 1; }));
        open("product://pid=1651");
        ASSERT_TRUE(comesToReadPart("珐琅铸铁锅"));
        Fault(answer).release();
        waitForReplies();
        runFor(0.5);
        EXPECT_FALSE(showsCheckout() || reads("还需支付"));
        goBack();
        EXPECT_TRUE(comesToRead("还需支付"));
        goBack();
        goBack();
    };
    checkOutAs("lin");
    Fault submission = shop.on("/m/checkout/submit").hold();
    tapInPage("提交订单");
    expectPayCentreOnReturn(submission);

    // A page that sends a form and is forwarded, as the sample shop's isn't.
    const Package package = shop.orders("lin").last().packages.first();
    const QString link = "paycenter://" + idText(package.id) + ',' + yuanText(package.payable());
    checkOutAs("lin");
    ASSERT_TRUE(comesToReadPart("提交订单"));
    Fault next = shop.on("/m/placed").body("<script>location = '" + link.toUtf8() + "'</script>", "text/html").hold();
    followLink(shop.address("/m/placed"));
    expectPayCentreOnReturn(next);
}

TEST_F(CheckoutTest, aPageThatRepeatsItsWishLetsTheCustomerOut)
{
    checkOutAs("lin");
    ASSERT_TRUE(comesToReadPart("提交订单"));
    findView<ui::WebPage>()->run("setInterval(() => location.href = 'product://pid=1651', 700)");
    ASSERT_TRUE(comesToReadPart("珐琅铸铁锅"));
    // Long enough for two more repeats, 700 ms apart, while the product covers the page. They must
    // not pile up and throw the customer forward again on return.
    runFor(1.5);
    goBack();
    EXPECT_TRUE(showsCheckout());
    goBack();
    // Just the tab's first screen is left, so the repeats have not pushed further products.
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 1);
}

TEST_F(CheckoutTest, whoLeavesDuringASubmissionHearsWhereToLook)
{
    const std::function<void()> ways[] = {
        [] { ui::Customer::pressKey(Qt::Key_Escape); },
        [] {
            // A swipe that begins at the left edge, the gesture for going back.
            ui::Customer::drag({ 5, 300 }, { 300, 300 });
        },
        [] {
            push(blankScreen("别处"));
            waitForReplies();
            VLUIUtils::selectedTab()->popToRoot();
        },
        [] { push(blankScreen("别处")); }, // The order may be placed before the page is seen again.
    };
    for (const auto &leave : ways) {
        checkOutAs("lin");
        ASSERT_TRUE(comesToReadPart("提交订单"));
        // First the same way out without an order: it must pass in silence. The message is due
        // just when a submission was still unanswered.
        leave();
        ASSERT_TRUE(eventually([] { return !showsCheckout(); }));
        waitForReplies();
        EXPECT_TRUE(texts().filter("可能已经提交").isEmpty());

        Fault slow = shop.on("/m/checkout/submit").hold();
        push(make<H5SettlementViewController>());
        tapInPage("提交订单");
        ASSERT_TRUE(eventually([&] { return slow.hits() == 1; }));
        leave();
        EXPECT_TRUE(comesToRead("订单可能已经提交，请到“我的订单”查看"));
        EXPECT_FALSE(showsCheckout());
        slow.release();
        // Lets the message disappear, or the next round would find it where it expects none.
        skipTime(5);
    }
}

TEST_F(CheckoutTest, theCartOffersNothingAgainThatMayHaveBeenOrdered)
{
    for (const bool isAnswerLost : { false, true }) {
        logIn("lin");
        shop.fillCart("lin", { { 1043, 2 } });
        // Leaving the cart's tab and returning makes it show the lines just put in.
        selectTab(Tab::Category);
        selectTab(Tab::Cart);
        waitForReplies();
        tap("去结算(2)");
        ASSERT_TRUE(comesToReadPart("提交订单"));
        if (isAnswerLost)
            shop.on("/m/checkout/submit").hangUp();
        tapInPage("提交订单");
        ASSERT_TRUE(comesToReadPart(isAnswerLost ? "没有收到回复" : "还需支付"));
        // The cart can't be fetched again, so it has nothing newer to show than the lines that
        // were ordered. It must offer a retry rather than those.
        shop.on("list_cart").status(503).always();
        VLUIUtils::selectedTab()->popToRoot();
        EXPECT_TRUE(comesToRead("刷新一下"));
        savePicture("cart-after-an-order");
        // The fault was set for good and would break the cart in the second round.
        shop.clearFaults();
    }
}

TEST_F(CheckoutTest, withoutNetworkNoOrderIsInDoubt)
{
    const qsizetype before = shop.orders("lin").size();
    checkOutAs("lin");
    ASSERT_TRUE(comesToReadPart("提交订单"));
    net::overrideReach(net::Reach::None);
    // With no network nothing leaves the device, so the page can name the cause, and leaving it
    // afterwards must raise no doubt about an order.
    tapInPage("提交订单");
    EXPECT_TRUE(comesToRead("请检查您的设备是否已经联网"));
    savePicture("checkout-offline");
    EXPECT_EQ(shop.orders("lin").size(), before);

    ui::Customer::pressKey(Qt::Key_Escape);
    ASSERT_TRUE(eventually([] { return !showsCheckout(); }));
    waitForReplies();
    EXPECT_TRUE(texts().filter("可能已经提交").isEmpty());
}

TEST_F(CheckoutTest, anOrderWhosePageIsLostIsNoFailureAndCanBeFound)
{
    const std::function<void()> losses[] = {
        [&] { // A form, as a shop's page may send that isn't the sample shop's.
            shop.on("/m/checkout/submit").hangUp();
            // Sent as a real form, the submission is a navigation of its own. When its answer is
            // lost, the whole page is lost with it, and the screen has to speak in the page's
            // place.
            findView<ui::WebPage>()->run(R"js(
                const form = document.createElement('form');
                const fields = new URLSearchParams(document.querySelector('main').dataset.caller);
                fields.append('shown', document.querySelector('[name=shown]').value);
                fields.forEach((value, name) => {
                    form.append(Object.assign(document.createElement('input'), { name, value }));
                });
                document.body.append(Object.assign(form, { method: 'post', action: 'checkout/submit' }));
                form.submit();
            )js");
        },
        [&] {
            Fault slow = shop.on("/m/checkout/submit").hold();
            tap(*findView<ui::WebPage>()); // Whoever hasn't touched the page can't have ordered.
            tapInPage("提交订单");
            ASSERT_TRUE(eventually([&] { return slow.hits() == 1; }));
            endPageProcesses();
            slow.release();
        },
    };
    for (const auto &losePage : losses) {
        const qsizetype before = shop.orders("lin").size();
        checkOutAs("lin");
        ASSERT_TRUE(comesToReadPart("提交订单"));
        // A loss during loading would be an ordinary failure, so the page has to be complete
        // first.
        ASSERT_TRUE(eventually([] { return !findView<ui::WebPage>()->isLoading(); }));
        losePage();
        ASSERT_TRUE(comesToReadPart("如果您刚才提交了订单"));
        savePicture("checkout-doubt");
        // The shop did place the order although the page never learned of it, which is why the
        // screen points to the orders.
        EXPECT_EQ(shop.orders("lin").size(), before + 1);
        tap("查看订单");
        EXPECT_TRUE(comesToReadPart(idText(shop.orders("lin").last().id)));
    }
}

TEST_F(CheckoutTest, afterARefusalThePageShowsWhatTheOrderIsNow)
{
    checkOutAs("lin");
    ASSERT_TRUE(comesToRead("¥ 118.00"));
    shop.withWorld([](World &world) {
        Customer &lin = *world.findCustomer("lin");
        ASSERT_EQ(placeOrder(world, lin), QString()); // On another device.
        // The order on the other device took the shirts; the cart then gets something else for
        // ¥79.00, while the page still shows ¥118.00.
        lin.cart.lines = { { 1043 } };
    });
    tapInPage("提交订单");
    ASSERT_TRUE(comesToReadPart("订单内容有变化，请核对后再提交"));
    EXPECT_TRUE(comesToRead("¥ 79.00"));
    // The refusal has brought the page up to date, so what is shown and what would be ordered
    // agree again and the second try goes through.
    tapInPage("提交订单");
    EXPECT_TRUE(comesToRead("还需支付"));
    EXPECT_EQ(shop.orders("lin").last().sum(&Package::payable), 79'00);
}

TEST_F(CheckoutTest, thePageSharesAndHearsOfTheEnd)
{
    shop.on(Page).body(
        "<p>page</p><script>shareReturnHandler = () => document.body.innerText = 'shared'</script>", "text/html");
    checkOutAs("lin");
    ASSERT_TRUE(comesToRead("page"));

    // The values in the link are percent-encoded; the title decodes to the 书 that is looked for
    // below.
    followLink("share://icon=file%3A%2F%2F%2Fetc%2Fpasswd&title=%E4%B9%A6&link=x&channel=3");
    EXPECT_TRUE(comesToRead("发送给朋友"));
    EXPECT_TRUE(comesToRead("书"));
    tapInPage("发送");
    // This text is written by the page's own handler, so it proves that the page was told when the
    // sharing ended.
    EXPECT_TRUE(comesToRead("shared"));
}
