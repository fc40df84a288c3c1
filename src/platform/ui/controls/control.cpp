/*
 * Turns a touch into highlighting and events. A press starts tracking, moves switch the highlight
 * with the finger, and a release near enough calls didTap() and then sends Tapped. Every change of
 * the three state flags goes through changeState(), which tells the subclass only when the value
 * differs.
 */
#include "ui/controls/control.h"

#include "ui/touch/gesture.h"
#include "ui/views/parts/covers.h"

#include <algorithm>

namespace ui {

void Control::on(Event event, Action<Control &> action)
{
    // Entries whose action has become empty are swept out here, so the list doesn't grow with dead
    // ones.
    listeners_.removeIf([](const Listener &listener) { return !listener.action; });
    listeners_.append({ event, std::move(action) });
}

void Control::off(Event event)
{
    listeners_.removeIf([&](const Listener &listener) { return listener.event == event; });
}

void Control::send(Event event)
{
    // An action may let go of the last other reference to this control. Because the list is a
    // copy, an action removed during the round is still called in it.
    const Ref<Control> keep = this;
    const QList<Listener> listeners = listeners_; // They may change the list.
    for (const Listener &listener : listeners) {
        if (listener.event == event)
            listener.action(*this);
    }
}

bool Control::hears(Event event) const
{
    return std::ranges::any_of(
        listeners_, [&](const Listener &listener) { return listener.event == event && listener.action; });
}

void Control::awaitReading()
{
    Covers::awaitReading(*this);
}

void Control::setEnabled(bool enabled)
{
    // Ending the tracking makes the later release count for nothing, even if the control is
    // enabled again before it.
    if (!enabled && std::exchange(isTracking_, false))
        setHighlighted(false);
    changeState(isEnabled_, enabled);
}

void Control::setSelected(bool selected)
{
    changeState(isSelected_, selected);
}

void Control::setHighlighted(bool highlighted)
{
    changeState(isHighlighted_, highlighted);
}

void Control::changeState(bool &state, bool value)
{
    if (std::exchange(state, value) != value)
        stateDidChange();
}

bool Control::isUnder(const Touch &touch) const
{
    constexpr double Slip = 10; // A hand slips a little between press and release.
    return bounds().adjusted(-Slip, -Slip, Slip, Slip).contains(touch.in(*this));
}

bool Control::keepsTouchFrom(const Gesture &gesture) const
{
    return dynamic_cast<const TapGesture *>(&gesture);
}

void Control::touchBegan(const Touch &)
{
    isTracking_ = isEnabled_;
    if (!isTracking_)
        return;
    setHighlighted(true);
    send(TouchDown);
}

void Control::touchMoved(const Touch &touch)
{
    if (isTracking_)
        setHighlighted(isUnder(touch));
}

void Control::touchEnded(const Touch &touch)
{
    if (!std::exchange(isTracking_, false))
        return;
    setHighlighted(false);
    if (!isUnder(touch))
        return;
    // didTap() may drop the control, and send() still needs it.
    const Ref<Control> keep = this;
    didTap(touch.in(*this));
    send(Tapped);
}

void Control::touchCancelled()
{
    if (std::exchange(isTracking_, false))
        setHighlighted(false);
}

}
