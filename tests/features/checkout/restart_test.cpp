/*
 * Puts a payment whose verdict is still missing into the shop and the ledger, and follows what a
 * starting or running client makes of it. The stored answer is checked at launch, when a pay page
 * is opened, or after the right customer has logged in, and it stays in the ledger until the shop
 * has judged it. The tests vary who is logged in, when the check fails and what else is on the
 * screen. Whether leavePayment() comes before or after launch() decides which of these moments
 * brings the check.
 */
#include "base/notices.h"
#include "base/user_defaults.h"
#include "core/request/identity.h"
#include "core/session/user_info.h"
#include "features/checkout/paying_fixture.h"
#include "features/checkout/payments.h"
#include "features/login/session.h"
#include "shell/app_notices.h"
#include "shell/current_customer.h"
#include "support/held_clock.h"

using namespace sampleshop;

// These start a client that was killed with a payment under way: before the wallet's answer, and after it.
class RestartTest : public PayingTest {
protected:
    // The trade is opened in the shop's world first, because the ledger entries need its number.
    // With false only the hand-off is stored, and the test has to supply the answer.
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
    EXPECT_EQ(sent("paycenter").size(), 1);
}

TEST_F(RestartTest, anUnansweredCheckIsRepeatedAtLaunch)
{
    leavePayment(true);
    launch();
    EXPECT_TRUE(comesToRead("支付成功"));
    EXPECT_TRUE(isPaid());
}

TEST_F(RestartTest, theAnswerThatStartsTheClientOutlastsABusySpell)
{
    leavePayment(false);
    // Two refusals spend the checks that happen unasked, so the tap on 重新确认 is the first to reach
    // a willing shop.
    onCheck().error(7, "系统繁忙").times(2);
    onQuestion().error(7, "系统繁忙");
    UserDefaults::set("Introduction", Client::version()); // Only the splash comes first.
    launch({ .showsOpening = true, .arrival = { walletSaysPaid(walletResult()), WalletSender } });
    ASSERT_TRUE(eventually([&] { return checks().size() == 2; }));
    waitForReplies();
    // Gives a further automatic check the time to show itself; the count must stay at two.
    skipTime(5);
    waitForReplies();
    EXPECT_EQ(checks().size(), 2);
    tapInPage("重新确认");
    EXPECT_TRUE(comesToRead("支付成功"));
}

TEST_F(RestartTest, aCheckThatIsLostDuringTheSplashIsRepeatedAfterIt)
{
    leavePayment(false);
    onCheck().drop();
    UserDefaults::set("Introduction", Client::version());
    {
        // Lives until the end of the block, so the lost check is over before the splash can end.
        const HeldClock splash;
        launch({ .showsOpening = true, .arrival = { walletSaysPaid(walletResult()), WalletSender } });
        ASSERT_TRUE(eventually([&] { return checks().size() == 1; }));
        waitForReplies();
    }
    EXPECT_TRUE(comesToRead("支付成功"));
}

TEST_F(RestartTest, anAnswerIsCheckedAlsoIfTheLoginHadLapsedBefore)
{
    leavePayment(true);
    VLUserInfo &session = VLUserInfo::sharedUserInfo();
    // Here nobody is logged in at the start, unlike anAnswerWaitsForItsOwnCustomer, where the
    // client belongs to somebody else.
    session.loginState = session.custId = "0";
    session.tokenId = "";
    shop.expireSessions();
    launch();
    EXPECT_TRUE(comesToRead("支付成功"));
}

TEST_F(RestartTest, afterALogoutNobodyElseHearsOfIt)
{
    leavePayment(true);
    {
        // Exists just for endSession() and is gone before launch() sets up the next client.
        const auto formerClients = make<CurrentCustomer>();
        endSession();
    }
    shop.expireSessions();
    launch();
    waitForReplies();
    EXPECT_FALSE(showsPayCentre());
    logIn("lin");
    notify(AppNotice::customerDidChange);
    EXPECT_TRUE(comesToRead("支付成功"));
}

TEST_F(RestartTest, aLapsedLoginIsAskedForAndThenTheCheckRepeated)
{
    leavePayment(true);
    // The check at launch takes one refusal, the tap on 重新确认 the other.
    onCheck().error(ErrorCode::LoginNeeded).times(2);
    VLUserInfo::sharedUserInfo().h5LoginStatus = 0; // The refusal may come before the shop's switch.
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

TEST_F(RestartTest, whoseLoginHasLapsedMeanwhileHearsItTooButNobodyElse)
{
    leavePayment(true);
    shop.expireSessions();
    Fault check = onCheck().hold();
    launch();
    // The login must have lapsed on the client while the check is still held, so the verdict finds
    // no logged-in user.
    ASSERT_TRUE(eventually([&] { return check.hits() == 1 && !VLUserInfo::sharedUserInfo().isUserLogin(); }));
    check.release();
    ASSERT_TRUE(comesToRead("支付成功"));
    logIn("new");
    notify(AppNotice::customerDidChange);
    EXPECT_FALSE(showsPayCentre());
}

TEST_F(RestartTest, aResultThatComesWithTheLoginForAnotherPurchaseNamesItsOrderAndLetsThatGoOn)
{
    launch();
    waitForReplies();
    // Stored after the launch, so the login below is what sets off the check.
    leavePayment(true);
    shop.expireSessions();
    open("product://pid=1043");
    tap("立即购买");
    auto check = onCheck().hold();
    typeLogin("lin", "velora1");
    // The purchase must have gone on before release(), so that the result arrives on top of it.
    ASSERT_TRUE(comesToReadPart("提交订单"));
    check.release();
    ASSERT_TRUE(comesToRead("支付成功"));
    EXPECT_TRUE(comesToRead("订单 " + idText(package().id)));
    savePicture("pay-earlier-order");
    goBack();
    EXPECT_TRUE(comesToReadPart("提交订单"));
}

TEST_F(RestartTest, anAnswerWaitsForItsOwnCustomer)
{
    leavePayment(true);
    logIn("new");
    launch();
    waitForReplies();
    EXPECT_TRUE(checks().isEmpty());
    EXPECT_FALSE(showsPayCentre());

    open("login://");
    typeLogin("lin", "velora1");
    EXPECT_TRUE(comesToRead("支付成功"));
    EXPECT_TRUE(isPaid());
}

TEST_F(RestartTest, anAnswerThatIsJudgedWhenAnotherCustomerHasComeWaitsForItsOwn)
{
    launch();
    waitForReplies();
    for (const bool isRefused : { true, false }) {
        order({ 1043 });
        leavePayment(true);
        // Both verdicts are held until another customer is logged in; neither may be shown or be
        // lost then.
        Fault verdict = isRefused ? onCheck().error(7).always().hold() : onCheck().hold();
        Payments::shared().repeatChecks();
        ASSERT_TRUE(eventually([&] { return verdict.hits() == 1; }));
        logIn("new");
        verdict.release();
        waitForReplies();
        EXPECT_FALSE(showsPayCentre());

        // Lifts the refusal, which always() would otherwise repeat for the right customer.
        verdict.end();
        logIn("lin");
        notify(AppNotice::customerDidChange);
        EXPECT_TRUE(comesToRead("支付成功"));
        goBack();
    }
}

TEST_F(RestartTest, onlyTheShopsWordEndsACheck)
{
    launch();
    waitForReplies();
    // A launch after this would repeat the check before the first reply is spoilt.
    leavePayment(true);
    for (const std::function<void(Fault)> &spoil : std::initializer_list<std::function<void(Fault)>> {
             [](Fault check) { check.body("<h1>维护中</h1>", "text/html"); }, [](Fault check) { check.body("[]"); },
             [](Fault check) { check.body(""); }, [](Fault check) { check.error(ErrorCode::TooOld); },
             [](Fault check) { check.cut(5); }, // The shop has acted.
         }) {
        spoil(onCheck());
        openPayCentre({ owed() });
        waitForReplies();
        // The answer must survive each unusable reply; the last of them comes after the shop has
        // acted, so the closing check finds a paid order.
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
    openPayCentre();
    ASSERT_TRUE(comesToRead("重新确认"));
    ASSERT_FALSE(isPaid());

    refusal.end();
    tapInPage("重新确认");
    EXPECT_TRUE(comesToRead("支付成功"));
}
