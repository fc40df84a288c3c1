#include "app/sendings/sending_test.h"

#include "app/sendings/sent_things.h"
#include "base/notices.h"
#include "core/request/model.h"
#include "net/reach.h"
#include "shell/app_notices.h"
#include "ui/screens/navigation_controller.h"

void PrintTo(const Sent &sent, std::ostream *out)
{
    *out << sent.name;
}

void SendingTest::SetUp()
{
    ShopTest::SetUp();
    logIn("lin");
    notify(AppNotice::customerDidChange);
    GetParam().prepare(*this);
    waitForReplies();
}

// As the client finds it at the next request, also where the shop would serve a guest.
void SendingTest::lapse()
{
    shop.expireSessions();
    shop.on(GetParam().action).error(ErrorCode::LoginNeeded);
}

void SendingTest::send()
{
    GetParam().send(*this);
}

qsizetype SendingTest::sentCount() const
{
    return shop.requests(GetParam().action).size();
}

void SendingTest::becomeOtherCustomer()
{
    logIn("new");
    notify(AppNotice::customerDidChange);
    skipAnimations();
}

INSTANTIATE_TEST_SUITE_P(Sendings, SendingTest, testing::ValuesIn(sentThings()),
    [](const auto &info) { return std::string(info.param.name); });

TEST_P(SendingTest, aLapsedLoginComesFirstAndNothingIsLost)
{
    lapse();
    send();
    ASSERT_TRUE(comesToRead("登录"));
    typeLogin("lin", "velora1");
    waitForReplies();
    EXPECT_TRUE(eventually([this] { return sentCount() == 2; }));
}

TEST_P(SendingTest, nothingIsSentForSomebodyElse)
{
    lapse();
    send();
    ASSERT_TRUE(comesToRead("登录"));
    typeLogin("new", "velora1");
    waitForReplies();
    EXPECT_EQ(sentCount(), 1);
}

TEST_P(SendingTest, aLostAnswerIsNoFailure)
{
    shop.on(GetParam().action).hangUp();
    send();
    ASSERT_TRUE(comesToRead("网络异常，没有收到结果"));
    waitForReplies();
    EXPECT_EQ(sentCount(), 1);
    if (GetParam().repetition == Sent::Harmless)
        return;
    tap("确定");
    send();
    EXPECT_TRUE(comesToRead("可能重复提交"));
    EXPECT_EQ(sentCount(), 1);
    tap("再次提交");
    EXPECT_TRUE(eventually([this] { return sentCount() == 2; }));
}

TEST_P(SendingTest, withoutANetworkNothingIsInDoubt)
{
    net::overrideReach(net::Reach::None);
    send();
    EXPECT_TRUE(comesToRead("请检查您的设备是否已经联网"));
    EXPECT_EQ(sentCount(), 0);
}

TEST_P(SendingTest, nobodyElseHearsTheAnswer)
{
    auto answer = shop.on(GetParam().action).error(7, "系统繁忙").hold();
    send();
    ASSERT_TRUE(eventually([&] { return answer.hits() == 1; }));
    becomeOtherCustomer();
    answer.release();
    waitForReplies();
    EXPECT_FALSE(reads(GetParam().reason));
}

TEST_P(SendingTest, aSecondTapSendsNothing)
{
    auto answer = shop.on(GetParam().action).hold();
    send();
    ASSERT_TRUE(eventually([&] { return answer.hits() == 1; }));
    try {
        send();
    } catch (const std::runtime_error &) { // What is covered can't be tapped.
    }
    answer.release();
    waitForReplies();
    EXPECT_EQ(sentCount(), 1);
}

TEST_P(SendingTest, aRefusalIsToldAlsoAfterLeaving)
{
    auto answer = shop.on(GetParam().action).error(7, "系统繁忙").hold();
    send();
    ASSERT_TRUE(eventually([&] { return answer.hits() == 1; }));
    VLUIUtils::selectedTab()->popToRoot(ui::Animated::No);
    answer.release();
    EXPECT_TRUE(comesToRead(GetParam().reason));
}
