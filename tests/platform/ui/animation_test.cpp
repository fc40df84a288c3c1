#include "ui/views/animation.h"

#include "base/clock.h"
#include "ui/views/frame.h"
#include "ui/views/window.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct AnimationTest : testing::Test {
    AnimationTest()
    {
        Clock::hold();
        ui::window().add(view);
    }
    void slideTo(double x, double seconds)
    {
        ui::animate(seconds, [&] { view->setX(x); }, { .curve = ui::Curve::Linear, .done = done });
    }
    double shownX() const { return view->shown().frame.x(); }

    Ref<ui::View> view = make<ui::View>(QRectF(0, 0, 100, 100));
    std::vector<bool> ends;
    const Action<bool> done = Action<bool>::unowned([this](bool finished) { ends.push_back(finished); });
};

TEST_F(AnimationTest, theModelIsFinalAtOnceAndANewAnimationStartsFromWhatIsShown)
{
    slideTo(100, 2);
    EXPECT_EQ(view->x(), 100);
    Clock::advance(1);
    EXPECT_NEAR(shownX(), 50, 0.01);

    slideTo(10, 1);
    Clock::advance(0.5);
    EXPECT_NEAR(shownX(), 30, 0.01);
    EXPECT_THAT(ends, ElementsAre(false));
    Clock::advance(2);
    EXPECT_EQ(shownX(), 10);
    EXPECT_THAT(ends, ElementsAre(false, true));
}

TEST_F(AnimationTest, doneComesOnceAndSaysWhetherItGotThrough)
{
    const struct {
        const char *what;
        double seconds;
        std::function<void()> meanwhile;
        bool finished;
    } cases[] = {
        { "no time", 0, [] {}, true },
        { "the same value is set", 1, [&] { view->setFrame(view->frame()); }, true },
        { "something else is set", 1, [&] { view->setAlpha(0.5); }, true },
        { "a finger drags", 1, [] { Clock::setDragging(true); }, true },
        { "another value is set", 1, [&] { view->setX(0); }, false },
        { "destroyed", 1, [&] { std::exchange(view, nullptr)->removeFromSuperview(); }, false },
    };
    for (const auto &[what, seconds, meanwhile, finished] : cases) {
        ends.clear();
        slideTo(view->x() + 10, seconds);
        meanwhile();
        EXPECT_THAT(ends, IsEmpty()) << what;
        Clock::advance(2);
        EXPECT_THAT(ends, ElementsAre(finished)) << what;
    }
}

TEST_F(AnimationTest, aPlayOverridesThePictureUntilItEndsOrIsStopped)
{
    ui::play(*view, "drop", { .property = ui::Property::X, .values = { 50, 250, 150 }, .seconds = 2, .done = done });
    ui::play(*view, "dim", { .property = ui::Property::Alpha, .values = { 1, 0.25 }, .seconds = 1, .holds = true });
    Clock::advance(1.5);
    EXPECT_NEAR(shownX(), 150, 0.01);
    Clock::advance(1);
    EXPECT_EQ(shownX(), 0);
    EXPECT_THAT(ends, ElementsAre(true));
    EXPECT_EQ(view->shown().alpha, 0.25);
    ui::stop(*view, "dim");
    EXPECT_EQ(view->shown().alpha, 1);
}

TEST_F(AnimationTest, whatRepeatsCostsFramesOnlyWhileItShowsAndChanges)
{
    const auto framesInASecond = [] {
        Clock::advance(0.1);
        const quint64 before = ui::Frame::count();
        Clock::advance(1);
        return ui::Frame::count() - before;
    };
    ui::Keyframes spin { .property = ui::Property::Turn, .values = { 0, 1, 2, 3, 4 }, .seconds = 1, .repeats = true };
    ui::play(*view, "spin", spin);
    EXPECT_EQ(framesInASecond(), 60u);
    view->setHidden(true);
    EXPECT_EQ(framesInASecond(), 0u);
    view->setHidden(false);
    EXPECT_EQ(framesInASecond(), 60u);

    spin.steps = true;
    ui::play(*view, "spin", spin);
    EXPECT_THAT(framesInASecond(), testing::AllOf(testing::Ge(4u), testing::Le(8u)));
}

}
