/*
 * Follows a phone top-up from choosing number and face value through the confirmation to payment,
 * including refusals, lost answers and impatient taps. Many tests hold a reply back, act while it
 * is pending and then release it, which fixes the order of events that would otherwise depend on
 * timing. The result is checked on the screen, in the requests sent and in the shop's own records,
 * where amounts are whole cents: 128'50 is 128.50. The customer used throughout starts with that
 * balance and two earlier top-ups, and the newest top-up comes first.
 */
#include "base/configuration.h"
#include "base/notices.h"
#include "core/session/user_info.h"
#include "device/stand_ins.h"
#include "features/wallet/top_up/charge_view_controller.h"
#include "net/reach.h"
#include "sampleshop/state/world.h"
#include "shell/app_notices.h"
#include "shell/screens.h"
#include "support/shop_test.h"
#include "ui/controls/switch.h"
#include "ui/screens/navigation_controller.h"

namespace {

struct TopUpTest : ShopTest {
    static constexpr auto OutOfStock = "此面值暂时缺货，请选择其他面值";

    // An empty number opens the screen with nothing filled in.
    void openFor(const QString &number)
    {
        logIn("lin");
        push(screens().topUpAgain(number));
        waitForReplies();
    }

    // The property need not be a phone number; a test also picks a birthday.
    static void pick(const QString &person, const QString &property)
    {
        tapPicture("shoujichong");
        tap(person);
        tap(property);
    }

    static void useBalance() { tap(*findView<ui::Switch>()); }
};

TEST(TopUp, aPickedNumberLosesCountryCodeAndPunctuation)
{
    EXPECT_EQ(ChargeViewController::processNumber("+86 138-1234 5678"), "13812345678");
    // Brackets, blanks, hyphens, * and # are dropped, but a letter stays.
    EXPECT_EQ(ChargeViewController::processNumber("(010) 6555-0142*#x"), "01065550142x");
    // The country code goes only at the very start. Here a blank precedes it, so just the blank
    // and the plus are removed and 86 remains.
    EXPECT_EQ(ChargeViewController::processNumber(" +86138"), "86138");
}

TEST_F(TopUpTest, aGuestPicksAContactLogsInUsesTheBalanceAndPaysTheRest)
{
    open("recharge://");
    tap("200元");
    tapPicture("shoujichong");
    ASSERT_TRUE(comesToRead("陈晓雨"));
    savePicture("contacts");
    tap("陈晓雨");
    savePicture("contact");
    tap("+86 186-1234-5678");
    ASSERT_TRUE(comesToRead("¥ 196.00-198.00"));
    savePicture("topup");
    tap("下一步");
    typeLogin("lin", "velora1");

    ASSERT_TRUE(comesToRead("确认充值信息"));
    waitForReplies();
    useBalance();
    // The price of 196.00 less the balance of 128.50.
    EXPECT_TRUE(reads("¥ 67.50"));
    savePicture("topup-confirm");
    tap("立即支付");
    tapInPage("支付宝");
    tapInPage("立即支付");
    tapInPage("确认付款");
    ASSERT_TRUE(comesToRead("支付成功"));
    tapInPage("查看订单");
    EXPECT_TRUE(comesToReadPart("18612345678"));

    // The payment has left several screens on top, so this goes back until the confirmation is in
    // front again.
    while (!reads("确认充值信息"))
        goBack();
    waitForReplies();
    EXPECT_TRUE(reads("¥ 0.00")) << "The balance is the old one.";
    // The order is already paid, so this tap must not create another: the shop ends up with the
    // two earlier top-ups and one new.
    tap("立即支付");
    EXPECT_TRUE(comesToReadPart("无需支付"));

    EXPECT_EQ(sent("paycenter").first().value("order_type"), "1");
    const sampleshop::Customer lin = shop.customer("lin");
    ASSERT_EQ(lin.topUps.size(), 3); // Two are from before.
    EXPECT_EQ(lin.topUps.first().number, "18612345678");
    EXPECT_EQ(lin.topUps.first().faceValue, 200'00);
    EXPECT_NE(lin.topUps.first().paid, 0);
    EXPECT_EQ(lin.cash, 0);

    open("recharge://");
    EXPECT_TRUE(comesToRead("18612345678"));
}

TEST_F(TopUpTest, theLastNumberIsOfferedToItsCustomerAndToGuestsOnly)
{
    openFor("13812345678");
    // Going on to the confirmation is what makes the app remember the number.
    tap("下一步");
    ASSERT_TRUE(comesToRead("确认充值信息"));
    // The empty name stands for a guest, who is offered the number just as its own customer is;
    // another customer is not.
    for (const auto &[customer, isOffered] : { std::pair("lin", true), { "new", false }, { "", true } }) {
        SCOPED_TRACE(customer);
        if (*customer)
            logIn(customer);
        else
            VLUserInfo::sharedUserInfo().clearUserInfo();
        notify(AppNotice::customerDidChange);
        open("recharge://");
        waitForReplies();
        EXPECT_EQ(reads("13812345678"), isOffered);
    }
}

TEST_F(TopUpTest, anImpatientFingerOrdersNothingThatHasOnlyJustCome)
{
    openFor("13812345678");
    tap("下一步");
    ASSERT_TRUE(comesToRead("确认充值信息"));
    ui::Customer::wait(0.5); // Every new screen ignores the first touches.
    ui::Customer::tapUnread("立即支付");
    waitForReplies();
    EXPECT_TRUE(sent("recharge_make_order").isEmpty());
    // The same button works now, so it was the early touch that was ignored and not the button
    // that was dead.
    tap("立即支付");
    EXPECT_TRUE(comesToRead("支付中心"));
}

TEST_F(TopUpTest, onlyWhatWasChosenAtTheTapIsConfirmed)
{
    openFor("13812345678");
    // The price for 10 is held and marked with an odd value, so it would be noticed if it arrived
    // late and replaced the price for 100.
    auto late = shop.on("recharge_price").where("charge_amount", "10").set("/sale_price", "1").hold();
    tap("10元");
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    tap("100元");
    // The step to the confirmation asks for the number's location first; holding that keeps the
    // step under way while the choices change.
    auto location = shop.on("recharge_phone_location").hold();
    tap("下一步");
    late.release();

    // The customer goes on choosing while the step is under way, and that is answered first.
    shop.on("recharge_price").where("charge_amount", "20").set("/sale_price", "2");
    tap("20元");
    pick("何师傅", "189 2200 3311");
    ASSERT_TRUE(comesToRead("¥ 2"));
    // The new choice has its price, yet the step still waits for the held reply.
    EXPECT_FALSE(reads("确认充值信息"));
    location.release();

    ASSERT_TRUE(comesToRead("确认充值信息"));
    tap("立即支付");
    ASSERT_TRUE(eventually([&] { return shop.customer("lin").topUps.size() == 3; }));
    const sampleshop::TopUp order = shop.customer("lin").topUps.first();
    // Number, face value, price and cash used are those of the tap on the next step, not the 20
    // and the other contact chosen after it.
    EXPECT_EQ(std::tuple(order.number, order.faceValue, order.price, order.cashUsed),
        std::tuple("13812345678", 100'00, 99'00, 0));
}

TEST_F(TopUpTest, nothingIsAskedBeforeThereIsAFaceValue)
{
    // The face values come with this reply, so while it is held there is nothing to order.
    auto faceValues = shop.on("recharge_price").hold();
    logIn("lin");
    push(screens().topUpAgain("13812345678"));
    ASSERT_TRUE(eventually([&] { return faceValues.hits() == 1; }));
    tap("下一步");
    // Return in the number field is the second way to start a step, and it must do nothing here
    // either.
    tap("13812345678");
    type("\n");
    faceValues.release();
    ASSERT_TRUE(comesToRead("¥ 49.00-49.50"));
    waitForReplies();
    // Checked after the release, as the early attempts must not have been put off until the face
    // values came.
    EXPECT_TRUE(sent("recharge_phone_location").isEmpty());
    tap("下一步");
    EXPECT_TRUE(comesToRead("确认充值信息"));
}

TEST_F(TopUpTest, outOfStockHoldsOnlyForItsNumberAndFaceValue)
{
    openFor("18922003311");
    tap("200元");
    waitForReplies();
    tap("下一步");
    ASSERT_TRUE(comesToRead(OutOfStock));
    // Lets the first message go away, so that the check below can only find a new one.
    skipTime(4);
    tap("下一步");
    EXPECT_TRUE(reads(OutOfStock));
    waitForReplies();
    // The second refusal came without asking again: the app remembers that this number and face
    // value are out of stock.
    EXPECT_EQ(sent("recharge_phone_location").size(), 1);

    // Another number with the same face value is free of that and reaches its price.
    pick("爸爸", "139 0123 4567");
    tap("下一步");
    EXPECT_TRUE(comesToRead("¥ 198.00"));
}

TEST_F(TopUpTest, whatIsWrongIsSaidAndLeadsNowhere)
{
    shop.on("recharge_price").error(7, "系统繁忙");
    openFor({});
    savePicture("topup-failed");
    tap("加载失败，请点击屏幕重试");
    ASSERT_TRUE(comesToRead("¥ 49.00-49.50"));
    tap("下一步");
    EXPECT_TRUE(reads("请输入手机号码"));
    // A date is refused as soon as it is picked, whereas the landline number below is accepted at
    // first and refused only at the next step.
    pick("妈妈", "1961-09-28");
    EXPECT_TRUE(reads("手机号输入不正确"));
    pick("周远", "(021) 5555-0188");
    tap("下一步");
    EXPECT_TRUE(comesToRead("请输入正确的手机号码"));

    pick("周远", "131-3000-2014");
    // A reply without a price is treated like a face value that is out of stock.
    shop.on("recharge_price").remove("/sale_price");
    tap("下一步");
    EXPECT_TRUE(comesToRead(OutOfStock));
    EXPECT_FALSE(reads("确认充值信息"));

    // A contacts file that does not exist gives an empty list, and cancelling keeps the number
    // picked before.
    Configuration::overlay(Value::fromJson(R"({ "device": { "contacts": "/no/such.vcf" } })"));
    tapPicture("shoujichong");
    EXPECT_TRUE(comesToRead("没有联系人"));
    tap("取消");
    EXPECT_TRUE(reads("13130002014"));
}

TEST_F(TopUpTest, twoTapsMakeOneOrderAndABalanceThatPaysAllLeadsToTheOrders)
{
    openFor("13812345678");
    // Prepared for two requests, so that a second one would be held as well instead of slipping
    // through.
    auto location = shop.on("recharge_phone_location").hold().times(2);
    tap("下一步");
    tap("下一步");
    location.release();
    ASSERT_TRUE(comesToRead("确认充值信息"));
    waitForReplies();
    // Root, top-up and confirmation; a second confirmation would make it four.
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 3);
    useBalance();
    EXPECT_TRUE(reads("¥ 0.0"));

    shop.on("recharge_make_order").error(7, "系统繁忙");
    tap("立即支付");
    ASSERT_TRUE(comesToRead("系统繁忙"));
    waitForReplies();
    auto order = shop.on("recharge_make_order").hold();
    tap("立即支付");
    tap("立即支付");
    order.release();
    for (int visit = 0; visit < 2; ++visit) { // The second tap only leads there again.
        ASSERT_TRUE(comesToRead("手机充值订单"));
        waitForReplies();
        savePicture("topup-orders");
        goBack();
        // 128.50 - 49.50: the balance has been asked for again after the order.
        EXPECT_TRUE(reads("¥ 79.00"));
        tap("立即支付");
    }
    // The price was taken off once, in spite of the repeated taps.
    EXPECT_EQ(shop.customer("lin").cash, 128'50 - 49'50);
}

TEST_F(TopUpTest, aBalanceThatFailsIsAskedForAgainAndNoOrderOvertakesIt)
{
    openFor("13812345678");
    shop.on("recharge_cust_cash").error(7, "系统繁忙");
    tap("下一步");
    ASSERT_TRUE(comesToRead("系统繁忙"));
    skipTime(3);
    useBalance();
    savePicture("topup-balance-failed");
    // A different text from the first failure, so its appearance proves that the tap asked for the
    // balance again.
    shop.on("recharge_cust_cash").error(7, "还是繁忙");
    tap("立即支付");
    ASSERT_TRUE(comesToRead("还是繁忙"));
    skipTime(3);
    // While the balance is on its way, the tap on the pay button must not send an order.
    auto late = shop.on("recharge_cust_cash").hold();
    tap("加载失败，请点击屏幕重试");
    tap("立即支付");
    late.release();
    ASSERT_TRUE(comesToRead("¥ 128.50"));
    waitForReplies();
    EXPECT_TRUE(sent("recharge_make_order").isEmpty());
}

TEST_F(TopUpTest, aBalanceThatWasSpentElsewhereIsAskedForAgainAfterTheRefusal)
{
    openFor("13812345678");
    tap("下一步");
    ASSERT_TRUE(comesToRead("确认充值信息"));
    waitForReplies();
    useBalance();
    // Changes the shop's record behind the app's back; the confirmation still counts on the old
    // balance.
    shop.withWorld([](sampleshop::World &world) { world.findCustomer("lin")->cash = 20'00; });
    tap("立即支付");
    ASSERT_TRUE(comesToRead("账户余额不足"));
    // The new balance of 20.00 has been fetched and leaves 49.50 - 20.00 to pay.
    EXPECT_TRUE(comesToRead("¥ 29.50"));
    tap("立即支付");
    EXPECT_TRUE(comesToRead("还需支付"));
    EXPECT_EQ(shop.customer("lin").topUps.first().cashUsed, 20'00);
}

TEST_F(TopUpTest, anOrderWaitsForALapsedLoginAndOneWhoseAnswerIsLostSaysWhereToLook)
{
    openFor("13812345678");
    tap("下一步");
    ASSERT_TRUE(comesToRead("确认充值信息"));
    waitForReplies();
    useBalance();
    // Without a network the tap ends in a message, and the order can be tried again once there is
    // one.
    net::overrideReach(net::Reach::None);
    tap("立即支付");
    EXPECT_TRUE(comesToRead("请检查您的设备是否已经联网"));
    net::overrideReach(net::Reach::Wifi);

    // The two replies are used in this order: the first asks for a login, and the order repeated
    // after it loses its connection.
    shop.on("recharge_make_order").error(96);
    shop.on("recharge_make_order").hangUp();
    tap("立即支付");
    typeLogin("lin", "velora1");
    EXPECT_TRUE(comesToReadPart("充值订单可能已经提交"));
    // The order was carried out although its answer was lost, which is why the message only says
    // that it may have been submitted.
    EXPECT_EQ(shop.customer("lin").cash, 128'50 - 49'50);
}

TEST_F(TopUpTest, theServiceIsDialledIfTheDeviceCan)
{
    openFor({});
    tapPicture("sshoujic");
    savePicture("topup-notes");
    device::StandIns::allowCalls(false);
    tap("400-000-2014");
    EXPECT_TRUE(comesToRead("您的设备无法进行拨号"));
    tap("确定");
    device::StandIns::allowCalls(true);
    tap("010-5550-2014");
    // Only the second number is on record, so nothing was dialled while calls were not allowed.
    EXPECT_EQ(device::StandIns::record(), QStringList("tel://010-5550-2014"));
}

}
