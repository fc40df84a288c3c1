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
        shop.fillCart("lin", { { 104201, 2 } });
        shop.withWorld([](World &world) { ASSERT_EQ(placeOrder(world, *world.findCustomer("lin")), QString()); });
    }

    Package package() const { return shop.orders("lin").last().packages.first(); }
    bool isPaid() const { return package().state != OrderState::Unpaid; }
    static bool showsPayCentre() { return dynamic_cast<PayCenterViewController *>(VLUIUtils::topScreen()); }

    void openPayCentre() { open("paycenter://" + idText(package().id) + ',' + yuanText(package().payable())); }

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
        shop.withWorld([&](World &world) { result = world.trades.begin()->second.walletResult(); });
        return result;
    }

    // What a client that is killed now would find at its next start, and nothing else.
    static void forgetAllButTheDisk()
    {
        QFile file(Files::documents() + "/user_defaults.json");
        ASSERT_TRUE(file.open(QIODevice::ReadOnly));
        const Value onDisk = Value::fromJson(file.readAll());
        for (const char *key : { "pending wallet payments", "pending wechat payment" })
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
    Fault check = shop.on("paycenter").hold();
    leaveAppBy("确认付款");
    ASSERT_TRUE(comesToRead("请稍候，不要重复付款"));
    check.release();
    ASSERT_TRUE(comesToRead("支付成功"));
    savePicture("pay-success");
    EXPECT_TRUE(isPaid());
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
    device::StandIns::install("alipay");
    device::StandIns::install("weixin");
    Configuration::overlay(Value::fromJson(R"({ "device": { "web_apps": null } })"));
    qsizetype handOffs = 0;
    for (const QString way : { "支付宝", "微信支付" }) {
        openPayCentre();
        tapInPage(way);
        tapInPage("立即支付");
        ASSERT_TRUE(eventually([&] { return device::StandIns::record().size() > handOffs; }));
        forgetAllButTheDisk();
        if (handOffs++ == 0)
            continue; // Paid last, so that the order can be handed over twice.
        sendLink(WeChatSaysPaid, WeChat::Sender);
        EXPECT_TRUE(comesToRead("支付成功"));
        goBack();
    }
    shop.withWorld([](World &world) {
        const QString order = unescape(device::StandIns::record().first());
        std::erase_if(world.trades, [&](const auto &trade) { return !order.contains(trade.first); });
    });
    sendLink(walletSaysPaid(walletResult()), WalletSender);
    EXPECT_TRUE(comesToRead("支付成功"));
    EXPECT_TRUE(isPaid());
}

TEST_F(PayingTest, aChatHandOffThatNeverCameBackLapses)
{
    launch();
    device::StandIns::install("weixin");
    Configuration::overlay(Value::fromJson(R"({ "device": { "web_apps": null } })"));
    Payments::shared().payByWeChat(Value::dictionary({ { "trade_token", "1" } }));
    ASSERT_TRUE(eventually([] { return !device::StandIns::record().isEmpty(); }));

    Clock::setDate(Clock::date().addDays(2));
    sendLink(WeChatSaysPaid, WeChat::Sender);
    EXPECT_FALSE(showsPayCentre());
}

// These start a client that was killed with a payment under way: before the wallet's answer, and after it.
class RestartTest : public PayingTest {
protected:
    void leavePayment(bool isAnswered)
    {
        const Debt debt { package().id, package().payable() };
        Trade trade { .customer = shop.customer("lin").id, .debts = { debt } };
        shop.withWorld([&](World &world) { trade = openTrade(world, trade); });
        Value entry = Value::dictionary(
            { { "orderParams", "order_info=" + idText(debt.order) + ',' + yuanText(debt.amount) + "&order_type=0" } });
        if (isAnswered)
            entry.set("checkText", "resultStatus={9000};memo={};result={" + trade.walletResult() + '}');
        UserDefaults::set("pending wallet payments", Value::dictionary({ { trade.number.toUtf8(), entry } }));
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

TEST_F(RestartTest, aLapsedLoginIsNoVerdictOnThePayment)
{
    leavePayment(true);
    shop.on("paycenter").error(ErrorCode::LoginNeeded).once();
    launch();
    tapInPage("重新确认");
    EXPECT_TRUE(comesToRead("支付成功"));
    EXPECT_TRUE(isPaid());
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
    shop.on("paycenter").status(503).times(2);
    leaveAppBy("确认付款");
    ASSERT_TRUE(comesToRead("重新确认"));
    savePicture("pay-unverified");

    goBack();
    openPayCentre();
    waitForReplies();
    ASSERT_TRUE(comesToRead("重新确认"));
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
    const QString link = shop.address(Orders) + "?type=sdk&pay_id=82";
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
    open("paycenter://" + idText(package().id) + ",0.01");
    EXPECT_TRUE(comesToRead("支付金额与订单不符"));
    savePicture("pay-refused");
    EXPECT_FALSE(findView<ui::Spinner>());

    shop.on("paycenter").remove("/pay_url").set("/errorCode", "0");
    tap("重试");
    EXPECT_TRUE(comesToRead("支付没有完成"));
}
