#include "ui/touch/parts/touch_dispatcher.h"

#include "base/program.h"
#include "ui/touch/finger.h"
#include "ui/views/frame.h"
#include "ui/views/parts/covers.h"
#include "ui/views/parts/stage.h"

#include <QLineF>

#include <algorithm>

namespace ui {

namespace {

constexpr double NextTapDistance = 20;
constexpr double DelaySeconds = 0.15;
constexpr double VelocitySeconds = 0.1; // A finger that has rested this long has no speed left.
constexpr double ShortestMeasure = 0.004; // Events that arrive in one lump say nothing about speed.

}

View *TouchDispatcher::viewAt(QPointF point)
{
    Frame::settle();
    return stage().hitTest(point);
}

TouchDispatcher::TouchDispatcher()
{
    delay_.setRunsWhileDragging(true);
    Program::atFinish(Program::Stage::Screens, [this] { gestures_.clear(); });
}

void TouchDispatcher::press(QPointF point)
{
    if (isDown_)
        cancel();
    const bool isNextTap = continuesTaps(point);
    if (!isNextTap || viewAt(point) != touched_.get())
        stopWaitingForTaps();
    const Ref<View> touched = Finger::isPaused() ? nullptr : viewAt(point);
    if (!touched || Covers::hasJustCome(*touched))
        return;

    isDown_ = true;
    hasLeftRest_ = false;
    first_ = touch_ = Touch(point, isNextTap ? touch_.taps() + 1 : 1);
    samples_ = { { Clock::now(), point } };
    lastTap_.reset();
    touched_ = touched;
    delivery_ = Delivery::Delayed;
    collectGestures(*touched);

    switch (showPressToGestures()) {
    case Gesture::Claim::None:
        deliverDelayedTouch();
        break;
    case Gesture::Claim::DelaysTouch:
        delay_.once(DelaySeconds, { this, &TouchDispatcher::deliverDelayedTouch });
        break;
    case Gesture::Claim::SwallowsTouch:
        cancelDelivery();
        break;
    }
}

void TouchDispatcher::move(QPointF point)
{
    if (!isDown_ || point == touch_.inWindow())
        return;
    dropWhatLeftTheWindow();
    const bool hadBegun = delivery_ == Delivery::Begun;
    track(point);

    for (const auto gestures = gestures_; const auto &gesture : gestures) {
        if (gesture->isActive())
            gesture->report(Gesture::Changed);
        else if (isUndecided(*gesture) && !gesture->isWaiting_)
            gesture->fingerMoved();
    }
    if (const Ref<Responder> view = touched_.get(); view && hadBegun && delivery_ == Delivery::Begun)
        view->touchMoved(touch_);
}

void TouchDispatcher::release(QPointF point)
{
    move(point);
    if (!std::exchange(isDown_, false))
        return;
    dropWhatLeftTheWindow();
    track(point);
    if (!hasLeftRest_)
        lastTap_ = samples_.last();

    for (const auto gestures = gestures_; const auto &gesture : gestures) {
        if (gesture->isActive())
            gesture->report(Gesture::Ended);
        else if (isUndecided(*gesture) && (!gesture->isWaiting_ || gesture->kind_ == Gesture::Kind::Lasting))
            gesture->fingerUp();
    }
    deliverDelayedTouch();
    const Ref<Responder> view = touched_.get();
    if (std::exchange(delivery_, Delivery::None) == Delivery::Begun && view)
        view->touchEnded(touch_);
}

void TouchDispatcher::cancel()
{
    if (!std::exchange(isDown_, false))
        return;
    samples_.clear();
    retireAllBut(nullptr);
    cancelDelivery();
}

QPointF TouchDispatcher::velocity() const
{
    if (samples_.isEmpty())
        return {};
    const double seconds = samples_.last().time - samples_.first().time;
    return seconds < ShortestMeasure ? QPointF() : (samples_.last().point - samples_.first().point) / seconds;
}

bool TouchDispatcher::continuesTaps(QPointF point) const
{
    return lastTap_ && Clock::now() - lastTap_->time <= NextTapSeconds
        && QLineF(lastTap_->point, point).length() <= NextTapDistance;
}

void TouchDispatcher::collectGestures(View &touched)
{
    QList<Ref<Gesture>> gestures;
    for (Ref<View> view = &touched; view; view = view->superview()) {
        for (const auto &gesture : Gesture::allOf(*view)) {
            if (gesture->isEnabled() && gesture->delegate_->gestureShouldReceive(*gesture, touched))
                gestures.append(gesture);
        }
    }
    gestures_ = gestures;
    for (const auto &gesture : gestures) {
        gesture->state_ = Gesture::Possible;
        gesture->isWaiting_ = false;
        gesture->touch_ = touch_;
        gesture->start_ = touch_.inWindow();
    }
}

// Gives the strongest claim on the touch.
Gesture::Claim TouchDispatcher::showPressToGestures()
{
    auto strongest = Gesture::Claim::None;
    QList<Ref<Gesture>> modest;
    for (const auto gestures = gestures_; const auto &gesture : gestures) {
        const auto claim = isUndecided(*gesture) ? gesture->fingerDown() : Gesture::Claim::None;
        strongest = std::max(strongest, claim);
        if (claim == Gesture::Claim::None)
            modest.append(gesture);
    }
    if (strongest == Gesture::Claim::SwallowsTouch) {
        for (const auto &gesture : modest)
            retire(*gesture);
    }
    return strongest;
}

void TouchDispatcher::track(QPointF point)
{
    const double now = Clock::now();
    touch_ = Touch(point, touch_.taps());
    hasLeftRest_ |= QLineF(first_.inWindow(), point).length() >= Gesture::Slop;
    samples_.removeIf([now](const Sample &sample) { return now - sample.time > VelocitySeconds; });
    samples_.append({ now, point });
    for (const auto &gesture : std::as_const(gestures_))
        gesture->touch_ = touch_;
}

void TouchDispatcher::dropWhatLeftTheWindow()
{
    for (const auto gestures = gestures_; const auto &gesture : gestures) {
        if (!gesture->view() || !gesture->view()->isInWindow())
            withdraw(*gesture);
    }
    if (!touched_ || !touched_.get()->isInWindow())
        cancelDelivery();
}

void TouchDispatcher::admit(Gesture &gesture)
{
    if (!isUndecided(gesture))
        return;
    gesture.isWaiting_ = mustWait(gesture);
    if (gesture.isWaiting_)
        return;

    const Ref<Gesture> keep = &gesture;
    const Ref<View> view = gesture.view();
    if (!view || !view->isInWindow() || !gesture.delegate_->gestureShouldBegin(gesture)) {
        withdraw(gesture);
    } else if (isKeptFrom(gesture)) {
        withdraw(gesture);
        deliverDelayedTouch();
    } else if (isUndecided(gesture)) {
        retireAllBut(&gesture);
        cancelDelivery();
        if (isUndecided(gesture))
            gesture.report(gesture.kind_ == Gesture::Kind::Lasting ? Gesture::Began : Gesture::Ended);
    }
}

void TouchDispatcher::withdraw(Gesture &gesture)
{
    retire(gesture);
    admitWaiting();
}

bool TouchDispatcher::isUndecided(const Gesture &gesture) const
{
    return gesture.state() == Gesture::Possible
        && std::ranges::any_of(gestures_, [&](const Ref<Gesture> &other) { return other == &gesture; });
}

bool TouchDispatcher::mustWait(const Gesture &gesture) const
{
    return std::ranges::any_of(
        gesture.awaited_, [this](const Weak<Gesture> &other) { return other && isUndecided(*other.get()); });
}

bool TouchDispatcher::isKeptFrom(const Gesture &gesture) const
{
    for (const View *view = touched_.get(); view && view != gesture.view(); view = view->superview()) {
        if (static_cast<const Responder *>(view)->keepsTouchFrom(gesture))
            return true;
    }
    return false;
}

void TouchDispatcher::retire(Gesture &gesture)
{
    if (gesture.isActive()) {
        gesture.report(Gesture::Cancelled);
    } else if (isUndecided(gesture)) {
        gesture.state_ = Gesture::Failed;
        gesture.didFail();
    }
}

void TouchDispatcher::retireAllBut(const Gesture *winner)
{
    const auto gestures = gestures_;
    for (const auto &gesture : gestures)
        gesture->isWaiting_ = false; // Or the failure of one loser would let another in.
    for (const auto &gesture : gestures) {
        if (gesture != winner)
            retire(*gesture);
    }
}

void TouchDispatcher::admitWaiting()
{
    for (const auto gestures = gestures_; const auto &gesture : gestures) {
        if (gesture->isWaiting_)
            admit(*gesture);
    }
}

void TouchDispatcher::stopWaitingForTaps()
{
    for (const auto gestures = gestures_; const auto &gesture : gestures) {
        if (!gesture->isWaiting_)
            withdraw(*gesture);
    }
}

void TouchDispatcher::deliverDelayedTouch()
{
    const Ref<View> view = touched_.get();
    if (delivery_ != Delivery::Delayed || !view || !view->isInWindow())
        return;
    delay_.stop();
    delivery_ = Delivery::Begun;
    Responder &responder = *view;
    responder.touchBegan(first_);
    if (delivery_ == Delivery::Begun && touch_.inWindow() != first_.inWindow())
        responder.touchMoved(touch_);
}

void TouchDispatcher::cancelDelivery()
{
    delay_.stop();
    const Ref<Responder> view = touched_.get();
    if (std::exchange(delivery_, Delivery::None) == Delivery::Begun && view)
        view->touchCancelled();
}

}
