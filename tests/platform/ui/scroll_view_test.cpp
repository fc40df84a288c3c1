/*
 * Moves scroll views by finger, wheel, touchpad and code, and checks where they come to rest and
 * which callbacks their delegate hears. Listener turns the callbacks into a line of words and can
 * react from inside them, which lets tests change or destroy the view in the middle of a movement.
 * The fixture holds the clock and puts one list into the window, 400 high with 2400 of content, so
 * its offset runs from 0 to 2000. Gestures start at the list's middle unless a test says
 * otherwise.
 */
#include "support/customer.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/touch/gesture.h"
#include "ui/views/frame.h"
#include "ui/views/window.h"

#include <gtest/gtest.h>

using namespace ui;

namespace {

// Writes down the callbacks, with a star while isDragging().
class Listener : public Object, public ScrollDelegate {
public:
    std::string heard() { return std::exchange(heard_, {}); }

    // Runs inside the callback, after it has been written down; by default it does nothing.
    std::function<void(const std::string &)> react = [](const std::string &) {};
    Ref<View> zoomed;

private:
    void note(ScrollView &view, const std::string &event)
    {
        // A word equal to the last one is left out, so a long run of scrolling gives a single
        // "scroll*". The star keeps scrolling under the finger apart from the glide.
        if (const std::string word = event + (view.isDragging() ? "*" : ""); !heard_.ends_with(word))
            heard_ += (heard_.empty() ? "" : " ") + word;
        // Comes last because it may destroy the view, which is not touched after this.
        react(event);
    }
    void willBeginDragging(ScrollView &view) override { note(view, "drag"); }
    void didScroll(ScrollView &view) override { note(view, "scroll"); }
    void didEndDragging(ScrollView &view, bool glides) override { note(view, glides ? "fling" : "drop"); }
    void willBeginDecelerating(ScrollView &view) override { note(view, "glide"); }
    void didEndDecelerating(ScrollView &view) override { note(view, "rest"); }
    void didEndScrollAnimation(ScrollView &view) override { note(view, "arrive"); }
    View *viewForZooming(ScrollView &) override { return zoomed.get(); }

    std::string heard_;
};

class TouchCounter : public View {
public:
    using View::View;
    int began = 0;
    int ended = 0;
    int cancelled = 0;

private:
    void touchBegan(const Touch &) override { ++began; }
    void touchEnded(const Touch &) override { ++ended; }
    void touchCancelled() override { ++cancelled; }
};

// "fling" has no star: dragging is already over when its end is reported.
const std::string WholeGlide = "drag* scroll* fling glide scroll rest";
const QPointF Middle { 160, 200 };

Ref<ScrollView> scrollerOf(QSizeF content, QRectF frame = { 0, 0, 320, 400 })
{
    const auto view = make<ScrollView>(frame);
    view->setContentSize(content);
    return view;
}

void dragAndHold(QPointF way)
{
    Customer::press(Middle);
    Customer::move(Middle + way);
    // Resting before the release takes away the speed, so the view is not thrown. The finger stays
    // down, and the caller has to lift it.
    Customer::wait(0.2);
}

void dragSlowly(QPointF way)
{
    dragAndHold(way);
    Customer::release();
}

class ScrollTest : public testing::Test {
protected:
    ScrollTest()
    {
        Clock::hold();
        window().add(list).setDelegate(listener);
    }

    void makePager()
    {
        // Four pages side by side, exactly as high as the view, so there is nothing to scroll
        // vertically.
        list->setContentSize({ 4 * 320, 400 });
        list->setPaging(true);
    }
    double y() const { return list->contentOffset().y(); }

    const Ref<Listener> listener = make<Listener>();
    // Not const, since one test lets go of it while it is being dragged.
    Ref<ScrollView> list = scrollerOf({ 320, 2400 });
};

}

TEST_F(ScrollTest, eachWayOfMovingHasItsCallbacks)
{
    // Cases start at offset 100. The fling ends at 450: the finger adds 100 and the glide 250.
    // Code may set an offset beyond the edge, such as -300, and it stays there, while a finger or
    // wheel that goes too far ends in a glide back to 0 or 2000. A mostly sideways drag does not
    // move the list at all.
    const struct {
        const char *name;
        std::function<void()> move;
        std::string heard;
        double end;
    } cases[] = {
        { "fling",
            [] {
                Customer::drag(Middle, { 160, 100 });
            },
            WholeGlide, 450 },
        { "fling to the top",
            [] {
                Customer::drag(Middle, { 160, 280 }, 0.05);
            },
            WholeGlide, 0 },
        { "let go at rest",
            [] {
                dragSlowly({ 0, -50 });
            },
            "drag* scroll* drop", 150 },
        { "let go beyond the top",
            [] {
                dragSlowly({ 0, 180 });
            },
            WholeGlide, 0 },
        { "across a list",
            [] {
                dragSlowly({ 90, 20 });
            },
            "", 100 },
        { "set",
            [&] {
                list->setContentOffset({ 0, -300 });
            },
            "scroll", -300 },
        { "set the same",
            [&] {
                list->setContentOffset({ 0, 100 });
            },
            "", 100 },
        { "animated",
            [&] {
                list->setContentOffset({ 0, 700 }, Animated::Yes);
            },
            "scroll arrive", 700 },
        { "animated to the same",
            [&] {
                list->setContentOffset({ 0, 100 }, Animated::Yes);
            },
            "", 100 },
        { "inside animate", [&] { animate(1, [&] {
                                      list->setContentOffset({ 0, 7 });
                                  }); }, "scroll", 7 },
        { "wheel",
            [] {
                Customer::turnWheel(Middle, { 0, -60 }), Customer::turnWheel(Middle, { 0, -60 });
            },
            "drag* scroll* drop", 220 },
        { "touchpad",
            [] {
                Finger::scroll(Middle, { 1, -7 }, Finger::Wheel::Smooth);
            },
            "drag* scroll* drop", 107 },
        { "wheel to the top",
            [] {
                Customer::turnWheel(Middle, { 0, 600 });
            },
            "drag* scroll* drop", 0 },
        { "wheel past the end",
            [] {
                Customer::turnWheel(Middle, { 0, -3000 });
            },
            WholeGlide, 2000 },
    };
    for (const auto &[name, move, heard, end] : cases) {
        list->setContentOffset({ 0, 100 });
        // Throws away the callback that setting the start may have caused.
        listener->heard();
        move();
        Customer::wait(5);
        EXPECT_EQ(listener->heard(), heard) << name;
        EXPECT_EQ(list->contentOffset(), QPointF(0, end)) << name;
    }
    EXPECT_TRUE(list->subviews().isEmpty());
    const auto frames = Frame::count();
    Customer::wait(1);
    // Once at rest, the view must not ask for further frames.
    EXPECT_EQ(Frame::count(), frames);
}

TEST_F(ScrollTest, beyondTheEndItResistsAndIsStillThereWhenTheGlideBegins)
{
    double atGlide = 0;
    // Notes the offset in the very callback that announces the glide; later events leave it alone.
    listener->react = [&](const std::string &event) { atGlide = event == "glide" ? y() : atGlide; };
    list->setContentOffset({ 0, 2000 });
    dragSlowly({ 0, -100 });
    // The finger went 100 beyond the end, but the list followed by 48.35 only, and must not have
    // jumped back yet.
    EXPECT_NEAR(atGlide, 2048.35, 0.01);

    list->setBounces(false);
    list->setContentOffset({ 0, 1990 });
    dragAndHold({ 0, -100 });
    // Without bouncing, the list stops at its end instead of at 2090.
    EXPECT_EQ(y(), 2000);
}

TEST_F(ScrollTest, aPageThatArrivesDuringTheBounceLeavesTheListWhereItIs)
{
    list->setContentOffset({ 0, 2000 });
    dragSlowly({ 0, -200 });
    Customer::wait(0.1);
    const double onArrival = y();
    list->setContentSize({ 320, 4800 });
    Customer::wait(3);
    // Makes sure that the new content came while the list was still beyond its old end. That place
    // is now within the content, so there is nothing to return to.
    EXPECT_GT(onArrival, 2010);
    EXPECT_EQ(y(), onArrival);
    EXPECT_TRUE(listener->heard().ends_with("rest"));
}

TEST_F(ScrollTest, aGlideDoesNotDependOnTheFrameRate)
{
    QList<double> places;
    // The same 0.4 seconds in 24 or 100 steps must lead to exactly the same place, so the glide
    // has to follow the time passed and not add up rounding step by step.
    for (const int steps : { 24, 100 }) {
        list->setContentOffset({});
        Customer::drag(Middle, { 160, 50 });
        for (int step = 0; step < steps; ++step)
            Customer::wait(0.4 / steps);
        places.append(y());
    }
    EXPECT_GT(places[0], 300);
    EXPECT_EQ(places[0], places[1]);
}

TEST_F(ScrollTest, aPagerMovesOnePageAtMostAndAlwaysComesToRest)
{
    // Cases start on page 1. A slow drag turns the page only past half its width of 320, so 100
    // stays and 170 goes on. A fast one needs less: 40 is enough for the flick. However far the
    // way, such as 700, the next page is the limit. A vertical wheel turns pages too.
    const struct {
        const char *name;
        std::function<void()> move;
        int page;
    } cases[] = {
        { "short",
            [] {
                dragSlowly({ -100, 0 });
            },
            1 },
        { "over half",
            [] {
                dragSlowly({ -170, 0 });
            },
            2 },
        { "far",
            [] {
                dragSlowly({ -700, 0 });
            },
            2 },
        { "flick",
            [] {
                Customer::drag(Middle, { 200, 200 }, 0.1);
            },
            0 },
        { "throw",
            [] {
                Customer::drag({ 310, 200 }, { 10, 200 }, 0.05);
            },
            2 },
        { "there and back",
            [] {
                dragAndHold({ -50, 0 }), Customer::move(Middle), Customer::release();
            },
            1 },
        { "wheel",
            [] {
                Customer::turnWheel(Middle, { 0, -60 }), Customer::turnWheel(Middle, { 0, -900 });
            },
            2 },
        { "touchpad",
            [] {
                Finger::scroll(Middle, { 900, 0 }, Finger::Wheel::Smooth);
            },
            0 },
    };
    makePager();
    for (const auto &[name, move, page] : cases) {
        list->setContentOffset({ 320, 0 });
        move();
        Customer::wait(2);
        EXPECT_EQ(list->contentOffset(), QPointF(page * 320, 0)) << name;
        EXPECT_TRUE(listener->heard().ends_with("rest")) << name;
    }
}

TEST_F(ScrollTest, aRingOfPagesMayJumpInMidGlide)
{
    makePager();
    list->setContentOffset({ 640, 0 });
    // Past 900 the offset drops by two pages. The glide was on its way to 960, so it must go on to
    // 960 - 640 = 320. The jump itself lands below 900, so it does not set off another.
    listener->react = [&](const std::string &) {
        if (list->contentOffset().x() > 900)
            list->setContentOffset(list->contentOffset() - QPointF(640, 0));
    };
    Customer::drag(Middle, { 60, 200 });
    Customer::wait(2);
    EXPECT_EQ(list->contentOffset().x(), 320);
    EXPECT_TRUE(listener->heard().ends_with("rest"));
}

TEST_F(ScrollTest, viewsInsideHearOfATouchLateAndNotAtAllDuringAGlide)
{
    auto &row = list->add(make<TouchCounter>(QRectF(0, 0, 320, 2400)));
    Customer::press(Middle);
    Customer::wait(0.1);
    // The view inside is told after a short wait, since the touch may yet become a drag. Here it
    // has begun when the drag takes over, so it is cancelled and never ends.
    EXPECT_EQ(row.began, 0);
    Customer::wait(0.1);
    Customer::move({ 160, 150 });
    Customer::release();
    EXPECT_EQ(std::tuple(row.began, row.ended, row.cancelled), std::tuple(1, 0, 1));

    Customer::drag(Middle, { 160, 100 });
    Customer::wait(0.1);
    const double stoppedAt = y();
    // This tap stops the glide and does not reach the row, which is why the next tap brings the
    // count to 2 and not 3.
    Customer::tap(Middle);
    Customer::wait(0.1);
    EXPECT_NEAR(y(), stoppedAt, 0.5);
    EXPECT_FALSE(list->isDecelerating());

    Customer::tap(Middle);
    EXPECT_EQ(std::tuple(row.began, row.ended, row.cancelled), std::tuple(2, 1, 1));
}

TEST_F(ScrollTest, ofNestedScrollViewsTheRightOneMoves)
{
    const auto pager = scrollerOf({ 640, 400 });
    const auto inner = scrollerOf({ 320, 500 }, { 0, 0, 320, 300 });
    // add() returns the view it was given, so this nests inner in the list and the list in the
    // pager.
    window().add(pager).add(list).add(inner);
    // inner can scroll by 200. At its end, a further drag up goes to the list. A drag down stays
    // with inner even at its top, as the list is at its own top too. A sideways drag goes to the
    // pager.
    const struct {
        double innerStart;
        QPointF way;
        ScrollView &moved;
    } cases[] = { { 0, { 5, -50 }, *inner }, { 200, { 5, -50 }, *list }, { 200, { 5, 50 }, *inner },
        { 0, { 5, 50 }, *inner }, { 100, { -50, 5 }, *pager } };

    for (const auto &[innerStart, way, moved] : cases) {
        for (const bool byWheel : { false, true }) {
            for (const auto &view : { pager, list, inner })
                view->setContentOffset({ 0, view == inner ? innerStart : 0 });
            byWheel ? Customer::turnWheel(Middle, way) : dragAndHold(way);
            for (const auto &view : { pager, list, inner })
                EXPECT_EQ(view->isDragging(), view == &moved) << innerStart << " by " << way.y();
            Customer::release();
            Customer::wait(2);
        }
    }
}

TEST_F(ScrollTest, timersWaitForTheFingerEvenIfTheViewGoes)
{
    int ticks = 0;
    after(0.1, Action<>::unowned([&] { ++ticks; }));
    dragAndHold({ 0, -50 });
    // The timer was due after 0.1 seconds and 0.2 have passed, but a drag holds it back.
    EXPECT_EQ(ticks, 0);
    // Removing the view ends the drag although the finger is still down; otherwise the timer would
    // wait for a release that this view can't hear.
    std::exchange(list, nullptr)->removeFromSuperview();
    Customer::wait(0.1);
    EXPECT_EQ(ticks, 1);
    Customer::release();
}

TEST_F(ScrollTest, anInsetMovesTheEdge)
{
    listener->react = [&](const std::string &event) {
        // Widens the upper edge while the list is springing back, as soon as it is let go beyond
        // 70. It then rests at -70 instead of 0.
        if (event == "scroll" && !list->isDragging() && y() < -70)
            list->setContentInset({ 0, 70, 0, 0 });
    };
    dragSlowly({ 0, 300 });
    Customer::wait(2);
    EXPECT_EQ(y(), -70);

    animate(0.3, [&] { list->setContentInset({}); });
    EXPECT_EQ(y(), 0);
    // The offset has its final value at once, while what is shown still has the whole animation
    // ahead.
    EXPECT_EQ(list->shown().scroll.y(), -70);

    dragAndHold({ 0, 50 });
    const double held = y();
    list->setContentInset({ 0, 5, 0, 0 });
    // While a finger holds the list, a new inset must not pull it away.
    EXPECT_EQ(y(), held);
}

TEST_F(ScrollTest, aFingerStopsAnAnimationAndCodeAGlide)
{
    list->setContentOffset({ 0, 1000 }, Animated::Yes);
    Customer::wait(0.1);
    dragSlowly({ 0, 20 });
    Customer::wait(1);
    // There is no "arrive", because the finger ended the animation before its goal.
    EXPECT_EQ(listener->heard(), "scroll drag* scroll* drop");

    Customer::drag(Middle, { 160, 100 });
    list->setContentOffset({}, Animated::Yes);
    Customer::wait(2);
    EXPECT_EQ(y(), 0);
}

TEST_F(ScrollTest, anyCallbackMayDestroyTheView)
{
    list->removeFromSuperview();
    for (const std::string last : { "drag", "scroll", "fling", "glide", "rest" }) {
        for (const bool byWheel : { false, true }) {
            // The window holds the one lasting reference, so removing the view inside a callback
            // destroys it while its own code is still running.
            const Weak<ScrollView> view = &window().add(scrollerOf({ 320, 500 }));
            view.get()->setDelegate(listener);
            listener->react = [&](const std::string &event) {
                if (event == last)
                    view.get()->removeFromSuperview();
            };
            // The content exceeds the view by just 100, so the wheel's 300 goes past the end and
            // sets off a glide, as the drag does. That way the later callbacks come in both cases.
            byWheel ? Customer::turnWheel(Middle, { 0, -300 }) : Customer::drag(Middle, { 160, 100 });
            Customer::wait(3);
            EXPECT_FALSE(view) << last;
        }
    }
}

TEST_F(ScrollTest, zoomKeepsThePointUnderThePointer)
{
    listener->zoomed = &list->add(make<View>(list->bounds()));
    list->setZoomLimits(1, 4);
    Finger::pinch({ 80, 100 }, 2);
    EXPECT_EQ(list->contentSize(), QSizeF(640, 800));
    EXPECT_EQ(listener->zoomed->convert(QPointF(80, 100)), QPointF(80, 100));

    list->zoomTo({ 100, 100, 20, 20 });
    // Filling the view with a rectangle of 20 would take a zoom of 16, so the limit of 4 applies.
    // The rectangle's middle, (110, 110), still comes to the middle of the view.
    EXPECT_EQ(list->zoom(), 4);
    EXPECT_EQ(listener->zoomed->convert(QPointF(110, 110)), Middle);

    list->setZoom(0.5);
    // 0.5 is raised to the lower limit of 1, where the content fills the frame exactly.
    EXPECT_EQ(listener->zoomed->convert(listener->zoomed->bounds()), list->frame());
}

TEST_F(ScrollTest, aTurnedListScrollsAlongItsOwnAxis)
{
    list->setTransform({ .turn = std::acos(0.0) }); // Its end lies to the left.
    // After the quarter turn, an upward drag runs across the list and does nothing, while one to
    // the right scrolls it by its full length.
    dragSlowly({ 0, -100 });
    EXPECT_EQ(y(), 0);
    dragSlowly({ 100, 0 });
    EXPECT_NEAR(y(), 100, 0.01);
    Customer::turnWheel(Middle, { 50, 0 });
    Customer::wait(1);
    EXPECT_NEAR(y(), 150, 0.01);
}
