/*
 * Animates views for a set time, holds touches back meanwhile and calls back when the time is up.
 * start() comes first, because slide() and fade() use its curve and duration. The animations hold
 * their last values until end() is called, which also lets touches through again.
 */
#include "ui/screens/parts/screen_move.h"

namespace ui {

static constexpr auto AnimationName = "screen move";

void ScreenMove::start(Action<> timeIsUp, Curve curve, double seconds)
{
    end();
    curve_ = curve;
    seconds_ = seconds;
    pause_.emplace();
    timer_.setRunsWhileDragging(true);
    timer_.once(seconds, std::move(timeIsUp));
}

void ScreenMove::slide(View &view, QPointF from, QPointF to)
{
    // The animation moves the anchor point, not the corner. With the anchor 160 right of the
    // corner, a slide from 320 to 0 runs from 480 to 160.
    const QPointF anchor = view.position() - view.frame().topLeft();
    if (from.y() == to.y())
        move(view, Property::X, from.x() + anchor.x(), to.x() + anchor.x());
    else
        move(view, Property::Y, from.y() + anchor.y(), to.y() + anchor.y());
}

void ScreenMove::fade(View &view, double from, double to)
{
    move(view, Property::Alpha, from, to);
}

void ScreenMove::move(View &view, Property property, double from, double to)
{
    views_ += &view;
    play(view, AnimationName,
        { .property = property, .values = { from, to }, .seconds = seconds_, .curve = curve_, .holds = true });
}

void ScreenMove::end()
{
    timer_.stop();
    pause_.reset();
    for (const auto &view : std::exchange(views_, {}))
        stop(*view, AnimationName);
}

}
