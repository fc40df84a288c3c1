/*
 * Checks delayed calls and timers on a clock that the fixture holds, so that time passes only when
 * a test advances it and the order of calls is certain. Actions from note() add their word to
 * heard, which is compared after an advance. The last test lets the clock run on by itself.
 */
#include "base/clock.h"

#include "support/waiting.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct ClockTest : testing::Test {
    ClockTest() { Clock::hold(); }
    Action<> note(const std::string &word)
    {
        return Action<>::unowned([this, word] { heard.push_back(word); });
    }

    std::vector<std::string> heard;
};

struct Owner : Object {
    Timer timer;
};

TEST_F(ClockTest, callsComeByDueTimeThenByStart)
{
    Timer timer;
    after(0.005, note("late"));
    // Starting the timer again drops this call and counts as a new start. It therefore comes after
    // "first", which has the same due time but was started earlier.
    timer.once(0.001, note("replaced"));
    after(0.002, note("first"));
    timer.once(0.002, note("second"));
    Clock::advance(1);
    EXPECT_THAT(heard, ElementsAre("first", "second", "late"));
    EXPECT_FALSE(timer.isActive());
}

TEST_F(ClockTest, aDelayThatIsNoNumberCountsAsNoneAndHarmsNoOtherCall)
{
    Timer stopped, repeating;
    after(1, note("other"));
    stopped.once(NAN, note("stopped"));
    stopped.stop();
    // Repeats without any delay, so it stops itself at its first tick.
    repeating.every(NAN, Action<>::unowned([&] { repeating.stop(); }));
    after(NAN, note("at once"));
    Clock::advance(2);
    EXPECT_THAT(heard, ElementsAre("at once", "other"));
    EXPECT_FALSE(repeating.isActive());
}

TEST_F(ClockTest, timersWaitForADragAndMakeUpOneTickOnly)
{
    Timer banner, caret;
    banner.every(1, note("banner"));
    caret.setRunsWhileDragging(true);
    caret.once(2, note("caret"));

    // The banner misses its ticks at 1, 2 and 3, while the caret may run. After the drag a single
    // tick makes up for all three, and the next comes at 4, in the old rhythm.
    Clock::setDragging(true);
    Clock::advance(3.5);
    EXPECT_THAT(heard, ElementsAre("caret"));
    Clock::setDragging(false);
    Clock::advance(0.4);
    EXPECT_THAT(heard, ElementsAre("caret", "banner"));
    Clock::advance(0.1);
    EXPECT_THAT(heard, ElementsAre("caret", "banner", "banner"));
}

TEST_F(ClockTest, aTickMayDropItsOwnTimer)
{
    auto owner = make<Owner>();
    int ticks = 0;
    // The first tick destroys the owner and with it the running timer. Of the ticks that fit into
    // the second, just this one is counted.
    owner->timer.every(0.1, { owner.get(), [&] { owner = nullptr, ++ticks; } });
    Clock::advance(1);
    EXPECT_EQ(ticks, 1);
}

TEST_F(ClockTest, theDateMovesWithTheHeldClock)
{
    const QDateTime noon({ 2024, 2, 28 }, { 12, 0 });
    Clock::setDate(noon);
    Clock::advance(90);
    EXPECT_EQ(Clock::date(), noon.addSecs(90));
}

TEST_F(ClockTest, goesOnByItselfFromWhereItStood)
{
    // Advancing by 100 leaves 0.02 seconds, which must pass in real time after resume().
    after(100.02, note("due"));
    Clock::advance(100);
    Clock::resume();
    EXPECT_TRUE(eventually([&] { return !heard.empty(); }));
}

}
