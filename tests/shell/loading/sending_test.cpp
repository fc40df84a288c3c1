/*
 * Tests what Sending does around a purchase: whether it asks before a possible repeat, where it
 * tells of a success, and when it brings up a login. Shop::buy names the goods and hands over a
 * function that stores the answer callback, so a test decides when and how the server replies.
 * SendingThingsTest keeps these callbacks by name after their screens are left, and logs in a new
 * customer where a clean record is needed.
 */
#include "shell/loading/sending.h"

#include "base/notices.h"
#include "core/session/user_info.h"
#include "shell/app_notices.h"
#include "shell/shell_test.h"
#include "support/customer.h"

namespace {

constexpr auto Question = "可能重复提交";
constexpr auto News = "订单已提交";
constexpr auto Receipt = "购买成功";
constexpr auto LoginFirst = "请先登录";

VLModel lapsed()
{
    VLModel reply;
    reply.hasError = true;
    reply.errorCode = ErrorCode::LoginNeeded;
    reply.errorMsg = LoginFirst;
    return reply;
}

// A screen that buys something. The test plays its server.
struct Shop : ui::ViewController {
    void buy(const QString &goods)
    {
        // Runs only when the request really goes out. Until then answer stays empty, which the
        // tests use as the sign that nothing was sent.
        const auto hear = [this](const Action<const VLModel &> &heard) { answer = heard; };
        const auto showReceipt = [this] { push(blankScreen(Receipt)); };
        // "lamp+book" becomes two things, so one of them can be settled later by another purchase
        // while the other stays in doubt.
        sending.sendBy<VLModel>(Things("buy", goods.split('+')), { this, showReceipt }, hear);
    }

    Sending sending { this, { .waiting = Waiting::none(), .news = News } };
    Action<const VLModel &> answer;
};

class SendingThingsTest : public ShellTest {
protected:
    void SetUp() override
    {
        ShellTest::SetUp();
        logInAsNextCustomer();
    }

    void logInAsNextCustomer()
    {
        // The session gets its new number before the notice goes out, so whoever hears the notice
        // already finds the new customer.
        VLUserInfo &session = VLUserInfo::sharedUserInfo();
        session.custId = QString::number(++customer_);
        session.loginState = "1";
        notify(AppNotice::customerDidChange);
        settle();
    }

    static Ref<Shop> enterShop()
    {
        const auto shop = make<Shop>();
        VLUIUtils::selectedTab()->push(shop);
        settle();
        return shop;
    }

    static void leaveShop()
    {
        VLUIUtils::selectedTab()->popToRoot();
        settle();
    }

    static void closeAlert(const QString &button)
    {
        ui::Customer::tap(button);
        settle();
    }

    // Each purchase has a screen of its own, which is left before the answer comes.
    void buy(const QString &name, const QString &goods)
    {
        const auto shop = enterShop();
        shop->buy(goods);
        if (ui::Customer::reads(Question))
            closeAlert("再次提交");
        // Read only after the question is closed, since the callback exists only once the customer
        // has agreed to send again. The copy outlives the screen.
        answers_[name] = shop->answer;
        leaveShop();
    }

    void answer(const QString &name, const QString &outcome)
    {
        constexpr int Refused = 7;
        const bool isLost = outcome == "lost";
        VLModel reply;
        reply.hasError = outcome != "done";
        // "lost" means an answer that can't be read, so the purchase may have happened. Any other
        // word but "done" is a plain refusal with code 7.
        reply.errorCode = isLost ? int(ErrorCode::Unreadable) : reply.hasError ? Refused : 0;
        answers_.take(name)(reply);
        // Both of these outcomes put up an alert, because the screen is gone. It has to be closed
        // before the next step can tap anything.
        if (isLost || outcome == "done")
            closeAlert("确定");
    }

    // Declines each time, or is refused, which both leave things as they are.
    QStringList thingsAskedAbout()
    {
        QStringList asked;
        // Goes round twice to show that declining or being refused changes nothing: if only the
        // lamp is in doubt, the result is lamp, lamp.
        for (const QString goods : { "lamp", "book", "lamp", "book" }) {
            const auto shop = enterShop();
            shop->buy(goods);
            if (ui::Customer::reads(Question)) {
                closeAlert("取消");
                asked += goods;
            } else {
                answers_["probe"] = shop->answer;
                answer("probe", "refused");
            }
            leaveShop();
        }
        return asked;
    }

private:
    int customer_ = 0;
    QMap<QString, Action<const VLModel &>> answers_;
};

}

TEST_F(SendingThingsTest, onlyWhatMayHaveBeenDoneIsAskedAbout)
{
    // An answered success clears earlier purchases of the same thing that have ended in doubt, but
    // not one still open: "1:lamp 1:lost 2:lamp 2:done" asks about nothing, while "1:lamp 2:lamp
    // 2:done" still asks about the lamp.
    const struct {
        const char *events; // What is bought, first and second, and how that ends.
        QStringList asked;
    } cases[] = {
        { "1:lamp", { "lamp" } },
        { "1:lamp 1:done", {} },
        { "1:lamp 1:refused", {} },
        { "1:lamp 1:lost", { "lamp" } },

        { "1:lamp 1:lost 2:book 2:done", { "lamp" } },
        { "1:lamp 2:book 2:done 1:lost", { "lamp" } },
        { "1:lamp 2:book 1:done 2:lost", { "book" } },
        { "1:lamp+book 1:lost 2:book 2:done", { "lamp" } },

        { "1:lamp 1:lost 2:lamp 2:done", {} },
        { "1:lamp 1:lost 2:lamp 2:refused", { "lamp" } },
        { "1:lamp 2:lamp 2:done", { "lamp" } },
        { "1:lamp 2:lamp 2:done 1:lost", { "lamp" } },
        { "1:lamp 2:lamp 2:lost 1:done", { "lamp" } },
    };
    for (const auto &[events, asked] : cases) {
        SCOPED_TRACE(events);
        for (const QString &event : QString(events).split(' ')) {
            // "1:lamp+book" splits into the name 1 and the goods lamp+book; "1:lost" holds no
            // goods, so it is the answer to purchase 1.
            const QString name = event.section(':', 0, 0), what = event.section(':', 1);
            const bool isPurchase = what.contains("lamp") || what.contains("book");
            isPurchase ? buy(name, what) : answer(name, what);
        }
        EXPECT_EQ(thingsAskedAbout(), asked + asked);
        // What is in doubt belongs to one customer, so the next one is asked about nothing. This
        // also gives the following case a fresh start.
        logInAsNextCustomer();
        EXPECT_EQ(thingsAskedAbout(), QStringList());
    }
}

TEST_F(SendingThingsTest, aSuccessIsToldWhereItsScreenCannotShowIt)
{
    const auto shop = enterShop();
    shop->buy("lamp");
    VLUIUtils::selectedTab()->pop(); // And the answer comes while it slides away.
    shop->answer({});
    settle();
    EXPECT_TRUE(ui::Customer::reads(News));
    EXPECT_NE(topTitle(), Receipt);
    closeAlert("确定");

    // On the Home tab the receipt can be seen and no alert is due. With the Account tab in front
    // the alert is needed as well, and the receipt still waits on the shop's own stack.
    for (const Tab tab : { Tab::Home, Tab::Account }) {
        VLUIUtils::tabBarSelectIndex(Tab::Home);
        const auto next = enterShop();
        next->buy("lamp");
        VLUIUtils::tabBarSelectIndex(tab);
        next->answer({});
        settle();
        EXPECT_EQ(ui::Customer::reads(News), tab != Tab::Home);
        EXPECT_EQ(next->navigationController()->top()->title(), Receipt);
    }
}

TEST_F(SendingThingsTest, aLoginDoesNotComeOverTheScreenThatOneHasGoneOnTo)
{
    const auto shop = enterShop();
    shop->buy("lamp");
    const auto answer = shop->answer;
    shop->push(blankScreen("客服"));
    settle();
    answer(lapsed());
    EXPECT_TRUE(ui::Customer::reads(LoginFirst));
    EXPECT_FALSE(tabs().presented());
}

TEST_F(SendingThingsTest, theLoginStillComesAfterACheckOfWhoIsLoggedIn)
{
    const auto shop = enterShop();
    shop->buy("lamp");
    VLUIUtils::askWhoIsLoggedIn();
    VLUIUtils::loginWasChecked(true);
    // Empties the stored callback first, so that finding one there again proves that the request
    // was repeated.
    std::exchange(shop->answer, {})(lapsed());
    ASSERT_TRUE(eventually([&] { return bool(shop->answer); })); // It has gone out again.
    shop->answer(lapsed());
    EXPECT_TRUE(tabs().presented());
}

TEST_F(SendingThingsTest, theQuestionGivesWayUnanswered)
{
    buy("first", "lamp");
    const auto shop = enterShop();
    shop->buy("lamp");
    ASSERT_TRUE(ui::Customer::reads(Question));
    bool hasOpened = false;
    // Something else wants an uncovered window. The question must close for it, and closing counts
    // as no: nothing is sent.
    ui::window().whenUncovered(Action<>::unowned([&] { hasOpened = true; }));
    settle();
    EXPECT_TRUE(hasOpened);
    EXPECT_FALSE(shop->answer);
}

TEST_F(SendingThingsTest, whatSucceedsWhileTheCustomerIsAskedIsNotRepeated)
{
    VLModel refusal;
    refusal.hasError = true;
    // The success goes first, because the pass with the refusal ends with a second purchase sent
    // and not answered.
    for (const VLModel &reply : { VLModel(), refusal }) {
        const auto first = enterShop();
        first->buy("lamp");
        const auto answer = first->answer;
        leaveShop();
        const auto shop = enterShop();
        shop->buy("lamp");
        ASSERT_TRUE(ui::Customer::reads(Question));
        // The first answer arrives while the question about the second purchase is open. After a
        // success, agreeing to send again must send nothing and tell the news; after a refusal it
        // does send.
        answer(reply);
        closeAlert("再次提交");
        EXPECT_EQ(bool(shop->answer), reply.hasError);
        EXPECT_EQ(ui::Customer::reads(News), !reply.hasError);
        if (!reply.hasError)
            closeAlert("确定");
        leaveShop();
    }
}
