/*
 * Checks callbacks that are bound to an owner, weak pointers, and the passing of work between
 * threads. Screen is both owner and target, and its two hooks let a test drop it or call it in the
 * middle of a call or of its destructor. The tests rely on an object dying as soon as its last
 * reference goes.
 */
#include "base/action.h"

#include "support/waiting.h"

#include <gmock/gmock.h>

namespace {

struct Delegate {
    virtual ~Delegate() = default;
    virtual int answer() { return 7; }
};

struct Screen : Object, Delegate {
    ~Screen() override { atEnd(); }
    // The hook runs before the value is read, so the object must still be there after a hook that
    // drops its last reference.
    int answer() override { return whenAsked(), value; }
    void take(int number) { value = number; }
    void reset() { value = 0; }

    int value = 42;
    std::function<void()> whenAsked = [] {};
    std::function<void()> atEnd = [] {};
};

TEST(Action, takesAllArgumentsOrNone)
{
    const auto screen = make<Screen>();
    Action<int>(screen.get(), &Screen::take)(5);
    EXPECT_EQ(screen->value, 5);
    // reset() takes no number, so the 5 is left out.
    Action<int>(screen.get(), &Screen::reset)(5);
    EXPECT_EQ(screen->value, 0);
}

TEST(Action, mayDropItsOwnerAndItselfWhileItRuns)
{
    auto screen = make<Screen>();
    QString seen;
    Action<> action;
    // The call drops both its owner and the action that holds this lambda, then still reads a
    // captured text and the owner's value. Both have to live until the call returns.
    action = { screen.get(), [&, plain = screen.get(), text = QString("value ")] {
                  screen = nullptr;
                  action = {};
                  seen = text + QString::number(plain->value);
              } };
    action();
    EXPECT_EQ(seen, "value 42");
}

TEST(Action, neverReachesAnObjectThatIsBeingDestroyed)
{
    auto screen = make<Screen>();
    int calls = 0;
    const Action<> action { screen.get(), [&] { ++calls; } };
    // Runs inside the destructor. Neither a new reference nor a new action may bring the object
    // back to life, so both calls stay silent.
    screen->atEnd = [&, plain = screen.get()] {
        const Ref<Screen> keep = plain;
        action();
        Action<>(plain, [&] { ++calls; })();
    };
    screen = nullptr;
    action();
    EXPECT_EQ(calls, 0);
    EXPECT_FALSE(action);
}

TEST(Weak, aDelegateOutlivesItsCallAndThenAnswersWithDefaults)
{
    auto screen = make<Screen>();
    const Weak<Delegate> delegate = screen;
    screen->whenAsked = [&] { screen = nullptr; };
    // The object is dropped during the first call, which still ends with 42. The second finds
    // nobody and gets the 7 of a plain Delegate.
    EXPECT_EQ(delegate->answer(), 42);
    EXPECT_EQ(delegate->answer(), 7);
}

TEST(Threads, workForTheMainThreadComesLaterAndInOrder)
{
    std::vector<int> order;
    // The inner call is queued only when the outer one runs, so it falls behind the 2 that was
    // queued meanwhile.
    onMainThread([&] { onMainThread([&] { order.push_back(3); }), order.push_back(1); });
    onMainThread([&] { order.push_back(2); });
    EXPECT_TRUE(order.empty());
    ASSERT_TRUE(eventually([&] { return order.size() == 3; }));
    EXPECT_THAT(order, testing::ElementsAre(1, 2, 3));
}

TEST(Threads, aResultFromTheBackgroundReachesOnlyTheLiving)
{
    const auto living = make<Screen>();
    auto gone = make<Screen>();
    inBackground([] { return 1; }, { gone.get(), [] { ADD_FAILURE(); } });
    inBackground([] { return isMainThread() ? 1 : 2; }, { living.get(), &Screen::take });
    gone = nullptr;
    EXPECT_TRUE(eventually([&] { return living->value == 2; }));
    // Leaves time for a result that wrongly comes for the dropped screen to show up as a failure.
    runFor(0.05);
}

}
