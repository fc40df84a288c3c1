/*
 * Follows a payment from the pay page to a paying app and back, and checks what the client does
 * with the answer. The app's answer comes as a link; the client has the shop check it through
 * "paycenter" before it shows success or failure. Some tests work the simulated apps, others call
 * useSilentApps, hand over and send the answer themselves, so they can delay, spoil or repeat it.
 * A hand-off has to come before its answer, and a fault on the check before the link that starts
 * it.
 */
#include "base/clock.h"
#include "base/notices.h"
#include "features/checkout/paying_fixture.h"
#include "features/checkout/payments.h"
#include "features/login/session.h"
#include "kit/dialogs/alert_view.h"
#include "shell/app_notices.h"
#include "shell/we_chat.h"

using namespace sampleshop;
using device::StandIns::sendLink;

TEST_F(PayingTest, theWalletFailsAndThenPays)
{
    launch();
    openPayCentre();
    goToApp("支付宝");
    savePicture("wallet");
    leaveAppBy("模拟失败");
    EXPECT_TRUE(comesToRead("订单支付失败"));
    tap("确定");

    goToApp("支付宝");
    // While the shop's verdict is held, the customer has to be told to wait, since paying again
    // could pay twice.
    Fault check = shop.on("paycenter").hold();
    leaveAppBy("确认付款");
    ASSERT_TRUE(comesToRead("请稍候，不要重复付款"));
    check.release();
    ASSERT_TRUE(comesToRead("支付成功"));
    savePicture("pay-success");
    EXPECT_TRUE(isPaid());
    // The first field of order_info, up to the comma, is the order's id.
    EXPECT_EQ(lastRequest("paycenter").value("order_info").section(',', 0, 0), idText(package().id));

    tapInPage("继续逛逛");
    ASSERT_TRUE(eventually([] { return !showsPayCentre(); }));
    sendLink(walletSaysPaid(walletResult()), WalletSender); // Genuine, but old.
    waitForReplies();
    EXPECT_FALSE(showsPayCentre());
}

TEST_F(PayingTest, escLeavesAnAppWhosePageDoesNotCome)
{
    launch();
    openPayCentre();
    // The app's page never arrives, so it can offer no button of its own to leave by. Escape has
    // to lead back.
    Fault page = shop.on("/alipay/app.html").hold();
    tapInPage("支付宝");
    const ui::WebPage *const payPage = findView<ui::WebPage>();
    tapInPage("立即支付");
    ASSERT_TRUE(eventually([&] { return page.hits() > 0; }));
    skipAnimations();
    // Another web page now lies on top. Comparing pointers shows later that Escape returns to the
    // same pay page and not to a new one.
    EXPECT_NE(findView<ui::WebPage>(), payPage);
    savePicture("wallet-silent");
    ui::Customer::pressKey(Qt::Key_Escape);
    EXPECT_TRUE(eventually([&] { return findView<ui::WebPage>() == payPage; }));
    page.release();
    goToApp("支付宝");
}

TEST_F(PayingTest, whoLeavesAnAppThatIsPayingHasNotCancelled)
{
    launch();
    for (const auto &[way, path] :
        { std::pair { "支付宝", "/alipay/wallet" }, std::pair { "微信支付", "/weixin/pay" } }) {
        openPayCentre({ order({ 1043 }) });
        goToApp(way);
        Fault answer = shop.on(path).hold();
        tapInPage("确认付款");
        ASSERT_TRUE(eventually([&] { return answer.hits() == 1; }));
        // The payment has been confirmed and only its answer is outstanding. Leaving now must not
        // be reported as a cancellation, because the order may be paid.
        ui::Customer::pressKey(Qt::Key_Escape);
        ASSERT_TRUE(ceasesToRead("确认付款"));
        EXPECT_FALSE(reads("用户中途取消"));
        answer.release();
        // Paying again finds the order already paid and ends in success, not in a second payment.
        tapInPage("立即支付");
        EXPECT_TRUE(comesToRead("支付成功"));
    }
}

TEST_F(PayingTest, anImpatientFingerOpensOneApp)
{
    launch();
    openPayCentre();
    tapInPage("支付宝");
    constexpr QPointF PayButton { 160, 440 };
    const Ref<ui::WebPage> payPage = findView<ui::WebPage>();
    payPage->run("pause = 0");
    // The first tap's order is held, which leaves time for a second tap on the same spot. Just one
    // request for the way to pay may result.
    Fault order = shop.on("/m/pay_request.php").hold();
    tapInPage("立即支付");
    ASSERT_TRUE(eventually([&] { return order.hits() == 1; }));
    tapAt(PayButton);
    order.release();
    ASSERT_TRUE(comesToRead("确认付款"));
    EXPECT_EQ(shop.requests("/m/pay_way.php").size(), 1);

    // This click goes round the client's handling of taps and really loads the app's page a second
    // time. After cancelling, the customer must still be able to open the app again.
    payPage->run("document.querySelector('form .button').click()"); // A tap that was already on its way.
    ASSERT_TRUE(eventually([&] { return shop.requests("/alipay/app.html").size() == 2; }));
    leaveAppBy("取消");
    tap("确定");
    goToApp("支付宝");
}

TEST_F(PayingTest, theChatAppIsCancelledFailsAndThenPaysOnce)
{
    launch();
    openPayCentre();
    goToApp("微信支付");
    // The chat app's answer is the same link for each order, so the client has to know by itself
    // whether a hand-off is open. Cancelling closes it, and a success that comes later counts for
    // nothing.
    leaveAppBy("取消");
    sendLink(WeChatSaysPaid, WeChat::Sender); // That hand-off is over.
    goToApp("微信支付");
    leaveAppBy("模拟失败");
    EXPECT_TRUE(comesToRead("支付失败，请稍后重试"));
    tap("确定");
    EXPECT_FALSE(isPaid());

    goToApp("微信支付");
    leaveAppBy("确认付款");
    EXPECT_TRUE(comesToRead("支付成功"));
    EXPECT_TRUE(isPaid());
    goBack();
    // The hand-off was used up by the first success, so the same answer must not open the result
    // again.
    sendLink(WeChatSaysPaid, WeChat::Sender);
    EXPECT_FALSE(showsPayCentre());
}

TEST_F(PayingTest, aHandOffIsOnDiskBeforeTheAppOpens)
{
    launch();
    useSilentApps();
    for (const QString way : { "支付宝", "微信支付" }) {
        order({ 1043 });
        openPayCentre();
        handOver(way);
        // Stands for a client that was ended while the app was in front: only what was written
        // before the hand-off can link the answer to its order.
        forgetAllButTheDisk();
        if (way == "支付宝")
            sendLink(walletSaysPaid(lastWalletResult()), WalletSender);
        else
            sendLink(WeChatSaysPaid, WeChat::Sender);
        EXPECT_TRUE(comesToRead("支付成功"));
        goBack();
    }
}

TEST_F(PayingTest, aChatHandOffThatNeverCameBackLapses)
{
    launch();
    useSilentApps();
    // Starts the hand-off directly, with no pay page, and the wait below makes sure that the app
    // was really called before the clock moves.
    Payments::shared().payByWeChat(Value::dictionary({ { "trade_token", "1" } }), "order_info=1,1.00&order_type=0");
    ASSERT_TRUE(eventually([] { return !device::StandIns::record().isEmpty(); }));

    // Two days later the open hand-off no longer counts, so a success that names no order can't be
    // credited to it.
    Clock::setDate(Clock::date().addDays(2));
    sendLink(WeChatSaysPaid, WeChat::Sender);
    EXPECT_FALSE(showsPayCentre());
}

TEST_F(PayingTest, aResultStaysOffThePayPageOfOtherOrders)
{
    launch();
    useSilentApps();
    const OrderAmount other = owed();
    for (const QString way : { "支付宝", "微信支付" }) {
        openPayCentre({ order({ 1043 }) });
        handOver(way);
        // For the wallet the answer arrives before the other page opens and its check is held
        // until after. For the chat app the answer itself comes after. Both must leave the other
        // order's page alone.
        Fault check = onCheck().hold();
        if (way == "支付宝")
            sendLink(walletSaysPaid(lastWalletResult()), WalletSender);
        openPayCentre({ other });
        ASSERT_TRUE(comesToRead("订单 " + other.orderId));
        check.release();
        if (way == "微信支付")
            sendLink(WeChatSaysPaid, WeChat::Sender);

        // The result lies on top of both pay pages: the first screen, the page of the paid order,
        // the page of the other order and the result make 4. The steps back below meet them in
        // reverse.
        ASSERT_TRUE(eventually([] { return screenCount() == 4; }));
        EXPECT_TRUE(comesToRead("支付成功"));
        goBack();
        EXPECT_TRUE(comesToRead("订单 " + other.orderId));
        goBack();
        EXPECT_TRUE(comesToRead("支付成功")) << "Its own pay page no longer offers to pay.";
        goBack();
    }
}

TEST_F(PayingTest, aTopUpIsNotTheParcelOfTheSameNumber)
{
    const OrderAmount parcel = owed();
    // The top-up gets the parcel's own number and the amount 49.50, so only the type of order can
    // tell the two apart.
    shop.withWorld([&](World &world) {
        world.findCustomer("lin")->topUps = { { .id = parcel.orderId.toLongLong(), .number = "", .price = 49'50 } };
    });
    launch();
    useSilentApps();
    openPayCentre({ { parcel.orderId, "49.50" } }, PayOrderType::TopUp);
    waitForReplies();
    ASSERT_EQ(lastRequest("paycenter").value("order_type"), "1");
    handOver("支付宝");
    goBack();

    Fault check = onCheck().hold();
    sendLink(walletSaysPaid(lastWalletResult()), WalletSender);
    // The parcel's page is in front while the top-up is being checked. The success must not turn
    // that page into a paid one, and the parcel stays owed.
    openPayCentre({ parcel });
    ASSERT_TRUE(comesToRead("还需支付"));
    check.release();
    ASSERT_TRUE(comesToRead("支付成功"));
    goBack();
    EXPECT_TRUE(comesToRead("还需支付"));
    EXPECT_NE(shop.customer("lin").topUps.first().paid, 0);
    EXPECT_FALSE(isPaid());
}

TEST_F(PayingTest, aCombinedPaymentGoesOnWithItsUnpaidRest)
{
    const OrderAmount first = owed(), second = order({ 1043 });
    launch();
    useSilentApps();
    openPayCentre({ first });
    handOver("支付宝");
    // The first order is paid, but the shop can't confirm it yet. The client only finds out when
    // both orders are opened together below.
    onCheck().status(503);
    sendLink(walletSaysPaid(lastWalletResult()), WalletSender);
    ASSERT_TRUE(comesToRead("重新确认"));
    goBack();

    // The fault matches only a request for the second order alone, so it strikes after the first
    // has been found paid and the rest is asked about.
    shop.on("paycenter").where("order_info", second.orderId + ',' + second.amount).error(7, "系统繁忙");
    openPayCentre({ first, second });
    waitForReplies();
    EXPECT_TRUE(reads("订单 " + first.orderId + " 已支付，请继续支付其余订单"));
    savePicture("pay-rest");
    tap("重试");
    ASSERT_TRUE(comesToRead("订单 " + second.orderId));
    // The page for the rest takes the place of the combined one: no further screen is added.
    EXPECT_EQ(screenCount(), 2);
    handOver("支付宝");
    sendLink(walletSaysPaid(lastWalletResult()), WalletSender);
    EXPECT_TRUE(comesToRead("支付成功"));
    EXPECT_TRUE(isPaid());
}

TEST_F(PayingTest, anUnjudgedAnswerOutlastsForgedOnesAndBarsAnotherHandOff)
{
    launch();
    useSilentApps();
    openPayCentre();
    handOver("支付宝");
    const QString orderParams = UserDefaults::value(lastPayOrderParamsKey).text();
    const QString genuine = lastWalletResult();
    // One missing character at the end is enough for the shop to reject the result.
    sendLink(walletSaysPaid(genuine.chopped(1)), WalletSender);
    ASSERT_TRUE(comesToRead("支付没有完成"));

    // A 503 is no verdict, so the genuine answer has to be kept. The spoiled one that follows must
    // not take its place.
    onCheck().status(503);
    sendLink(walletSaysPaid(genuine), WalletSender);
    ASSERT_TRUE(comesToRead("重新确认"));
    sendLink(walletSaysPaid(genuine.chopped(2)), WalletSender);
    waitForReplies();

    Fault outage = onCheck().status(503).always();
    // While an answer is still unjudged, neither way to pay may call its app. The record keeps its
    // single entry from the first hand-off.
    Payments::shared().payByWallet(genuine.section("&success", 0, 0), orderParams);
    Payments::shared().payByWeChat(Value::dictionary({ { "trade_token", "1" } }), orderParams);
    waitForReplies();
    EXPECT_EQ(device::StandIns::record().size(), 1);
    EXPECT_FALSE(isPaid());

    outage.end();
    // The kept answer must have been written to disk: opening the pay page after a restart has it
    // checked again and finds the order paid.
    forgetAllButTheDisk();
    openPayCentre();
    EXPECT_TRUE(comesToRead("支付成功"));
    EXPECT_TRUE(isPaid());
}

TEST_F(PayingTest, aSecondPaymentOfOneOrderReachesTheShopButUndoesNoSuccess)
{
    launch();
    useSilentApps();
    QStringList results;
    // The same order is handed over twice, which gives two different results that can both be
    // genuine.
    for (int round = 0; round < 2; ++round) {
        openPayCentre();
        handOver("支付宝");
        results.append(lastWalletResult());
    }
    // The check of the first result fails and stays owed, while the second succeeds and shows
    // 支付成功.
    onCheck().status(503);
    sendLink(walletSaysPaid(results[0]), WalletSender);
    ASSERT_TRUE(comesToRead("重新确认"));
    sendLink(walletSaysPaid(results[1]), WalletSender);
    ASSERT_TRUE(comesToRead("支付成功"));

    // Two checks have been made so far. The first launch repeats the owed one, which makes 3, and
    // the second launch has nothing left to repeat. The repeat has to carry the first result and
    // leave the success on the screen.
    for (int launches = 0; launches < 2; ++launches) {
        Payments::shared().repeatChecks();
        waitForReplies();
        EXPECT_EQ(checks().size(), 3);
    }
    EXPECT_TRUE(lastRequest("paycenter").value("sign_data").contains(results[0]));
    EXPECT_TRUE(lastRequest("paycenter").has("order_info"));
    EXPECT_EQ(screenCount(), 3);
    EXPECT_TRUE(reads("支付成功"));
}

TEST_F(PayingTest, anOrderWithoutATradeNumberHearsItsResultOnce)
{
    const auto answer = [this](const QString &result, const QByteArray &verdict) {
        onCheck().body(verdict);
        sendLink(walletSaysPaid(result), WalletSender);
        waitForReplies();
    };
    constexpr auto Yes = R"({"errorCode":0})", No = R"({"errorCode":1})";
    launch();
    useSilentApps();
    // No hand-off has this subject, so even a shop that says yes opens no result.
    answer("subject=unasked", Yes);
    EXPECT_FALSE(showsPayCentre());

    // Each order now goes to the wallet with the same text and no trade number, so the answers
    // can't be told apart by what they contain.
    shop.on("/m/pay_request.php").body(R"({"errorCode":0,"alipay_request":"subject=a"})").always();
    for (const auto &[verdict, news] : { std::pair { No, "支付没有完成" }, std::pair { Yes, "支付成功" } }) {
        openPayCentre();
        handOver("支付宝");
        answer("subject=a&success=true", verdict);
        EXPECT_TRUE(comesToRead(news));
        // With no number to find the order by, the check goes out without order_info.
        EXPECT_FALSE(checks().last().has("order_info"));
        goBack();
        // The same answer is sent a second time. Success and failure alike are told once, after
        // which the hand-off is closed.
        answer("subject=a&success=true", verdict);
        EXPECT_FALSE(showsPayCentre());
    }

    openPayCentre({ order({ 1043 }) });
    handOver("支付宝");
    goBack();
    answer("subject=a&success=true", Yes);
    EXPECT_FALSE(showsPayCentre()) << "An old answer pays no new order.";
}

TEST_F(PayingTest, withoutNetworkTheCheckCanBeRepeatedButNotThePayment)
{
    launch();
    openPayCentre();
    goToApp("支付宝");
    // The two failures meet the check after the return from the wallet and the one made when the
    // pay page is opened again. The third, asked for by the button, succeeds.
    shop.on("paycenter").status(503).times(2);
    leaveAppBy("确认付款");
    ASSERT_TRUE(comesToRead("重新确认"));
    savePicture("pay-unverified");

    goBack();
    openPayCentre();
    waitForReplies();
    ASSERT_TRUE(comesToRead("重新确认"));
    // Opening the page again has to repeat the check of the answer instead of offering to pay.
    EXPECT_EQ(lastRequest("paycenter").value("op"), "verify");

    tapInPage("重新确认");
    EXPECT_TRUE(comesToRead("支付成功"));
}

TEST_F(PayingTest, whoHasPaidABusyShopIsNotToldThatItFailed)
{
    launch();
    // The client repeats a refused check once by itself, so refusals are used up in pairs. One
    // refusal needs no tap, two need one tap on 重新确认 and four need two.
    for (const auto &[refusals, words] :
        { std::pair { 1, "支付成功" }, std::pair { 2, "支付成功" }, std::pair { 4, "该订单无需支付" } }) {
        openPayCentre({ order({ 1043 }) });
        goToApp("支付宝");
        // The list of checks grows over all rounds, so each round counts from where it began.
        const qsizetype before = checks().size();
        onCheck().error(7, "系统繁忙").times(refusals);
        leaveAppBy("确认付款");
        for (int refused = 2; refused <= refusals; refused += 2) {
            ASSERT_TRUE(eventually([&] { return checks().size() == before + refused; }));
            waitForReplies();
            tapInPage("重新确认");
        }
        EXPECT_TRUE(comesToRead(words));
        EXPECT_TRUE(isPaid());
    }
}

TEST_F(PayingTest, aBusyShopLosesNoPaymentThatItKnowsOnlyFromTheClient)
{
    launch();
    useSilentApps();
    // An empty function means that only the check is refused, once, and the client's own repeat
    // succeeds. The other two rows refuse it twice and also spoil the question that follows, once
    // with a 503 and once with the shop's own error.
    for (const std::function<void(Fault)> &spoilQuestion : std::initializer_list<std::function<void(Fault)>> { nullptr,
             [](Fault question) { question.status(503); }, [](Fault question) { question.error(7, "系统繁忙"); } }) {
        openPayCentre({ order({ 1043 }) });
        handOver("支付宝");
        onCheck().error(7, "系统繁忙").times(spoilQuestion ? 2 : 1);
        if (spoilQuestion)
            spoilQuestion(onQuestion());
        // The silent wallet told the shop nothing, so this answer is its only news of the payment.
        // If the client dropped it after the refusals, the order would stay unpaid.
        sendLink(walletSaysPaid(lastWalletResult()), WalletSender);
        if (spoilQuestion)
            tapInPage("重新确认");
        EXPECT_TRUE(comesToRead("支付成功"));
        EXPECT_TRUE(isPaid());
    }
}

TEST_F(PayingTest, aFailureThatWaitsBehindAnAlertIsDroppedOnceItsOrderIsPaid)
{
    launch();
    useSilentApps();
    openPayCentre();
    handOver("支付宝");
    goBack();
    // An alert is already open, so news of a result has to wait its turn.
    VLAlertView::callAlertWhenFree({}, "消息", { "确定" });
    // First comes the result with its last character missing, then the whole one. The failure is
    // waiting when the order turns out to be paid, so closing the alert must show the success
    // alone.
    for (const int missing : { 1, 0 }) {
        sendLink(walletSaysPaid(lastWalletResult().chopped(missing)), WalletSender);
        waitForReplies();
    }
    tap("确定");
    EXPECT_TRUE(comesToRead("支付成功"));
    EXPECT_EQ(screenCount(), 2);
}

TEST_F(PayingTest, aResultIsNoneOfTheNextCustomers)
{
    const std::function<void()> answer = [this] {
        sendLink(walletSaysPaid(lastWalletResult()), WalletSender);
        waitForReplies();
    };
    // The shop lets the session expire, and the trip to the background and back makes the client
    // notice it.
    const std::function<void()> lapse = [this] {
        shop.expireSessions();
        ui::LifeCycle::enterBackground();
        ui::LifeCycle::enterForeground();
        waitForReplies();
    };
    const std::function<void()> readNews = [] { VLAlertView::callAlertWhenFree({}, "消息", { "确定" }); };
    const auto logInAs = [this](const QString &name) {
        logIn(name);
        notify(AppNotice::customerDidChange);
        waitForReplies();
    };
    launch();
    waitForReplies();
    useSilentApps();
    // In each row the answer arrives after the session has ended or lapsed. The next customer must
    // see nothing of it in any of them, and only the row that starts with endSession expects the
    // result when the first customer returns.
    for (const auto &[steps, isToldLater] : { std::pair { QList { std::function(endSession), answer }, true },
             { QList { lapse, answer }, false }, { QList { lapse, readNews, answer }, false } }) {
        openPayCentre({ order({ 1043 }) });
        handOver("支付宝");
        goBack();
        for (const auto &step : steps)
            step();
        logInAs("new");
        EXPECT_FALSE(showsPayCentre());
        logInAs("lin");
        EXPECT_EQ(showsPayCentre(), isToldLater);
        // Clears the pages of this round, so that showsPayCentre in the next one can't see them.
        VLUIUtils::tabBarSelectIndex(Tab::Home, VLUIUtils::Stack::PopToRoot);
    }
}

TEST_F(PayingTest, aResultThatComesWhileAForgedOneIsRefusedHasTheLastWord)
{
    launch();
    useSilentApps();
    openPayCentre();
    handOver("支付宝");
    // The spoiled answer has been refused and the client is asking the shop about the order.
    // Holding that question leaves the matter open while the genuine answer comes in.
    Fault question = onQuestion().hold();
    sendLink(walletSaysPaid(lastWalletResult().chopped(1)), WalletSender);
    ASSERT_TRUE(eventually([&] { return question.hits() == 1; }));
    openPayCentre();
    EXPECT_TRUE(comesToRead("请稍候，不要重复付款"));
    sendLink(walletSaysPaid(lastWalletResult()), WalletSender);
    ASSERT_TRUE(comesToRead("支付成功"));
    // The older question is answered last, but it must not replace the success that is already on
    // the screen.
    question.release();
    waitForReplies();
    EXPECT_TRUE(reads("支付成功"));
}

TEST_F(PayingTest, aForgedResultFailsAndThePaymentCanBeRestarted)
{
    launch();
    openPayCentre();
    goToApp("支付宝");
    leaveAppBy("取消");
    tap("确定");
    // The customer has cancelled before, so the order is unpaid. The shortened result has to end
    // on the failure page, and its button must lead back to an order that can still be paid.
    sendLink(walletSaysPaid(walletResult().chopped(1)), WalletSender);
    ASSERT_TRUE(comesToRead("支付没有完成"));
    savePicture("pay-failure");
    EXPECT_FALSE(isPaid());
    tapInPage("重新支付");
    EXPECT_TRUE(comesToRead("还需支付"));
}

TEST_F(PayingTest, nobodyElseCanSayPaid)
{
    launch();
    UserDefaults::set("some setting", "private");
    // The shop can't be what stops these answers, so the client has to turn them away by itself.
    shop.on("paycenter").body(R"({"errorCode":0})"); // Even a shop that agrees to anything.
    // The trade number is the name of a stored setting. If the client used it to look up the
    // order, the value "private" would go into the request or be overwritten.
    sendLink(walletSaysPaid("out_trade_no=some setting"), WalletSender);
    sendLink(WeChatSaysPaid, WeChat::Sender);
    // The same kind of message comes from a browser and from a link opened inside the client, and
    // neither may show a result.
    sendLink("velora://pay_result//result=1", "browser");
    open("pay_result://result=1");
    waitForReplies();
    EXPECT_FALSE(showsPayCentre());
    EXPECT_FALSE(lastRequest("paycenter").body.contains("private"));
    EXPECT_EQ(UserDefaults::value("some setting").text(), "private");
}
