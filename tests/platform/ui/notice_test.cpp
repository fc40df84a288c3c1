/*
 * Checks how banners and alerts come, answer and go on a clock moved by hand. Alerts wait in a
 * queue, and an answer is reported only after its alert has left the stage, so tests advance the
 * clock between a tap and its result. The last two tests guard against an accident: a second click
 * or key, meant for what was there before, must not answer an alert that has just appeared.
 */
#include "base/clock.h"
#include "support/customer.h"
#include "support/held_clock.h"
#include "ui/controls/control.h"
#include "ui/overlays/notice.h"
#include "ui/touch/keys.h"
#include "ui/views/parts/stage.h"

#include <QKeyEvent>
#include <gtest/gtest.h>

using namespace ui;

TEST(Banner, staysForItsTimeAndGivesWayToTheNext)
{
    Clock::hold();
    show({ .title = "Velora", .text = "first", .image = {}, .seconds = 2 });
    Clock::advance(1);
    show({ .title = "Velora", .text = "second", .image = {}, .seconds = 2 });
    // Three seconds in, the first has gone and the second is still there. One more second empties
    // the stage.
    Clock::advance(2);
    EXPECT_EQ(Customer::texts(), QStringList({ "Velora", "second" }));

    Clock::advance(1);
    EXPECT_TRUE(stage().subviews().isEmpty());
}

TEST(Banner, reportsOneTapAndGoes)
{
    Clock::hold();
    int taps = 0;
    show({ .title = {}, .text = "已发货", .image = {}, .tapped = Action<>::unowned([&] { ++taps; }) });
    Clock::advance(0.5);
    constexpr QPointF InBanner(100, 30);
    Customer::tap(InBanner);
    // The banner is already leaving, so this tap must not count.
    Customer::tap(InBanner);
    Clock::advance(0.5);
    EXPECT_EQ(taps, 1);
    EXPECT_TRUE(stage().subviews().isEmpty());
}

TEST(Alert, severalComeInTurnAndAnswerOnceTheyHaveGone)
{
    Clock::hold();
    QList<int> answers;
    const auto note = Action<int>::unowned([&](int choice) { answers.append(choice); });
    auto asker = make<Object>();
    showAlert("删除地址", "确定删除？", { "取消", "确定" }, note);
    // Given no buttons, it shows the "好" that is tapped below.
    showAlert("gone", {}, {}, { asker.get(), [] { ADD_FAILURE(); } });
    showAlert({}, "选择", { "甲", "乙", "丙" }, note);
    // The asker dies while its alert is still waiting. The alert appears in its turn all the same,
    // but the action must not run.
    asker = nullptr;
    EXPECT_EQ(Customer::texts(), QStringList({ "删除地址", "确定删除？", "取消", "确定" }));

    // Starts the first alert on its way out; its answer, 1, is held back until it has gone.
    Customer::tap("确定");
    EXPECT_TRUE(answers.isEmpty());
    for (const QString button : { "好", "丙" }) {
        // The next alert needs this time to take the place of the last.
        Clock::advance(0.5);
        Customer::tap(button);
    }
    Clock::advance(0.5);
    EXPECT_EQ(answers, QList({ 1, 2 }));
    EXPECT_TRUE(stage().subviews().isEmpty());
}

TEST(Alert, shieldsTheScreenUntilItHasGone)
{
    Clock::hold();
    int taps = 0;
    const auto screen = make<Control>(stage().bounds());
    screen->on(Tapped, { screen.get(), [&] { ++taps; } });
    stage().put(screen, Stage::Level::Window);

    showAlert("提示", {}, { "确定" });
    const QPointF button = Customer::middleOf(*Customer::viewReading("确定"));
    // The first tap falls beside the alert, the second answers it and the third comes while it is
    // leaving. None may reach the screen below.
    for (const QPointF point : { QPointF(5, 5), button, button })
        Customer::tap(point);
    EXPECT_EQ(taps, 0);

    Clock::advance(0.5);
    Customer::tap(button);
    EXPECT_EQ(taps, 1);
}

TEST(Alert, isNotAnsweredByTheSecondOfTwoQuickClicksOrKeys)
{
    Clock::hold();
    QList<int> answers;
    const auto ask = [&] {
        showAlert(
            {}, "确定取消订单？", { "取消订单" }, Action<int>::unowned([&](int choice) { answers.append(choice); }));
    };
    const auto screen = make<Control>(stage().bounds());
    screen->on(Tapped, { screen.get(), ask });
    // As the one to confirm, the screen is tapped by Enter too, so a second Enter would go to the
    // alert that the first one opened.
    stage().put(&Keys::setRole(*screen, Keys::Role::Confirm), Stage::Level::Window);
    const auto pressEnter = [] {
        QKeyEvent enter(QEvent::KeyPress, Qt::Key_Return, {}, "\r");
        Keys::press(enter);
    };

    // Asked once in advance to learn where the button will be. A tap there on the bare screen then
    // opens an alert right under the finger.
    ask();
    const QPointF button = Customer::middleOf(*Customer::viewReading("取消订单"));
    const std::pair<std::function<void()>, std::function<void()>> waysToAskAndAnswer[] = {
        { [&] { Customer::tap(button); }, Customer::tapAgain },
        { pressEnter, pressEnter },
    };
    for (const auto &[askOnce, answerAtOnce] : waysToAskAndAnswer) {
        // Closes the alert left open by the line above or by the previous round. Its answer is
        // then cleared, so that only a hasty one could be found below.
        Customer::tap(button);
        Clock::advance(0.5);
        answers.clear();
        askOnce();
        answerAtOnce();
        Clock::advance(0.5);
        EXPECT_TRUE(Customer::reads("取消订单"));
        EXPECT_TRUE(answers.isEmpty());
    }
}

TEST(Alert, isNotAnsweredByAClickThatHasWaitedWhileTheProgramStalled)
{
    const auto drawFrame = [] { Clock::advance(Clock::FrameSeconds); };
    // A stall may fall before, within or after the first frame that shows the alert. In none of
    // these may the waiting click count as an answer.
    const struct {
        const char *stalls;
        QList<std::function<void()>> betweenTheClicks;
    } cases[] = {
        { "before a frame has shown the alert", { stall } },
        { "in that frame", { stall, drawFrame } },
        { "after it", { drawFrame, stall, drawFrame } },
    };
    Clock::hold();
    const auto screen = make<Control>(stage().bounds());
    screen->on(Tapped, { screen.get(), [] { showAlert({}, {}, { "取消订单" }); } }); // In the middle.
    stage().put(screen, Stage::Level::Window);
    for (const auto &[stalls, betweenTheClicks] : cases) {
        // Hits the middle of the screen, where the button is about to appear.
        Customer::tap(*screen);
        for (const auto &happens : betweenTheClicks)
            happens();
        Customer::tapAgain();
        Clock::advance(0.5);
        ASSERT_TRUE(Customer::reads("取消订单")) << stalls;
        // A tap after the pause does answer, and it clears the screen for the next case.
        Customer::tap("取消订单");
        Clock::advance(0.5);
    }
}
