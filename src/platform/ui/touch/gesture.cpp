/*
 * Turns finger movement into gestures. Each kind measures the travel since the press, some also
 * the time, and calls recognize() or fail(), which hand the decision to the shared
 * TouchDispatcher. A view owns its gestures through an attached list, while a gesture knows its
 * view only weakly. report() stores the new state before it runs the actions, so that they can
 * read it.
 */
#include "ui/touch/gesture.h"

#include "ui/touch/parts/touch_dispatcher.h"
#include "ui/views/view.h"

#include <cmath>

namespace ui {

namespace {

constexpr double SwipeLength = 40;
// Counted from the first move past Slop that goes the right way, not from the press.
constexpr double SwipeSeconds = 0.6;

struct Gestures {
    QList<Ref<Gesture>> all;
};

template <class T>
T &add(View &view, const Ref<T> &gesture, Action<T &> action)
{
    gesture->on(Action<Gesture &>::unowned([action](Gesture &sender) { action(static_cast<T &>(sender)); }));
    gesture->addTo(view);
    return *gesture;
}

}

Gesture::Gesture(Kind kind)
    : kind_(kind)
{
}

Gesture::~Gesture() = default;

QList<Ref<Gesture>> Gesture::allOf(const View &view)
{
    const auto *gestures = view.attachedIfAny<Gestures>();
    return gestures ? gestures->all : QList<Ref<Gesture>>();
}

void Gesture::addTo(View &view)
{
    // Leaving the old view may drop the last reference to the gesture, so this one holds it until
    // the new list does.
    const Ref<Gesture> keep = this;
    removeFromView();
    view_ = &view;
    view.attached<Gestures>().all.prepend(keep);
}

void Gesture::removeFromView()
{
    const Ref<Gesture> keep = this;
    // view_ is cleared before the dispatcher hears of it, and a second call finds no owner and
    // does nothing.
    if (View *const owner = std::exchange(view_, nullptr).get()) {
        owner->attached<Gestures>().all.removeOne(keep);
        TouchDispatcher::shared().withdraw(*this);
    }
}

View *Gesture::view() const
{
    return view_.get();
}

void Gesture::on(Action<Gesture &> action)
{
    actions_.append(std::move(action));
}

void Gesture::setEnabled(bool enabled)
{
    isEnabled_ = enabled;
    if (!enabled)
        fail();
}

void Gesture::waitFor(Gesture &other)
{
    // Gestures that have died are dropped here, so the list doesn't grow with them.
    awaited_.removeIf([](const Weak<Gesture> &gesture) { return !gesture; });
    awaited_.append(&other);
}

void Gesture::recognize()
{
    TouchDispatcher::shared().admit(*this);
}

void Gesture::fail()
{
    TouchDispatcher::shared().withdraw(*this);
}

bool Gesture::hasLeftRest() const
{
    return std::hypot(travel().x(), travel().y()) >= Slop;
}

void Gesture::report(State state)
{
    // An action may remove the gesture or its view. Both must outlast the loop, which also runs
    // over a copy of the actions, as one of them may add another.
    const Ref<Gesture> keep = this;
    const Ref<View> keepView = view();
    state_ = state;
    for (const auto actions = actions_; const auto &action : actions) {
        if (state_ == state) // An earlier action may have cancelled it, and all have heard of that.
            action(*this);
    }
}

// At least 1, because fingerUp() divides by it.
TapGesture::TapGesture(int taps)
    : Gesture(Kind::Instant)
    , taps_(std::max(taps, 1))
{
    patience_.setRunsWhileDragging(true);
}

Gesture::Claim TapGesture::fingerDown()
{
    // The next press came in time, so the wait that would have failed the gesture ends.
    patience_.stop();
    return Claim::None;
}

void TapGesture::fingerMoved()
{
    if (hasLeftRest())
        fail();
}

void TapGesture::fingerUp()
{
    // With taps_ = 2, the first tap leaves 1 and waits for another, the second leaves 0 and is
    // recognized, and so is the fourth.
    if (touch().taps() % taps_ == 0)
        recognize();
    else
        patience_.once(TouchDispatcher::NextTapSeconds, { this, [this] { fail(); } });
}

PanGesture::PanGesture()
    : Gesture(Kind::Lasting)
{
}

QPointF PanGesture::velocity() const
{
    return TouchDispatcher::shared().velocity();
}

Gesture::Claim PanGesture::fingerDown()
{
    // Each press starts without the shift that setTranslation() left behind.
    correction_ = {};
    return Claim::None;
}

void PanGesture::fingerMoved()
{
    if (hasLeftRest())
        recognize();
}

SwipeGesture::SwipeGesture(Direction direction)
    : Gesture(Kind::Instant)
    , direction_(direction)
{
    patience_.setRunsWhileDragging(true);
}

Gesture::Claim SwipeGesture::fingerDown()
{
    patience_.stop();
    return Claim::None;
}

void SwipeGesture::fingerMoved()
{
    if (!hasLeftRest())
        return;
    // Upright strokes are transposed so that x runs along the direction. For Up, a travel of (5,
    // -45) becomes (-45, 5), which is 45 ahead and 5 aside.
    const bool isSideways = direction_ == Left || direction_ == Right;
    const QPointF stroke = isSideways ? travel() : travel().transposed();
    const double ahead = direction_ == Left || direction_ == Up ? -stroke.x() : stroke.x();

    // Fails once the finger strays more than it advances, which covers going backwards. The timer
    // is started only if it isn't running, or each move would extend the time.
    if (ahead < std::abs(stroke.y()))
        fail();
    else if (ahead >= SwipeLength)
        recognize();
    else if (!patience_.isActive())
        patience_.once(SwipeSeconds, { this, [this] { fail(); } });
}

LongPressGesture::LongPressGesture(double seconds)
    : Gesture(Kind::Lasting)
    , seconds_(seconds)
{
    hold_.setRunsWhileDragging(true);
}

Gesture::Claim LongPressGesture::fingerDown()
{
    // Moving past Slop fails it before the time is up, and so does lifting, through the inherited
    // fingerUp().
    hold_.once(seconds_, { this, [this] { recognize(); } });
    return Claim::None;
}

void LongPressGesture::fingerMoved()
{
    if (hasLeftRest())
        fail();
}

TapGesture &addTap(View &view, Action<TapGesture &> tapped, int taps)
{
    return add(view, make<TapGesture>(taps), std::move(tapped));
}

SwipeGesture &addSwipe(View &view, SwipeGesture::Direction direction, Action<SwipeGesture &> swiped)
{
    return add(view, make<SwipeGesture>(direction), std::move(swiped));
}

PanGesture &addPan(View &view, Action<PanGesture &> moved)
{
    return add(view, make<PanGesture>(), std::move(moved));
}

LongPressGesture &addLongPress(View &view, Action<LongPressGesture &> pressed, double seconds)
{
    return add(view, make<LongPressGesture>(seconds), std::move(pressed));
}

}
