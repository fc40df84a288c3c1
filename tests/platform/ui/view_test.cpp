/*
 * Checks when views lay out and display, how they resize with their superview, which one a point
 * hits, and when they learn of a change of window. A probe counts its callbacks, and its hook lets
 * a test change the view tree in the middle of a display. The clock is held, so the work that
 * views request waits until a test moves on by a frame. Counts grow over a whole test and are
 * never set back.
 */
#include "ui/views/view.h"

#include "base/clock.h"
#include "ui/views/frame.h"
#include "ui/views/window.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using ui::View;

namespace {

// Makes the scroll setter public for tests and records the callbacks it gets.
struct Probe : ui::View {
    using View::setScroll;
    using View::View;

    void layout() override { ++layouts; }
    void display() override
    {
        // Counts before the hook runs, since the hook may take this very view out of the window.
        ++displays;
        whenDisplayed();
    }
    void didChangeWindow() override { windowChanges.push_back(isInWindow()); }

    int layouts = 0;
    int displays = 0;
    std::vector<bool> windowChanges;
    // Does nothing by default rather than being empty, because calling an empty function throws.
    std::function<void()> whenDisplayed = [] {};
};

struct ViewTest : testing::Test {
    ViewTest() { Clock::hold(); }
    static void frame() { Clock::advance(Clock::FrameSeconds); }
    static Ref<Probe> probe(QRectF frame = { 0, 0, 100, 100 }) { return make<Probe>(frame); }
};

TEST_F(ViewTest, displayWaitsUntilTheViewCanBeSeenAndThenRunsOnlyOnRequest)
{
    const auto outer = probe();
    const auto view = probe({});
    outer->add(view);
    // Each step builds on the state that the earlier ones left, and the number is the total so
    // far, not what the step adds.
    const struct {
        const char *step;
        std::function<void()> change;
        int displays;
    } steps[] = {
        { "outside the window",
            [&] {
                view->setSize({ 10, 10 });
            },
            0 },
        { "inside a hidden view", [&] { ui::window().add(outer).setHidden(true); }, 0 },
        { "empty", [&] { view->setHeight(0), outer->setHidden(false); }, 0 },
        { "transparent", [&] { view->setHeight(10), view->setAlpha(0); }, 1 },
        { "resized and moved",
            [&] {
                view->setFrame({ 5, 5, 20, 20 });
            },
            1 },
        { "added again", [&] { view->removeFromSuperview(), outer->add(view); }, 1 },
        { "asked twice", [&] { view->requestDisplay(), view->requestDisplay(); }, 2 },
    };
    // One frame follows each step. Two requests within a step therefore share a display, which
    // takes the total from 1 to 2.
    for (const auto &[step, change, displays] : steps) {
        change();
        frame();
        EXPECT_EQ(view->displays, displays) << step;
    }
}

TEST_F(ViewTest, whatDisplayBuildsShowsInTheSameFrameButItsOwnRequestWaits)
{
    const auto outer = probe(), inner = probe();
    outer->whenDisplayed = [&] {
        outer->add(inner);
        // Asked for during its own display, so it has to wait for the next frame; served at once,
        // it would ask again without end.
        outer->requestDisplay();
    };
    ui::window().add(outer);
    frame();
    EXPECT_EQ(inner->displays, 1);
    EXPECT_EQ(outer->displays, 1);
    frame();
    EXPECT_EQ(outer->displays, 2);
}

TEST_F(ViewTest, displayMayDropItsOwnViewAndItsNeighbour)
{
    Probe &first = ui::window().add(probe());
    first.add(probe());
    // Held here so that its count can still be read after the window has let it go. The first view
    // has no such owner and must not be used after the frame.
    const auto second = probe();
    ui::window().add(second);
    first.whenDisplayed = [] { ui::window().removeSubviews(); };
    frame();
    // It was due in the same frame, but had left the window before its turn.
    EXPECT_EQ(second->displays, 0);
}

TEST_F(ViewTest, layoutFollowsTheSizeNotThePlace)
{
    Probe &view = ui::window().add(probe());
    frame();
    // Only the place changes, so the layout from the first frame still holds.
    view.setX(40);
    frame();
    EXPECT_EQ(view.layouts, 1);
    view.setWidth(40);
    frame();
    EXPECT_EQ(view.layouts, 2);
}

TEST_F(ViewTest, flexiblePartsShareAChangeInProportion)
{
    using namespace ui;
    // The outer view goes from 100 by 100 to 200 by 50, so 100 are shared out across and 50 taken
    // away down. Left 10 and width 30 share as 1 to 3, which gives 35 and 105. A height of 30 less
    // 50 stops at 0, and two margins of 0 get half each.
    const struct {
        Resizing resizing;
        QRectF before, after;
    } cases[] = {
        { {}, { 10, 10, 30, 30 }, { 10, 10, 30, 30 } },
        { FlexibleSize, { 10, 10, 30, 30 }, { 10, 10, 130, 0 } },
        { FlexibleTop, { 0, 80, 100, 20 }, { 0, 30, 100, 20 } },
        { FlexibleLeft | FlexibleWidth, { 10, 0, 30, 30 }, { 35, 0, 105, 30 } },
        { FlexibleLeft | FlexibleRight, { 0, 0, 100, 30 }, { 50, 0, 100, 30 } },
    };
    for (const auto &[resizing, before, after] : cases) {
        const auto outer = probe();
        View &view = outer->add(probe(before));
        view.setResizing(resizing);
        outer->setSize({ 200, 50 });
        EXPECT_EQ(view.frame(), after) << int(resizing);
    }
}

TEST_F(ViewTest, theTopmostTouchableViewInsideItsSuperviewIsHit)
{
    const auto root = probe({ 0, 0, 300, 300 });
    View &lower = root->add(probe({ 0, 0, 100, 100 }));
    View &upper = root->add(probe({ 50, 50, 100, 100 }));
    // It covers 140 to 190 across in the root, but its superview ends at 150, so the point at 160
    // falls through to the root.
    upper.add(probe({ 90, 0, 50, 50 })); // Sticks out.
    root->add(probe({ 0, 0, 20, 20 })).setAlpha(0);
    View &untouchable = root->add(probe({ 20, 0, 20, 20 }));
    // Larger than its superview and touchable itself, yet out of reach, because a view that takes
    // no touches shuts off its subviews too.
    untouchable.add(probe());
    untouchable.setInteractive(false);
    View &grown = root->add(probe({ 200, 200, 20, 20 }));
    // Grows around its centre at 210 and so covers 180 to 240, which takes in the point at 185.
    grown.setTransform({ .scale = 3 });
    Probe &scrolled = root->add(probe({ 0, 200, 100, 100 }));
    View &row = scrolled.add(probe({ 0, 500, 100, 20 }));
    // The row at 500 moves up to 10 inside its superview, which is 210 in the root.
    scrolled.setScroll({ 0, 490 });

    // The last point lies on the right edge, which no longer belongs to the view.
    const std::pair<QPointF, View *> cases[]
        = { { { 60, 60 }, &upper }, { { 160, 60 }, root.get() }, { { 10, 10 }, &lower }, { { 30, 10 }, &lower },
              { { 185, 185 }, &grown }, { { 5, 215 }, &row }, { { 300, 10 }, nullptr } };
    for (const auto &[point, view] : cases)
        EXPECT_EQ(root->hitTest(point), view) << point.x() << "," << point.y();
    EXPECT_EQ(row.convert(QPointF(), root.get()), QPointF(0, 210));
}

TEST_F(ViewTest, aMoveInsideTheWindowIsNoChangeOfWindow)
{
    const auto outer = probe(), inner = probe();
    outer->add(inner);
    ui::window().add(outer);
    // Moves the outer view to another superview in the same window. The inner one hears nothing of
    // it, only of the first arrival and the final removal.
    ui::window().add(probe()).add(outer);
    outer->removeFromSuperview();
    EXPECT_THAT(inner->windowChanges, ElementsAre(true, false));
}

TEST_F(ViewTest, anUnchangedWindowAsksForNoFrames)
{
    Probe &view = ui::window().add(probe());
    // Time enough for the first display, so that the count taken next is that of a window at rest.
    Clock::advance(1);
    ASSERT_EQ(view.displays, 1);
    const quint64 frames = ui::Frame::count();
    view.setFrame(view.frame());
    Clock::advance(1);
    EXPECT_EQ(ui::Frame::count(), frames);
}

}
