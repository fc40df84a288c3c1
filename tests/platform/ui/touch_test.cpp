/*
 * Sends touches, gestures and typed text through a small view tree and compares what arrived, in
 * order, with a line of words. The fixture puts a pad inside an outer view in the window; gestures
 * sit on either of them and report to the pad, whose one log shows how views and gestures compete
 * for a touch. Reading the log empties it, so each expectation covers what happened since the last
 * reading. The fixture holds the clock, so tests move time themselves, and limits such as a tap's
 * pause are met exactly.
 */
#include "support/customer.h"
#include "ui/controls/control.h"
#include "ui/entry/focus.h"
#include "ui/touch/finger.h"
#include "ui/touch/gesture.h"
#include "ui/views/window.h"

#include <QInputMethodEvent>
#include <QKeyEvent>
#include <gtest/gtest.h>

using namespace ui;

namespace {

// Writes down what it hears.
class TouchPad : public View, public GestureDelegate, public KeyTarget {
public:
    using View::View;

    // Drops an event that the log already ends with, so a drag of many steps gives one "moved" and
    // one "pan2". The comparison is with the end of the whole text, so a gesture's name must not
    // be the tail of another's: "Tap3" would vanish after "outerTap3".
    void note(const std::string &event)
    {
        if (!heard_.ends_with(event))
            heard_ += (heard_.empty() ? "" : " ") + event;
    }
    std::string heard() { return std::exchange(heard_, {}); }

    // The action copies the name, as it runs long after the caller's string is gone, and reads the
    // state when it runs: a pan that begins is noted as "pan1".
    template <class T>
    Action<T &> noting(const std::string &name)
    {
        return { this, [this, name](T &gesture) { note(name + std::to_string(gesture.state())); } };
    }

    QString text;
    // The answer to any gesture that wants to take a touch from this view.
    bool keepsTouch = false;
    // Matters only for gestures that have the pad as their delegate.
    bool allowsGestures = true;

private:
    void touchBegan(const Touch &touch) override { note(touch.taps() == 1 ? "began" : "beganAgain"); }
    void touchMoved(const Touch &) override { note("moved"); }
    void touchEnded(const Touch &) override { note("ended"); }
    void touchCancelled() override { note("cancelled"); }
    bool keepsTouchFrom(const Gesture &) const override { return keepsTouch; }
    bool gestureShouldBegin(Gesture &) override { return allowsGestures; }
    // A key sends a press and a release; counting the press alone keeps each character from
    // appearing twice.
    void keyEvent(QKeyEvent &event) override { text += event.type() == QEvent::KeyPress ? event.text() : ""; }
    // The brackets set text committed by an input method apart from text typed with keys.
    void inputMethodEvent(QInputMethodEvent &event) override { text += "[" + event.commitString() + "]"; }
    QStringList readableTexts() const override { return { text }; }

    std::string heard_;
};

// In what the pad hears, a gesture's state follows its name: 1 began, 2 changed, 3 ended, 4 cancelled.
class TouchTest : public testing::Test {
protected:
    TouchTest()
    {
        Clock::hold();
        // Adding returns the added view, so the pad goes into the outer view and not beside it.
        window().add(outer).add(pad);
    }

    const Ref<View> outer = make<View>(QRectF(0, 0, 320, 400));
    Ref<TouchPad> pad = make<TouchPad>(QRectF(0, 0, 300, 300));
    const QPointF middle { 150, 150 };
};

}

TEST_F(TouchTest, aTapCountsAsSecondOnlySoonAndNear)
{
    // The limits lie between 0.3 and 0.4 seconds and between 19 and 21 units. Each of the last two
    // cases breaks just one of them.
    const struct {
        double pause;
        double distance;
        std::string heard;
    } cases[] = { { 0.3, 19, "beganAgain ended" }, { 0.4, 0, "began ended" }, { 0.1, 21, "began ended" } };
    for (const auto &[pause, distance, heard] : cases) {
        // Parts the cases, so that the first tap of one is never the second tap of the case
        // before.
        Customer::wait(1);
        Customer::tap(middle);
        EXPECT_EQ(pad->heard(), "began ended");
        Customer::wait(pause);
        Customer::tap(middle + QPointF(distance, 0));
        EXPECT_EQ(pad->heard(), heard);
    }
}

TEST_F(TouchTest, oneGestureTakesTheTouchFromTheViewAndTheOthers)
{
    addTap(*outer, pad->noting<TapGesture>("outerTap"));
    addTap(*pad, pad->noting<TapGesture>("tap"));
    addPan(*outer, pad->noting<PanGesture>("pan"));
    addLongPress(*outer, pad->noting<LongPressGesture>("hold"));

    // Both tap gestures could take this tap, but the one on the touched view wins and the outer
    // one stays silent.
    Customer::tap(*pad);
    EXPECT_EQ(pad->heard(), "began cancelled tap3");

    Customer::drag({ 10, 10 }, { 70, 10 }, 1);
    // The view hears the touch move until the pan begins. Then its touch is cancelled, and the
    // rest goes to the pan alone.
    EXPECT_EQ(pad->heard(), "began moved cancelled pan1 pan2 pan3");

    Customer::press(middle);
    Customer::wait(0.5);
    // Far enough for a pan, but the long press already has the touch, so the move only changes its
    // state to 2.
    Customer::move({ 10, 10 });
    Customer::release();
    EXPECT_EQ(pad->heard(), "began cancelled hold1 hold2 hold3");
}

TEST_F(TouchTest, aSingleTapWaitsForTheDoubleOne)
{
    // The gesture for two taps comes first because the single one needs a reference to it in order
    // to wait.
    auto &twice = addTap(*pad, pad->noting<TapGesture>("twice"), 2);
    addTap(*pad, pad->noting<TapGesture>("once")).waitFor(twice);

    Customer::tap(middle);
    Customer::wait(0.3);
    EXPECT_EQ(pad->heard(), "began ended");
    // Now 0.4 seconds have passed since the tap, too long for a second one, so the single tap is
    // no longer held back.
    Customer::wait(0.1);
    EXPECT_EQ(pad->heard(), "once3");

    Customer::tap(middle);
    Customer::tap(middle);
    Customer::wait(1);
    EXPECT_EQ(pad->heard(), "began ended beganAgain cancelled twice3");

    Customer::tap(middle);
    // A touch this far from the first can't be its second tap, so the waiting gesture fires at
    // once, even before the pad hears the new touch begin.
    Customer::press({ 10, 10 });
    EXPECT_EQ(pad->heard(), "began ended once3 began");
}

TEST_F(TouchTest, aSwipeIsQuickLongAndInItsDirection)
{
    // After the stroke that counts, each case fails for one reason: the wrong direction, too
    // short, more down than left, too slow.
    const struct {
        QPointF stroke;
        double seconds;
        bool counts;
    } cases[] = { { { -80, 10 }, 0.2, true }, { { 80, 0 }, 0.2, false }, { { -30, 0 }, 0.2, false },
        { { -60, 90 }, 0.2, false }, { { -80, 0 }, 3, false } };
    addSwipe(*pad, SwipeGesture::Left, pad->noting<SwipeGesture>("swipe"));
    for (const auto &[stroke, seconds, counts] : cases) {
        Customer::drag(middle, middle + stroke, seconds);
        EXPECT_EQ(pad->heard().ends_with("swipe3"), counts) << stroke.x() << " in " << seconds;
    }
}

TEST_F(TouchTest, aPanKnowsItsWayAndSpeedAlsoWhileTheClockRuns)
{
    // Undoes the fixture's hold, since here the customer has to work with a running clock and
    // leave it running.
    Clock::resume();
    auto &pan = addPan(*pad, {});
    Customer::drag({ 10, 10 }, { 110, 10 }, 0.2);
    EXPECT_EQ(pan.translation(), QPointF(100, 0));
    // 100 units in 0.2 seconds make 500 a second.
    EXPECT_NEAR(pan.velocity().x(), 500, 1);
    EXPECT_FALSE(Clock::isHeld());

    Customer::press({ 10, 10 });
    Customer::move({ 110, 10 });
    // The finger rests before it lifts, so the fast move before no longer counts and the speed is
    // zero.
    Customer::wait(0.2);
    Customer::release();
    EXPECT_EQ(pan.velocity(), QPointF());
}

TEST_F(TouchTest, theDelegateOrTheTouchedViewMayRefuseAGesture)
{
    addPan(*outer, pad->noting<PanGesture>("pan")).setDelegate(pad);
    pad->allowsGestures = false;
    Customer::drag({ 10, 10 }, middle);
    EXPECT_EQ(pad->heard(), "began moved ended");

    // Now the delegate agrees, and it is the touched view that keeps its touch.
    pad->allowsGestures = pad->keepsTouch = true;
    Customer::drag({ 10, 10 }, middle);
    EXPECT_EQ(pad->heard(), "began moved ended");
}

TEST_F(TouchTest, aPanIsCancelledWhenItLosesTheMouseItsViewOrItsPermission)
{
    auto &pan = addPan(*pad, pad->noting<PanGesture>("pan"));
    // Disabling the pan comes last, because nothing in the loop enables it again.
    const std::function<void()> losses[]
        = { Finger::cancel, [&] { pad->removeFromSuperview(); }, [&] { pan.setEnabled(false); } };
    for (const auto &lose : losses) {
        // Puts the pad back after the pass that removed it.
        outer->add(pad);
        Customer::press({ 10, 10 });
        Customer::move(middle);
        lose();
        Customer::move({ 20, 20 });
        Customer::release();
        // The move and the release after the loss leave no trace: no further "pan2", "pan3" or
        // "ended".
        EXPECT_EQ(pad->heard(), "began cancelled pan1 pan4");
    }
}

TEST_F(TouchTest, aGestureMayDestroyItsView)
{
    const Weak<TouchPad> watched = pad;
    // The exchange empties the fixture's reference first and keeps the pad alive just until its
    // removal is done. The pad then goes in the middle of its own gesture's callback, with the
    // rest of the drag still to come.
    addPan(*pad, { pad.get(), [this] { std::exchange(pad, nullptr)->removeFromSuperview(); } });
    Customer::drag({ 10, 10 }, middle);
    EXPECT_FALSE(watched);
}

TEST_F(TouchTest, touchesAreIgnoredDuringAPause)
{
    auto pause = std::make_unique<Finger::Pause>();
    Customer::press(middle);
    // The pause ends between press and release, so a release whose press was ignored has to be
    // ignored too.
    pause.reset();
    Customer::release();
    EXPECT_EQ(pad->heard(), "");
}

TEST_F(TouchTest, anOrderIsPlacedByNoTouchUntilItHasBeenInSightForASecond)
{
    int orders = 0;
    Control &button = outer->add(make<Control>(outer->bounds()));
    button.on(Tapped, { &button, [&] { ++orders; } });
    // Returns the orders of this one tap and sets the count back to zero for the next.
    const auto ordersByATapAfter = [&](double seconds) {
        Clock::advance(seconds);
        Finger::press(middle);
        Finger::release(middle);
        return std::exchange(orders, 0);
    };
    // In sight all along, hidden for a while, or covered by another view for a while. The five
    // seconds out of sight must not count towards the second.
    const std::function<void()> waysIntoSight[] = {
        [] {},
        [&] {
            outer->setHidden(true);
            Clock::advance(5);
            outer->setHidden(false);
        },
        [] {
            View &cover = window().add(make<View>(window().bounds()));
            Clock::advance(5);
            cover.removeFromSuperview();
        },
    };
    for (const auto &comeIntoSight : waysIntoSight) {
        button.awaitReading(); // The first order, and then others in its place.
        comeIntoSight();
        EXPECT_EQ(ordersByATapAfter(0.9), 0);
        // The waits add up: 0.9 and 0.2 make 1.1 seconds in sight. The refused tap in between
        // doesn't start the second anew.
        EXPECT_EQ(ordersByATapAfter(0.2), 1);
    }
}

TEST_F(TouchTest, theCustomerReadsOnlyWhatIsInSight)
{
    const auto write = [&](const QString &text, QPointF place) -> TouchPad & {
        auto &line = outer->add(make<TouchPad>(QRectF(place, QSizeF(50, 20))));
        line.text = text;
        return line;
    };
    // With clipping, the outer view ends at 400: "cut" still shows 5 of its 20 units, while
    // "clipped" begins on the edge and shows none.
    outer->setClips(true);
    TouchPad &cut = write("cut", { 0, 395 });
    write("right", { 100, 10 });
    write("left", { 0, 10 });
    write("clipped", { 0, 400 });
    write("hidden", { 0, 50 }).setHidden(true);
    write("faded", { 0, 50 }).setAlpha(0);

    // The order is that of the places, from top to bottom and left to right, not that in which the
    // lines were added.
    EXPECT_EQ(Customer::texts(), QStringList({ "left", "right", "cut" }));
    Customer::tap("cut");
    EXPECT_EQ(cut.heard(), "began ended");
    EXPECT_THROW(Customer::tap("clipped"), std::runtime_error);
}

TEST_F(TouchTest, theCustomerTypesKeysAndChinese)
{
    Focus::give(*pad, pad);
    Customer::type("a1图书 B\n");
    // The Chinese characters arrive as one commit of an input method, the others as keys, and the
    // line break as the text of the Return key.
    EXPECT_EQ(pad->text, "a1[图书] B\r");
}
