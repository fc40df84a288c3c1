#pragma once

#include "base/clock.h"
#include "ui/views/responder.h"

#include <QList>

namespace ui {

struct GestureDelegate {
    virtual ~GestureDelegate() = default;
    virtual bool gestureShouldReceive(Gesture &, View & /*touched*/) { return true; } // At the press.
    virtual bool gestureShouldBegin(Gesture &) { return true; }
};

// Hangs on a view and watches the touches in it. Of all that watch one touch, at most one begins and takes it.
class Gesture : public Object {
public:
    enum State { Possible, Began, Changed, Ended, Cancelled, Failed };

    static constexpr double Slop = 10; // A finger that has moved less is still at rest.

    ~Gesture() override;

    void addTo(View &view); // The view keeps it. Inner views come first, and on one view the gesture added last.
    void removeFromView();
    View *view() const;
    void on(Action<Gesture &> action); // Several are called in this order.

    State state() const { return state_; }
    bool isActive() const { return state_ == Began || state_ == Changed; }
    QPointF in(const View &view) const { return touch_.in(view); } // Where the finger is.
    QPointF startInWindow() const { return start_; } // Where it came down.

    bool isEnabled() const { return isEnabled_; }
    void setEnabled(bool enabled); // Switching it off cancels it.
    void setDelegate(Weak<GestureDelegate> delegate) { delegate_ = std::move(delegate); }
    void waitFor(Gesture &other); // Begins only once the other has failed.

protected:
    enum class Kind { Instant, Lasting }; // The first is Ended at once, the second follows the finger until it lifts.
    enum class Claim { None, DelaysTouch, SwallowsTouch }; // What becomes of the touched view's share.

    explicit Gesture(Kind kind);

    // While it is Possible, these decide between recognize() and fail().
    virtual Claim fingerDown() { return Claim::None; }
    virtual void fingerMoved() {}
    virtual void fingerUp() { fail(); }
    virtual void didFail() {}

    void recognize();
    void fail();
    const Touch &touch() const { return touch_; }
    QPointF travel() const { return touch_.inWindow() - start_; }
    bool hasLeftRest() const;

private:
    friend class TouchDispatcher;

    static QList<Ref<Gesture>> allOf(const View &view);
    void report(State state);

    const Kind kind_;
    State state_ = Possible;
    bool isEnabled_ = true;
    bool isWaiting_ = false; // Recognized, but one that it waits for is still Possible.
    Touch touch_;
    QPointF start_;
    Weak<View> view_;
    Weak<GestureDelegate> delegate_;
    QList<Weak<Gesture>> awaited_;
    QList<Action<Gesture &>> actions_;
};

class TapGesture : public Gesture {
public:
    explicit TapGesture(int taps = 1);

private:
    Claim fingerDown() override;
    void fingerMoved() override;
    void fingerUp() override;

    const int taps_;
    Timer patience_;
};

class PanGesture : public Gesture {
public:
    PanGesture();

    QPointF translation() const { return travel() + correction_; } // Since the press, in points of the window.
    void setTranslation(QPointF translation) { correction_ = translation - travel(); }
    QPointF velocity() const; // Points per second.

protected:
    Claim fingerDown() override;
    void fingerMoved() override;

private:
    QPointF correction_;
};

// A quick stroke in one direction.
class SwipeGesture : public Gesture {
public:
    enum Direction { Left, Right, Up, Down };

    explicit SwipeGesture(Direction direction);
    Direction direction() const { return direction_; }

private:
    Claim fingerDown() override;
    void fingerMoved() override;

    const Direction direction_;
    Timer patience_;
};

class LongPressGesture : public Gesture {
public:
    explicit LongPressGesture(double seconds);

private:
    Claim fingerDown() override;
    void fingerMoved() override;

    const double seconds_;
    Timer hold_;
};

TapGesture &addTap(View &view, Action<TapGesture &> tapped, int taps = 1);
SwipeGesture &addSwipe(View &view, SwipeGesture::Direction direction, Action<SwipeGesture &> swiped);

// These are called in every state from Began on.
PanGesture &addPan(View &view, Action<PanGesture &> moved);
LongPressGesture &addLongPress(View &view, Action<LongPressGesture &> pressed, double seconds = 0.5);

}
