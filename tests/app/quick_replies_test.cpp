/*
 * Checks that a message is shown even if the reply that causes it arrives while an alert or the
 * login is still on its way out. Each case brings the client to the brink at normal speed, then
 * takes the last step with instant replies and waits for the words. All cases share one launch, so
 * each has to clear up after itself.
 */
#include "shell/screens.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"
#include "ui/web/web_page.h"

// A quick shop answers while the alert or the login before still leaves. What is said then must be read all the same.
class QuickRepliesTest : public ShopTest {
protected:
    struct Speech {
        const char *words;
        std::function<void()> prepare; // As "lin", up to the step …
        std::function<void()> step; // … with which something leaves.
    };

    // Error 96 makes the client ask for a login. Logging in again is then the step, after which
    // the action is sent once more and meets the reply that was set up last.
    void sendWithLapsedLogin(const QString &action, const std::function<void()> &send)
    {
        shop.on(action).error(96);
        send();
        ASSERT_TRUE(comesToRead("第三方帐号登录"));
    }

    QList<Speech> speeches()
    {
        const auto tapping = [](const QString &text) { return [text] { tap(text); }; };
        // With a remembered password the field shows dots, and Enter is enough. Otherwise name and
        // password are typed.
        const auto logInAgain = [] { // The form remembers.
            reads("•••••••") ? typeInto("•••••••", "\n") : typeLogin("lin", "velora1");
        };
        // This tap opens the question; the step taps the same words in it.
        const auto cancelOrder = [] {
            open("order://id=8021457736");
            tap("取消订单");
        };
        const auto confirmReceipt = [this] {
            push(screens().ordersAwaitingReceipt());
            shop.on("express_submit").error(7, "包裹还在路上");
            tap("确认收货");
        };
        // The first exchange gets no reply, and its alert is closed. Only then is the refusal set
        // up, so that it meets the repeated request, which the step sends from the next alert.
        const auto exchangeAgain = [this] {
            open("local_coupon://apply_id=516");
            shop.on("yb_exchange").drop();
            tapPicture("exchangeNow");
            tap("兑换");
            tap("确定");
            shop.on("yb_exchange").error(7, "元宝不足");
            tapPicture("exchangeNow");
            tap("兑换");
        };
        const auto activateCard = [this] {
            open("active_money://");
            typeInto("请输入礼品卡卡号", "6100300001");
            sendWithLapsedLogin("activate_coupon_vlmoney", [] { tap("激活"); });
            // Set up only after the login has appeared, or it would have replaced error 96. The
            // repeated request then gets no answer.
            shop.on("activate_coupon_vlmoney").hangUp();
        };
        const auto topUp = [this] {
            push(screens().topUpAgain("13812345678"));
            waitForReplies();
            tap("下一步");
            ASSERT_TRUE(comesToRead("确认充值信息"));
            waitForReplies();
            sendWithLapsedLogin("recharge_make_order", [] { tap("立即支付"); });
            shop.on("recharge_make_order").error(7, "运营商正在维护");
        };
        const auto bet = [this] {
            show("betting");
            ASSERT_TRUE(comesToRead("红球，选 6 个"));
            // Does what a button of the betting page would do: it goes to an address that the
            // client handles itself.
            sendWithLapsedLogin(
                "lottery_get_user_status", [] { findView<ui::WebPage>()->run("location = 'velora://lotid=5'"); });
            shop.on("lottery_submit_order").error(7, "本期已截止");
        };
        return {
            { "订单已取消，礼券冲抵金额稍后返还账户", cancelOrder, tapping("取消订单") },
            { "包裹还在路上", confirmReceipt, tapping("确认收货") },
            { "元宝不足", exchangeAgain, tapping("再次提交") },
            { "网络异常，没有收到结果", activateCard, logInAgain },
            { "运营商正在维护", topUp, logInAgain },
            { "本期已截止", bet, logInAgain },
        };
    }
};

TEST_F(QuickRepliesTest, areReadThoughWhatCameBeforeThemStillLeaves)
{
    for (const Speech &speech : speeches()) {
        SCOPED_TRACE(speech.words);
        logIn("lin");
        // Stops at the first case that can't be prepared, since its step would have nothing to act
        // on.
        ASSERT_NO_FATAL_FAILURE(speech.prepare());
        withInstantReplies(speech.step);
        EXPECT_TRUE(comesToRead(speech.words));

        // Some messages wait for a tap, others vanish by themselves, for which the three seconds
        // are meant. Either would otherwise still be there in the next case.
        if (reads("确定"))
            tap("确定");
        VLUIUtils::selectedTab()->popToRoot(ui::Animated::No);
        skipTime(3);
    }
}
