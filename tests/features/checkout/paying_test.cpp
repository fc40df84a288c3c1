/*
 * Plays payments from the hand-over to the result page. The wallet and the chat app are either
 * shown as web pages or silent, and then the test sends their answers itself. An answer comes back
 * as a link, the client has the shop check it, and the screen shows the verdict. Result texts are
 * taken from the trades in the shop's world, so a test can send genuine, old or shortened ones.
 * SetUp() leaves the launch to the tests, because some of them first store a payment in
 * PaymentLedger, as a killed client would have left it.
 */
#include "base/clock.h"
#include "base/configuration.h"
#include "base/files.h"
#include "base/text.h"
#include "base/user_defaults.h"
#include "device/stand_ins.h"
#include "features/checkout/pay_center_view_controller.h"
#include "features/checkout/payments.h"
#include "sampleshop/state/world.h"
#include "shell/we_chat.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"
#include "ui/web/web_page.h"

#include <QFile>

using namespace sampleshop;
using device::StandIns::sendLink;

static constexpr auto WalletSender = "com.alipay.iphoneclient";
static constexpr auto WeChatSaysPaid = "velora://wechat/pay?errCode=0";

static QString walletSaysPaid(const QString &result)
{
    const Value memo = Value::dictionary({ { "ResultStatus", "9000" }, { "memo", "" }, { "result", result } });
    return "velora://safepay/?" + escapeValue(Value::dictionary({ { "memo", memo } }).json());
}

// The customer has one unpaid order.
class PayingTest : public UnlaunchedShopTest {
protected:
    void SetUp() override
    {
        UnlaunchedShopTest::SetUp();
        logIn("lin");
        order({ 104201, 2 });
    }

    // The newest order becomes the one that package(), owed() and isPaid() read; earlier amounts
    // must be kept by the caller.
    OrderAmount order(const CartLine &line)
    {
        shop.fillCart("lin", { line });
        shop.withWorld([](World &world) { ASSERT_EQ(placeOrder(world, *world.findCustomer("lin")), QString()); });
        return owed();
    }

    Package package() const { return shop.orders("lin").last().packages.first(); }
    OrderAmount owed() const { return { idText(package().id), yuanText(package().payable()) }; }
    bool isPaid() const { return package().state != OrderState::Unpaid; }
    static bool showsPayCentre() { return dynamic_cast<PayCenterViewController *>(VLUIUtils::topScreen()); }

    void openPayCentre() { open("paycenter://" + idText(package().id) + ',' + yuanText(package().payable())); }
    static void openPayCentre(const QList<OrderAmount> &orders, PayOrderType type = PayOrderType::Goods)
    {
        push(make<PayCenterViewController>(orders, type));
    }
    static qsizetype screenCount() { return VLUIUtils::selectedTab()->screens().size(); }

    // From then on the apps are opened, and answer only when the test does.
    static void useSilentApps()
    {
        device::StandIns::install("alipay");
        device::StandIns::install("weixin");
        Configuration::overlay(Value::fromJson(R"({ "device": { "web_apps": null } })"));
    }

    static void handOver(const QString &way)
    {
        // The tap must add to the record; entries of earlier rounds do not count.
        const qsizetype before = device::StandIns::record().size();
        tapInPage(way);
        tapInPage("立即支付");
        ASSERT_TRUE(eventually([&] { return device::StandIns::record().size() > before; }));
    }

    // The wallet's result for what was last handed to it.
    QString lastWalletResult()
    {
        const QString link = unescape(device::StandIns::record().filter("alipay://").last());
        QString result;
        shop.withWorld([&](World &world) {
            result = findTrade(world, link.section("out_trade_no=", 1).section('&', 0, 0))->walletResult();
        });
        return result;
    }

    Fault onCheck() { return shop.on("paycenter").where("op", "verify"); }
    // Counts requests with any op, not just verify.
    qsizetype checkCount() const
    {
        return std::ranges::count_if(shop.requests("paycenter"), [](const Request &each) { return each.has("op"); });
    }

    // For apps shown as web pages; after useSilentApps() no page with these words would appear.
    static void goToApp(const QString &way)
    {
        tapInPage(way);
        tapInPage("立即支付");
        ASSERT_TRUE(comesToRead("确认付款"));
    }

    static void leaveAppBy(const QString &button)
    {
        tapInPage(button);
        ASSERT_TRUE(ceasesToRead("确认付款"));
    }

    QString walletResult()
    {
        QString result;
        // Takes the first trade in the map and needs at least one, so a hand-over or
        // leavePayment() has to come before.
        shop.withWorld([&](World &world) { result = world.trades.begin()->second.walletResult(); });
        return result;
    }

    // What a client that is killed now would find at its next start, and nothing else.
    static void forgetAllButTheDisk()
    {
        QFile file(Files::documents() + "/user_defaults.json");
        ASSERT_TRUE(file.open(QIODevice::ReadOnly));
        // What was set in memory but not saved is replaced here by what the file holds, and
        // popping to the root drops the open pay page.
        const Value onDisk = Value::fromJson(file.readAll());
        for (const char *key : { "payment hand-offs", "unjudged wallet answers" })
            UserDefaults::set(key, onDisk[key]);
        VLUIUtils::tabBarSelectIndex(Tab::Home, VLUIUtils::Stack::PopToRoot);
    }
};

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
    // Set after the hand-over, when the pay page's own request is done, so the next paycenter
    // request is the check.
    Fault check = shop.on("paycenter").hold();
    leaveAppBy("确认付款");
    ASSERT_TRUE(comesToRead("请稍候，不要重复付款"));
    check.release();
    ASSERT_TRUE(comesToRead("支付成功"));
    savePicture("pay-success");
    EXPECT_TRUE(isPaid());
    // order_info has the form id,amount: of 82,49.50 the first section is 82.
    EXPECT_EQ(lastRequest("paycenter").value("order_info").section(',', 0, 0), idText(package().id));

    tapInPage("继续逛逛");
    ASSERT_TRUE(eventually([] { return !showsPayCentre(); }));
    sendLink(walletSaysPaid(walletResult()), WalletSender); // Genuine, but old.
    waitForReplies();
    EXPECT_FALSE(showsPayCentre());
}

TEST_F(PayingTest, anAppThatShowsOnlyAnErrorPageCloses)
{
    launch();
    openPayCentre();
    const Fault error = shop.on("/alipay/app.html").status(503);
    tapInPage("支付宝");
    tapInPage("立即支付");
    ASSERT_TRUE(eventually([&] { return error.hits() == 1; }));
    EXPECT_TRUE(eventually([] { return findView<ui::WebPage>()->isInside(VLUIUtils::topScreen()->view()); }));
}

TEST_F(PayingTest, theChatAppIsCancelledFailsAndThenPaysOnce)
{
    launch();
    openPayCentre();
    goToApp("微信支付");
    leaveAppBy("取消");
    // This answer carries no trade number, so it can be matched only with an open hand-off. If the
    // cancelled one still counted, the stray link would pass for its payment.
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
    sendLink(WeChatSaysPaid, WeChat::Sender);
    EXPECT_FALSE(showsPayCentre());
}

TEST_F(PayingTest, aHandOffIsOnDiskBeforeTheAppOpens)
{
    launch();
    useSilentApps();
    for (const QString way : { "支付宝", "微信支付" }) {
        // The first round pays its order, so the second needs a new one.
        order({ 1043 });
        openPayCentre();
        handOver(way);
        // Comes between hand-over and answer, so the answer can be matched only with what was
        // saved before the app opened.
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
    Payments::shared().payByWeChat(Value::dictionary({ { "trade_token", "1" } }), "order_info=1,1.00&order_type=0");
    // The app must have been opened before the clock moves, or the hand-off could bear the later
    // date.
    ASSERT_TRUE(eventually([] { return !device::StandIns::record().isEmpty(); }));

    Clock::setDate(Clock::date().addDays(2));
    sendLink(WeChatSaysPaid, WeChat::Sender);
    EXPECT_FALSE(showsPayCentre());
}

TEST_F(PayingTest, aResultStaysOffThePayPageOfOtherOrders)
{
    launch();
    useSilentApps();
    // Read before the loop, because order() makes owed() speak of another purchase.
    const OrderAmount other = owed();
    for (const QString way : { "支付宝", "微信支付" }) {
        openPayCentre({ order({ 1043 }) });
        handOver(way);
        Fault check = onCheck().hold();
        if (way == "支付宝")
            sendLink(walletSaysPaid(lastWalletResult()), WalletSender);
        openPayCentre({ other });
        ASSERT_TRUE(comesToRead("订单 " + other.orderId));
        check.release();
        if (way == "微信支付")
            sendLink(WeChatSaysPaid, WeChat::Sender);

        // The root, the paid order's page, the other order's page and the result above them make
        // four. Three steps back then leave the root alone, so the second round counts from the
        // same start.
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
    shop.withWorld([&](World &world) {
        // Same number as the parcel, different kind. The digit separator makes 49'50 the integer
        // 4950, the 49.50 of the amount below.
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
    // With the parcel's page on top, a match by number alone would put the top-up's result on it.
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
    // Declarators are initialised from left to right: owed() reads the first order before order()
    // adds the second. The other way round both would name the same one.
    const OrderAmount first = owed(), second = order({ 1043 });
    launch();
    useSilentApps();
    openPayCentre({ first });
    handOver("支付宝");
    // The first payment gets an answer but no verdict, so the combined page below has to settle it
    // before it can ask for the rest.
    onCheck().status(503);
    sendLink(walletSaysPaid(lastWalletResult()), WalletSender);
    ASSERT_TRUE(comesToRead("重新确认"));
    goBack();

    // Fails just the question about the second order alone, which the client puts once the first
    // is known to be paid. That keeps the notice on the screen long enough to be read.
    shop.on("paycenter").where("order_info", second.orderId + ',' + second.amount).error(7, "系统繁忙");
    openPayCentre({ first, second });
    waitForReplies();
    EXPECT_TRUE(reads("订单 " + first.orderId + " 已支付，请继续支付其余订单"));
    savePicture("pay-rest");
    tap("重试");
    ASSERT_TRUE(comesToRead("订单 " + second.orderId));
    // The root and one pay page: the rest is offered in the same screen.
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
    // One character short, so the text is no longer the one that the shop's trade gives.
    sendLink(walletSaysPaid(genuine.chopped(1)), WalletSender);
    ASSERT_TRUE(comesToRead("支付没有完成"));

    onCheck().status(503);
    sendLink(walletSaysPaid(genuine), WalletSender);
    ASSERT_TRUE(comesToRead("重新确认"));
    // Shorter by two, hence another text than the first forgery. It must not push out the genuine
    // answer that still waits.
    sendLink(walletSaysPaid(genuine.chopped(2)), WalletSender);
    waitForReplies();

    Fault outage = onCheck().status(503).always();
    // Goes straight to the service, so that the bar is proved there and not just on the page. The
    // part before &success is taken as the order text.
    Payments::shared().payByWallet(genuine.section("&success", 0, 0), orderParams);
    Payments::shared().payByWeChat(Value::dictionary({ { "trade_token", "1" } }), orderParams);
    waitForReplies();
    EXPECT_EQ(device::StandIns::record().size(), 1);
    EXPECT_FALSE(isPaid());

    outage.end();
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
    for (int round = 0; round < 2; ++round) {
        openPayCentre();
        handOver("支付宝");
        // Each hand-over opens a trade of its own, so both results are genuine for one order.
        results.append(lastWalletResult());
    }
    onCheck().status(503);
    sendLink(walletSaysPaid(results[0]), WalletSender);
    ASSERT_TRUE(comesToRead("重新确认"));
    sendLink(walletSaysPaid(results[1]), WalletSender);
    ASSERT_TRUE(comesToRead("支付成功"));

    for (int launches = 0; launches < 2; ++launches) {
        Payments::shared().repeatChecks();
        waitForReplies();
        // The check that met 503, the one that succeeded, and one repeat for the first answer. The
        // second pass adds none, since that answer is settled by then.
        EXPECT_EQ(checkCount(), 3);
    }
    EXPECT_TRUE(lastRequest("paycenter").value("sign_data").contains(results[0]));
    EXPECT_TRUE(lastRequest("paycenter").has("order_info"));
    // The root and the two pay pages from the loop; the repeated check opened no further screen.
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
    // No hand-over has this text, so even a willing shop brings up no page.
    answer("subject=unasked", Yes);
    EXPECT_FALSE(showsPayCentre());

    // Without a trade number the order's text, subject=a, is what can tie an answer to its
    // hand-off.
    shop.on("/m/pay_request.php").body(R"({"errorCode":0,"alipay_request":"subject=a"})").always();
    for (const auto &[verdict, news] : { std::pair { No, "支付没有完成" }, std::pair { Yes, "支付成功" } }) {
        openPayCentre();
        handOver("支付宝");
        answer("subject=a&success=true", verdict);
        EXPECT_TRUE(comesToRead(news));
        EXPECT_FALSE(lastRequest("paycenter").has("order_info"));
        goBack();
        // The same answer again: its hand-off was used up by the first, whether the verdict was
        // yes or no.
        answer("subject=a&success=true", verdict);
        EXPECT_FALSE(showsPayCentre());
    }

    openPayCentre({ order({ 1043 }) });
    handOver("支付宝");
    goBack();
    answer("subject=a&success=true", Yes);
    EXPECT_FALSE(showsPayCentre()) << "An old answer pays no new order.";
}

// These start a client that was killed with a payment under way: before the wallet's answer, and after it.
class RestartTest : public PayingTest {
protected:
    // Leaves the shop with an open trade and the ledger with its hand-off, and on request the
    // answer too. Works without a launched client. For package 82 owing 49.50 the parameters read
    // order_info=82,49.50&order_type=0.
    void leavePayment(bool isAnswered)
    {
        const Debt debt { package().id, package().payable() };
        Trade trade { .customer = shop.customer("lin").id, .debts = { debt } };
        shop.withWorld([&](World &world) { trade = openTrade(world, trade); });
        const QString orderParams = "order_info=" + idText(debt.order) + ',' + yuanText(debt.amount) + "&order_type=0";
        PaymentLedger::add({ HandOff::App::Wallet, trade.number, orderParams }, {});
        if (isAnswered)
            PaymentLedger::keepAnswer(
                trade.number, "resultStatus={9000};memo={};result={" + trade.walletResult() + '}');
    }
};

TEST_F(RestartTest, theWalletsAnswerStartsTheClient)
{
    leavePayment(false);
    launch({ .arrival = { walletSaysPaid(walletResult()), WalletSender } });
    EXPECT_TRUE(comesToRead("支付成功"));
    EXPECT_TRUE(isPaid());
    EXPECT_EQ(shop.requests("paycenter").size(), 1);
}

TEST_F(RestartTest, anUnansweredCheckIsRepeatedAtLaunch)
{
    leavePayment(true);
    launch();
    EXPECT_TRUE(comesToRead("支付成功"));
    EXPECT_TRUE(isPaid());
}

TEST_F(RestartTest, aLapsedLoginIsAskedForAndThenTheCheckRepeated)
{
    leavePayment(true);
    // One refusal for the check at launch, one for the tap on 重新确认; each brings up the login.
    onCheck().error(ErrorCode::LoginNeeded).times(2);
    launch();
    const auto showsLogin = [] { return VLTabBarController::current()->presented(); };
    ASSERT_TRUE(eventually(showsLogin));
    goBack();
    ASSERT_TRUE(eventually([&] { return !showsLogin(); }));
    tapInPage("重新确认");
    ASSERT_TRUE(eventually(showsLogin));
    typeLogin("lin", "velora1");
    EXPECT_TRUE(comesToRead("支付成功"));
    EXPECT_TRUE(isPaid());
    EXPECT_EQ(screenCount(), 2);
}

TEST_F(RestartTest, anAnswerWaitsForItsOwnCustomer)
{
    leavePayment(true);
    logIn("new");
    launch();
    waitForReplies();
    EXPECT_EQ(checkCount(), 0);
    EXPECT_FALSE(showsPayCentre());

    open("login://");
    typeLogin("lin", "velora1");
    EXPECT_TRUE(comesToRead("支付成功"));
    EXPECT_TRUE(isPaid());
}

TEST_F(RestartTest, onlyTheShopsWordEndsACheck)
{
    launch();
    waitForReplies();
    // After the launch, which would otherwise repeat the check at once and use up the answer.
    leavePayment(true);
    // None of these replies is a verdict, so the ledger must still hold the answer after each. The
    // last one is cut off after the shop has acted, so the final check concerns an order that is
    // already paid.
    for (const std::function<void(Fault)> &spoil : std::initializer_list<std::function<void(Fault)>> {
             [](Fault check) { check.body("<h1>维护中</h1>", "text/html"); }, [](Fault check) { check.body("[]"); },
             [](Fault check) { check.body(""); }, [](Fault check) { check.error(ErrorCode::TooOld); },
             [](Fault check) { check.cut(5); }, // The shop has acted.
         }) {
        spoil(onCheck());
        openPayCentre({ owed() });
        waitForReplies();
        ASSERT_EQ(PaymentLedger::answers().size(), 1);
        ASSERT_TRUE(comesToRead("重新确认"));
        goBack();
    }
    openPayCentre({ owed() });
    EXPECT_TRUE(comesToRead("支付成功"));
}

TEST_F(RestartTest, aCheckThatEndedWithoutAReplyCanBeRepeated)
{
    launch();
    waitForReplies();
    leavePayment(true);
    Fault refusal = shop.on("paycenter").error(ErrorCode::BadSignature).always();
    Payments::shared().repeatChecks();
    waitForReplies();
    ASSERT_FALSE(isPaid());

    refusal.end();
    openPayCentre();
    EXPECT_TRUE(comesToRead("支付成功"));
}

TEST_F(PayingTest, withoutNetworkTheCheckCanBeRepeatedButNotThePayment)
{
    launch();
    openPayCentre();
    goToApp("支付宝");
    // The first meets the check on leaving the app, the second the one that opening the pay page
    // again sets off.
    shop.on("paycenter").status(503).times(2);
    leaveAppBy("确认付款");
    ASSERT_TRUE(comesToRead("重新确认"));
    savePicture("pay-unverified");

    goBack();
    openPayCentre();
    waitForReplies();
    ASSERT_TRUE(comesToRead("重新确认"));
    // The last request was a check and not a question for the pay page, so no second payment is
    // offered meanwhile.
    EXPECT_EQ(lastRequest("paycenter").value("op"), "verify");
    EXPECT_FALSE(isPaid());

    tapInPage("重新确认");
    EXPECT_TRUE(comesToRead("支付成功"));
    EXPECT_TRUE(isPaid());
}

TEST_F(PayingTest, aForgedResultFailsAndThePaymentCanBeRestarted)
{
    launch();
    openPayCentre();
    goToApp("支付宝");
    leaveAppBy("取消");
    tap("确定");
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
    shop.on("paycenter").body(R"({"errorCode":0})"); // Even a shop that agrees to anything.
    // Names a stored setting in place of a trade. The two checks at the end show that its value is
    // neither sent to the shop nor changed.
    sendLink(walletSaysPaid("out_trade_no=some setting"), WalletSender);
    sendLink(WeChatSaysPaid, WeChat::Sender);
    sendLink("velora://pay_result//result=1", "browser");
    open("pay_result://result=1");
    waitForReplies();
    EXPECT_FALSE(showsPayCentre());
    EXPECT_FALSE(lastRequest("paycenter").body.contains("private"));
    EXPECT_EQ(UserDefaults::value("some setting").text(), "private");
}

TEST_F(PayingTest, onlyAWholeOrderFromThePayHostIsHandedOver)
{
    constexpr auto Orders = "/m/pay_request.php";
    const QString link = shop.address(Orders) + "?type=sdk&pay_id=82&trade=1";
    const QString foreignLink = QString(link).replace("127.0.0.1", "localhost");
    launch();
    shop.on(Orders).body(R"({"errorCode":0})").always();
    shop.on("paycenter").body(QString("<a href='%1'>foreign</a> <a href='%2'>own</a>").arg(foreignLink, link).toUtf8());
    openPayCentre();

    tapInPage("foreign");
    tapInPage("own");
    ASSERT_TRUE(eventually([&] { return !shop.requests(Orders).isEmpty(); }));
    waitForReplies();
    EXPECT_EQ(shop.requests(Orders).size(), 1);
    EXPECT_TRUE(lastRequest(Orders).headers["host"].startsWith("127.0.0.1"));
    EXPECT_EQ(device::StandIns::record(), QStringList());
}

TEST_F(PayingTest, missingAppsAreNamed)
{
    launch();
    Configuration::overlay(Value::fromJson(R"({ "device": { "web_apps": null } })"));
    openPayCentre();
    tapInPage("微信支付");
    tapInPage("立即支付");
    EXPECT_TRUE(comesToRead("您未安装微信客户端"));
    tap("确定");

    tapInPage("支付宝");
    tapInPage("立即支付");
    EXPECT_TRUE(comesToRead("您还没有安装支付宝钱包，请先安装。"));
    tap("确定");
    EXPECT_EQ(device::StandIns::record(), QStringList { Configuration::value("store.wallet").text() });
}

TEST_F(PayingTest, aFailedPayRequestSaysWhy)
{
    launch();
    // Goes past openPayCentre(), which would send the right amount.
    open("paycenter://" + idText(package().id) + ",0.01");
    EXPECT_TRUE(comesToRead("支付金额与订单不符"));
    savePicture("pay-refused");
    EXPECT_FALSE(findView<ui::Spinner>());

    // The shop still judges the wrong amount and its reply is edited afterwards, so it complains a
    // second time.
    shop.on("paycenter").remove("/pay_url").set("/errorCode", "0");
    tap("重试");
    EXPECT_TRUE(comesToRead("支付没有完成"));
    EXPECT_EQ(shop.takeComplaints().size(), 2); // About the amount.
}

TEST_F(PayingTest, aServersErrorInPlaceOfThePayPageCanBeRetried)
{
    launch();
    shop.on("/m/pay.php").status(502);
    openPayCentre();
    tapInPage("重新支付");
    EXPECT_TRUE(comesToRead("还需支付"));
}
