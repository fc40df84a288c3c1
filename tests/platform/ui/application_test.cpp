#include "base/clock.h"
#include "device/stand_ins.h"
#include "net/reach.h"
#include "support/customer.h"
#include "ui/screens/application.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/frame.h"
#include "ui/views/window.h"

#include <gtest/gtest.h>

using namespace ui;

namespace {

class Shaken : public ViewController {
public:
    int shakes = 0;

private:
    void didShake() override { ++shakes; }
};

class Diary : public Application {
public:
    std::string heard() { return std::exchange(calls_, {}).join(", ").toStdString(); }

    const Ref<Shaken> home = make<Shaken>();
    QByteArray token;

private:
    void didLaunch() override
    {
        note("launch");
        window().setRoot(make<NavigationController>(home));
    }
    void didBecomeActive() override { note("active"); }
    void willResignActive() override { note("resign"); }
    void didEnterBackground() override { note("background"); }
    void willEnterForeground() override { note("foreground"); }
    void willTerminate() override { note("terminate"); }
    void didReceivePush(const Value &payload) override { note("push " + payload["url"].text()); }
    void didReceiveLink(const QString &link, const QString &sender) override { note(link + " from " + sender); }
    void didRegisterForPush(const QByteArray &given) override { token = given; }

    // A star marks what an inactive application hears.
    void note(const QString &call) { calls_ += isActive() ? call : call + "*"; }

    QStringList calls_;
};

struct ApplicationLife : testing::Test {
    ApplicationLife() { Clock::hold(); }

    Ref<Diary> diary = make<Diary>();
};

}

TEST_F(ApplicationLife, goesInOneOrder)
{
    const Value push = Value::dictionary({ { "url", "cart://" } });
    const struct {
        std::function<void()> step;
        std::string heard;
    } steps[] = {
        { [&] {
             LifeCycle::launch(diary, { "a://", "mail", push });
         },
            "launch*, push cart://*, a:// from mail*, active" },
        { [] { LifeCycle::enterForeground(); }, "" },
        { [&] { device::StandIns::sendPush(push); }, "push cart://" },
        { LifeCycle::enterBackground, "resign, background*" },
        { LifeCycle::enterBackground, "" },
        { [] { device::StandIns::sendLink("b://", "pay"); }, "foreground*, b:// from pay*, active" },
        { LifeCycle::terminate, "terminate*" },
        { [&] { device::StandIns::sendPush(push); }, "" },
    };
    for (const auto &[step, heard] : steps) {
        step();
        Clock::advance(1);
        EXPECT_EQ(diary->heard(), heard);
    }
    EXPECT_EQ(diary->token.size(), 32);

    const Weak<Shaken> home = std::exchange(diary, nullptr)->home;
    EXPECT_FALSE(home);
}

TEST_F(ApplicationLife, whatWaitsBehindACoverEndsWithTheScreens)
{
    LifeCycle::launch(diary);
    window().cover(make<View>(window().bounds()), {});
    bool hasOpened = false;
    window().whenUncovered(Action<>::unowned([&] { hasOpened = true; }));
    LifeCycle::terminate();
    Customer::wait(1);
    EXPECT_FALSE(hasOpened);
}

TEST_F(ApplicationLife, aShakeReachesTheVisibleScreenAlsoUnderAnOverlay)
{
    LifeCycle::launch(diary);
    window().add(make<View>(window().bounds()));
    device::StandIns::shake();
    const auto game = make<Shaken>();
    diary->home->push(game, Animated::No);
    device::StandIns::shake();
    Clock::advance(0.1);
    EXPECT_EQ(diary->home->shakes, 1);
    EXPECT_EQ(game->shakes, 1);
}

TEST_F(ApplicationLife, theStatusBarTellsTimeNetworkAndMessagesAndOtherwiseRests)
{
    Clock::setDate(QDateTime({ 2024, 5, 1 }, { 13, 59, 30 }));
    LifeCycle::launch(diary);
    net::overrideReach(net::Reach::Mobile);
    StatusBar::say("已同步", 3);
    Clock::advance(1);
    for (const char *text : { "13:59", "4G", "已同步" })
        EXPECT_TRUE(Customer::reads(text)) << text;

    Clock::advance(4);
    EXPECT_FALSE(Customer::reads("已同步"));
    const quint64 frames = Frame::count();
    Clock::advance(20);
    EXPECT_EQ(Frame::count(), frames);
    Clock::advance(6);
    EXPECT_TRUE(Customer::reads("14:00"));
}
