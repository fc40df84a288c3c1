/*
 * Runs every row of SentThings through a missing network, a lapsed login, a change of customer, a
 * refusal and a lost answer. Each test starts with the row's preparation done and counts requests
 * from there, so sentCount() tells what the send step alone has caused. Answers are mostly held,
 * which lets a test change the circumstances while a request is under way. A test with a second
 * part calls beginAnew() to get back to the same start.
 */
#include "app/sendings/sent_things.h"
#include "base/notices.h"
#include "core/request/model.h"
#include "net/reach.h"
#include "sampleshop/state/world.h"
#include "shell/app_notices.h"
#include "shell/screens.h"
#include "ui/screens/navigation_controller.h"

// Sends each of them in bad circumstances.
class SendingTest : public SentThings, public testing::WithParamInterface<Sent> {
protected:
    void SetUp() override
    {
        ShopTest::SetUp();
        // Stands in for the settlement that the shop's flow would open, so that rows ending there
        // need only its title. It must be set before begin(), which already runs the row's first
        // steps.
        screens().settlement.make = [](const QString &) { return blankScreen("订单结算"); };
        begin();
    }

    // The world is filled after the login and before the row's steps, which rely on these goods,
    // the invoice "甲公司" and the checked phone.
    void begin()
    {
        change("lin");
        shop.withWorld([](sampleshop::World &world) {
            sampleshop::Customer &lin = *world.findCustomer("lin");
            lin.cart = { .lines = { { .item = 104201, .gift = 1908 }, { .item = 1401 }, { .item = 1610 } } };
            lin.invoices = { { 1, "甲公司", "明细" } };
            lin.security = { .paymentPassword = PaymentPassword, .checked = { lin.phone, CheckedCode, world.now() } };
            for (auto &[udid, device] : world.devices)
                device.shaking = {}; // The first prize is one that must be claimed.
        });
        prepare();
    }

    void prepare()
    {
        GetParam().prepare();
        waitForReplies();
        // Taken once all replies are in, so that requests made by the preparation itself don't
        // count as sendings.
        sentBefore_ = countAll();
    }

    // Passes through customer "new", so that begin() is a real change back to "lin". What lies
    // over the tabs is closed before the stack is popped.
    void beginAnew()
    {
        constexpr int MostLayers = 3; // That may still lie over the tabs.
        change("new");
        for (int layer = 0; layer < MostLayers; ++layer) {
            ui::Customer::pressKey(Qt::Key_Escape);
            skipAnimations();
        }
        VLUIUtils::tabBarSelectIndex(Tab::Home, VLUIUtils::Stack::PopToRoot);
        skipTime(3); // Until no toast is left.
        begin();
    }

    // As if the session had come from another device: at once, whatever shows.
    void change(const char *customer)
    {
        logIn(customer);
        notify(AppNotice::customerDidChange);
        skipAnimations();
    }

    // Also where the shop would serve a guest.
    void sendWithLapsedLogin()
    {
        // The request leaves while the login is still good. Only when it has arrived does the
        // session expire, and then the held error is let go.
        auto answer = shop.on(GetParam().action).error(ErrorCode::LoginNeeded).hold();
        sendAndWaitFor(answer);
        shop.expireSessions();
        answer.release();
        ASSERT_TRUE(comesToRead("登录"));
    }

    // The caller has to keep the fault and release it, as the refusal is held until then.
    sampleshop::Fault refuseLate() { return shop.on(GetParam().action).error(7, "系统繁忙").hold(); }

    void sendAndWaitFor(const sampleshop::Fault &answer)
    {
        GetParam().send();
        ASSERT_TRUE(eventually([&] { return answer.hits() == 1; }));
    }

    // What is covered can't be tapped, and that is soon found.
    static void tryToSendAgain()
    {
        // Shortens the wait for something to tap. An exception here is as good as a tap without
        // effect, since the tests judge by sentCount().
        const Impatience soon(0.3);
        try {
            GetParam().send();
        } catch (const std::runtime_error &) {
        }
    }

    qsizetype sentCount() const { return countAll() - sentBefore_; }

private:
    qsizetype countAll() const
    {
        // Some actions may also be asked with act "get", which isn't counted as a sending.
        const auto changesSomething = [](const sampleshop::Request &request) { return request.value("act") != "get"; };
        return std::ranges::count_if(shop.requests(GetParam().action), changesSomething);
    }

    qsizetype sentBefore_ = 0;
};

void PrintTo(const Sent &sent, std::ostream *out)
{
    *out << sent.action << " of " << sent.sender;
}

// Test names must be unique and made of letters, digits and underscores, so no two rows may share
// both sender and action. An example is CheckoutViewController_submit_order_flow.
static std::string sentName(const testing::TestParamInfo<Sent> &info)
{
    return std::string(info.param.sender) + '_' + info.param.action;
}

INSTANTIATE_TEST_SUITE_P(Sendings, SendingTest, testing::ValuesIn(SentThings::all()), sentName);

// Offline nothing may go out. With the lapsed login one request is refused, and after the login a
// SentAgain row sends it by itself, which makes 2. A LeftToCustomer row stays at 1, and prepare()
// then sets the count back to 0, so that the customer's own tap makes 1.
TEST_P(SendingTest, waitsForNetworkAndLoginAndNothingIsLost)
{
    net::overrideReach(net::Reach::None);
    GetParam().send();
    EXPECT_TRUE(comesToRead("请检查您的设备是否已经联网"));
    EXPECT_EQ(sentCount(), 0);
    skipTime(2); // Some screens rest as long as that can be read.

    net::overrideReach(net::Reach::Wifi);
    sendWithLapsedLogin();
    typeLogin("lin", "velora1");
    if (GetParam().afterLogin == Sent::LeftToCustomer) {
        EXPECT_TRUE(comesToRead("提交订单"));
        EXPECT_EQ(sentCount(), 1);
        prepare();
        GetParam().send();
    }
    const int expected = GetParam().afterLogin == Sent::SentAgain ? 2 : 1;
    EXPECT_TRUE(eventually([&] { return sentCount() == expected; }));
    if (GetParam().outcome)
        EXPECT_TRUE(comesToRead(GetParam().outcome));
}

// Somebody else logs in, first in answer to the lapsed login and then while a refusal is under
// way. The request may not be repeated for them, nor its result shown.
TEST_P(SendingTest, nothingIsDoneOrToldForSomebodyElse)
{
    sendWithLapsedLogin();
    typeLogin("new", "velora1");
    // Gives a wrongly repeated request the time to be counted.
    waitForReplies();
    EXPECT_EQ(sentCount(), 1);
    EXPECT_FALSE(GetParam().outcome && reads(GetParam().outcome));

    beginAnew();
    auto answer = refuseLate();
    sendAndWaitFor(answer);
    change("new");
    answer.release();
    waitForReplies();
    EXPECT_FALSE(reads(GetParam().refusal));
}

// While the first request is held, a second attempt must not reach the shop, and the refusal must
// be read even after its screen was popped. When the answer is lost, neither success nor refusal
// may be claimed.
TEST_P(SendingTest, goesOutOnceAndOnlyTheShopSaysWhatBecameOfIt)
{
    auto answer = refuseLate();
    sendAndWaitFor(answer);
    tryToSendAgain();
    VLUIUtils::selectedTab()->popToRoot(ui::Animated::No);
    answer.release();
    EXPECT_TRUE(comesToRead(GetParam().refusal));
    EXPECT_EQ(sentCount(), 1);

    beginAnew();
    shop.on(GetParam().action).drop();
    GetParam().send();
    ASSERT_TRUE(comesToRead("网络异常，没有收到结果"));
    waitForReplies();
    EXPECT_EQ(sentCount(), 1);
    EXPECT_FALSE(reads(GetParam().refusal));
    // Sending twice does no harm here, so no question is asked. For the others the count stays at
    // 1 until "再次提交" is tapped, and then becomes 2.
    if (GetParam().isHarmlessTwice())
        return;
    tap("确定");
    GetParam().send();
    EXPECT_TRUE(comesToRead("可能重复提交"));
    EXPECT_EQ(sentCount(), 1);
    tap("再次提交");
    EXPECT_TRUE(eventually([this] { return sentCount() == 2; }));
}

// Those that name what they are about.
class NamedThingTest : public SendingTest {
public:
    // Keeps the rows whose repetition holds steps instead of a Repetition, so sendingAnother() is
    // never null in these tests.
    static QList<Sent> all()
    {
        QList<Sent> things = SendingTest::all();
        things.removeIf([](const Sent &sent) { return !sent.sendingAnother(); });
        return things;
    }
};

INSTANTIATE_TEST_SUITE_P(Sendings, NamedThingTest, testing::ValuesIn(NamedThingTest::all()), sentName);

// One thing is left in doubt, and another is sent without being held up by a question: the lost
// request and the new one make 2.
TEST_P(NamedThingTest, keepsItsDoubtToItself)
{
    shop.on(GetParam().action).drop();
    GetParam().send();
    ASSERT_TRUE(comesToRead("网络异常，没有收到结果"));
    waitForReplies();
    tap("确定");
    (*GetParam().sendingAnother())();
    EXPECT_TRUE(eventually([this] { return sentCount() == 2; }));
}

TEST_P(NamedThingTest, tellsOfMoneySpentWhenItsScreenHasGone)
{
    const QMap<QString, QString> news {
        { "ConfirmChargeController", "充值订单已提交，请到“我的订单”查看" },
        { "LottertichketViewController", "投注已提交，请到“我的订单”查看" },
        { "OrderSettlementViewController", "订单已提交，请到“我的订单”查看" },
        { "CheckoutViewController", "订单已提交，请到“我的订单”查看" },
    };
    auto answer = shop.on(GetParam().action).hold();
    sendAndWaitFor(answer);
    VLUIUtils::selectedTab()->popToRoot(ui::Animated::No);
    answer.release();
    waitForReplies();
    // Senders that aren't in the map give an empty string. For them no message with "确定" may
    // appear.
    if (const QString words = news.value(GetParam().sender); !words.isEmpty())
        EXPECT_TRUE(reads(words));
    else
        EXPECT_FALSE(reads("确定"));
    if (GetParam().action == QString("submit_order_flow"))
        EXPECT_EQ(VLTabBarController::current()->getCartBadge().toInt(), shop.cart("lin").size());
}

// The doubt belongs to the product, not to the screen, so one lost request for 1601 must make all
// four ways ask. "取消" leaves the doubt in place for the next way. A new add_cart row changes the
// count of 4 and has to be considered here.
TEST_F(ShopTest, aProductInDoubtIsAskedAboutOnEveryWayIntoTheCart)
{
    QList<Sent> ways = SentThings::all();
    ways.removeIf([](const Sent &sent) { return sent.action != QString("add_cart"); });
    ASSERT_EQ(ways.size(), 4);
    logIn("lin");
    shop.on("add_cart").drop();
    open("addcart://pid=1601");
    ASSERT_TRUE(comesToRead("网络异常，没有收到结果"));
    tap("确定");
    for (const Sent &way : ways) {
        SCOPED_TRACE(way.sender);
        way.prepare();
        waitForReplies();
        way.send();
        EXPECT_TRUE(comesToRead("可能重复提交"));
        tap("取消");
    }
}
