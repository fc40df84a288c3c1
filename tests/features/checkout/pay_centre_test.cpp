/*
 * Drives the pay page by taps, links and scripts while single replies of the shop are broken, held
 * back or refused. What counts is read from three places: the words on the screen, the requests
 * that the shop received and the record of what was handed to other apps. The fixture has placed
 * an order but launched nothing, so launch() comes before the pay page opens. A fault is set
 * before the step whose request it should meet; without always() or times() one request uses it
 * up, which lets a retry succeed.
 */
#include "features/checkout/paying_fixture.h"
#include "support/web_processes.h"
#include "ui/web/web_page.h"

using namespace sampleshop;

TEST_F(PayingTest, anAppThatShowsOnlyAnErrorPageCloses)
{
    launch();
    openPayCentre();
    const Fault error = shop.on("/alipay/app.html").status(503);
    tapInPage("支付宝");
    tapInPage("立即支付");
    // The hit proves that the app's page was really asked for; without it the next check could
    // pass before anything had opened.
    ASSERT_TRUE(eventually([&] { return error.hits() == 1; }));
    EXPECT_TRUE(eventually([] { return findView<ui::WebPage>()->isInside(VLUIUtils::topScreen()->view()); }));
}

TEST_F(PayingTest, onlyAWholeOrderFromThePayHostIsHandedOver)
{
    constexpr auto Orders = "/m/pay_request.php";
    const QString link = shop.address(Orders) + "?type=sdk&pay_id=82&trade=1";
    // Both host names lead to this machine, so a foreign order that was fetched would appear in
    // the shop's requests and break the count of one.
    const QString foreignLink = QString(link).replace("127.0.0.1", "localhost");
    launch();
    shop.on(Orders).body(R"({"errorCode":0})").always();
    shop.on("paycenter").body(QString("<a href='%1'>foreign</a> <a href='%2'>own</a>").arg(foreignLink, link).toUtf8());
    openPayCentre();

    tapInPage("foreign");
    tapInPage("own");
    ASSERT_TRUE(eventually([&] { return !shop.requests(Orders).isEmpty(); }));
    waitForReplies();
    EXPECT_EQ(sent(Orders).size(), 1);
    EXPECT_TRUE(lastRequest(Orders).headers["host"].startsWith("127.0.0.1"));
    EXPECT_EQ(device::StandIns::record(), QStringList());
}

TEST_F(PayingTest, belowAnotherScreenThePayPageLeadsNowhere)
{
    launch();
    openPayCentre();
    ASSERT_TRUE(comesToRead("还需支付"));
    ui::WebPage &page = *findView<ui::WebPage>();
    push(blankScreen("别处"));
    for (const char *const link : { "myorder://", "mybenefits://", "index://" }) {
        leadPage(page, link);
        waitForReplies();
        EXPECT_TRUE(reads("别处")) << link;
    }
    goBack();
    // The same link works once the page is on top again, so the silence in the loop came from the
    // covering screen and not from a dead link.
    page.run("location.href = 'myorder://'");
    EXPECT_TRUE(eventually([] { return !showsPayCentre(); }));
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
    EXPECT_TRUE(eventually([] { return !findView<ui::Spinner>(); }));

    shop.on("paycenter").body(R"({"errorCode":0})");
    tap("重试");
    EXPECT_TRUE(comesToRead("加载失败，请稍后重试"));
    EXPECT_EQ(shop.takeComplaints().size(), 1); // About the amount.
}

TEST_F(PayingTest, aServersErrorInPlaceOfThePayPageCanBeRetried)
{
    launch();
    shop.on("/m/pay.php").status(502);
    openPayCentre();
    tap("重试");
    EXPECT_TRUE(comesToRead("还需支付"));
}

TEST_F(PayingTest, aPaymentWhoseAnswerIsLostIsNoFailureAndTheShopIsAsked)
{
    launch();
    openPayCentre();
    // The shop has booked the payment although its answer is lost, as isPaid() shows below. With a
    // 502 on the same path, in aPaymentThatNeverArrivedCanBeMadeAgain, the order stays unpaid.
    shop.on("/m/pay_way.php").hangUp();
    payAtOnceByForm();
    ASSERT_TRUE(comesToRead("该订单无需支付"));
    waitForReplies();
    savePicture("pay-needless");
    EXPECT_TRUE(reads("该订单无需支付"));
    EXPECT_TRUE(isPaid());
    EXPECT_FALSE(reads("支付没有完成"));
    tap("查看订单");
    EXPECT_TRUE(comesToReadPart(idText(package().id)));
}

TEST_F(PayingTest, whileTheShopCannotBeAskedThePaymentStaysOpen)
{
    launch();
    openPayCentre();
    ASSERT_TRUE(comesToRead("还需支付"));
    shop.on("/m/pay_way.php").cut(5);
    Fault outage = shop.on("paycenter").status(503).always();
    payAtOnceByForm();
    ASSERT_TRUE(comesToRead("暂时无法确认，请不要重复付款"));
    // Counted before the tap: the doubtful words are still on the screen, so only a new request
    // shows that the shop was asked again.
    const qsizetype requests = sent("paycenter").size();
    tapInPage("重新确认");
    ASSERT_TRUE(eventually([&] { return sent("paycenter").size() > requests; }));
    ASSERT_TRUE(comesToRead("暂时无法确认，请不要重复付款"));
    outage.end();
    tapInPage("重新确认");
    EXPECT_TRUE(comesToRead("该订单无需支付"));
}

TEST_F(PayingTest, aResultWhosePageIsLostIsShownAgain)
{
    constexpr QPointF BesideTheWords { 5, 400 };
    // end() lifts the fault so that the shop judges for itself, error(7) refuses, hold() leaves
    // the check open, and 503 gives no verdict.
    const std::pair<QString, std::function<void(Fault)>> results[] = {
        { "支付成功", [](Fault check) { check.end(); } },
        { "支付没有完成", [](Fault check) { check.error(7).times(2); } },
        { "请稍候，不要重复付款", [](Fault check) { check.hold(); } },
        { "重新确认", [](Fault check) { check.status(503); } },
    };
    launch();
    useSilentApps();
    for (const auto &[words, answer] : results) {
        openPayCentre({ order({ 1043 }) });
        handOver("支付宝");
        answer(onCheck());
        device::StandIns::sendLink(walletSaysPaid(lastWalletResult()), WalletSender);
        ASSERT_TRUE(comesToRead(words));
        const qsizetype requests = sent("paycenter").size();
        tapAt(BesideTheWords); // Whoever has used it hears of a doubt, if there is any.
        endPageProcesses();
        tap("重试");
        ASSERT_TRUE(eventually([] { return !findView<ui::WebPage>()->isLoading(); }));
        EXPECT_TRUE(comesToRead(words));
        EXPECT_FALSE(reads("重试"));
        // The result comes back from what the client already knows; a reload that asked the shop
        // again would raise this number.
        EXPECT_EQ(sent("paycenter").size(), requests);
        goBack();
    }
}

TEST_F(PayingTest, aPaymentThatNeverArrivedCanBeMadeAgain)
{
    launch();
    openPayCentre();
    shop.on("/m/pay_way.php").status(502);
    payAtOnceByForm();
    // The first load came with openPayCentre(), the second follows the failed payment. The words
    // awaited next were on the old page too, so the count has to come first.
    ASSERT_TRUE(eventually([&] { return shop.requests("/m/pay.php").size() == 2; }));
    ASSERT_TRUE(comesToRead("还需支付"));
    EXPECT_FALSE(isPaid());
    tapInPage("演示支付");
    tapInPage("立即支付");
    EXPECT_TRUE(comesToRead("支付成功"));
}

TEST_F(PayingTest, aLinkThatBringsNoPageLeavesThePayPageAlone)
{
    launch();
    openPayCentre();
    ASSERT_TRUE(comesToRead("还需支付"));
    findView<ui::WebPage>()->run("location.href = 'tel:4001234'");
    ASSERT_TRUE(eventually([] { return !device::StandIns::record().isEmpty(); }));
    waitForReplies();
    EXPECT_TRUE(reads("还需支付"));
    EXPECT_EQ(sent("paycenter").size(), 1);
}

TEST_F(PayingTest, aLapsedLoginIsAskedForBeforeThePayPage)
{
    launch();
    // Replies to the launch must be in before the sessions end, or one of them could meet the
    // lapsed login first.
    waitForReplies();
    shop.expireSessions();
    openPayCentre();
    typeLogin("lin", "velora1");
    EXPECT_TRUE(comesToRead("还需支付"));
}

TEST_F(PayingTest, anOrderForTheAppThatDoesNotComeIsToldAndCanBeAskedForAgain)
{
    launch();
    useSilentApps();
    shop.on("/m/pay_request.php").drop();
    openPayCentre();
    tapInPage("立即支付");
    EXPECT_TRUE(comesToReadPart("网络不给力"));
    EXPECT_EQ(device::StandIns::record(), QStringList());
    handOver("支付宝");
}

TEST_F(PayingTest, whoHasGoneBackIsLedToNoApp)
{
    launch();
    useSilentApps();
    openPayCentre();
    // Held so that the order is still under way when goBack() leaves the page; release() delivers
    // it after that.
    auto order = shop.on("/m/pay_request.php").hold();
    tapInPage("支付宝");
    tapInPage("立即支付");
    ASSERT_TRUE(eventually([&] { return order.hits() == 1; }));
    withInstantReplies([&] {
        goBack();
        order.release();
    });
    waitForReplies();
    EXPECT_FALSE(showsPayCentre());
    EXPECT_EQ(device::StandIns::record(), QStringList());
}
