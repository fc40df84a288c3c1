/*
 * Holds two values from 0 to 1 and places the track, range and thumbs from them. A touch picks a
 * grip, moves change the gripped value freely, and letGo() snaps to steps and sends Changed. The
 * touch methods replace those of Control, so the slider neither highlights itself nor sends
 * Tapped.
 */
#include "ui/controls/range_slider.h"

#include "ui/views/animation.h"

namespace ui {

static constexpr double ThumbSide = 22;
static constexpr double ThumbReach = 20; // From its middle.
static constexpr double RailHeight = 3;
static constexpr QColor RailColor(220, 220, 220);
static constexpr QColor RangeColor(255, 70, 60);

RangeSlider::RangeSlider(QRectF frame)
    : Control(frame)
{
    track_->setBackground(RailColor);
    range_->setBackground(RangeColor);
    for (const Ref<View> &thumb : { lowerThumb_, upperThumb_ }) {
        thumb->setSize({ ThumbSide, ThumbSide });
        thumb->setRadius(ThumbSide / 2);
        thumb->setBackground(Qt::white);
        thumb->setBorder(1, RangeColor);
    }
    for (const Ref<View> &part : { track_, range_, lowerThumb_, upperThumb_ })
        addOrnament(part, Ornament::UnderSubviews);
    placeParts();
}

void RangeSlider::setSteps(int steps)
{
    steps_ = std::max(steps, 1);
    lower_ = 0;
    upper_ = 1;
    grip_ = Grip::None;
    // Dropping the grip first means that a finger still down moves nothing more and its release
    // reports nothing.
    placeParts();
}

View *RangeSlider::hitTest(QPointF point)
{
    const auto reaches = [&](const Ref<View> &thumb) {
        const QPointF distance = point - thumb->position();
        return std::abs(distance.x()) <= ThumbReach && std::abs(distance.y()) <= ThumbReach;
    };
    // Only the thumbs take touches, the bare track between them doesn't. A thumb at x 15 reaches
    // from −5 to 35, thus beyond the frame.
    return !isHidden() && isInteractive() && (reaches(lowerThumb_) || reaches(upperThumb_)) ? this : nullptr;
}

void RangeSlider::touchBegan(const Touch &touch)
{
    if (!isEnabled())
        return;
    // Exact comparison works: thumbs that meet copy each other's value, and equal steps snap to
    // equal quotients.
    if (lower_ == upper_)
        grip_ = Grip::Either;
    else
        grip_ = valueAt(touch) < (lower_ + upper_) / 2 ? Grip::Lower : Grip::Upper;
}

void RangeSlider::touchMoved(const Touch &touch)
{
    const double value = valueAt(touch);
    // With 10 steps and both thumbs at 0.5, a move to 0.54 is still step 5 and waits; 0.56 is step
    // 6 and takes the upper thumb.
    if (grip_ == Grip::Either && stepOf(value) != lowerStep())
        grip_ = value < lower_ ? Grip::Lower : Grip::Upper;
    if (grip_ == Grip::Lower)
        lower_ = std::min(value, upper_);
    else if (grip_ == Grip::Upper)
        upper_ = std::max(value, lower_);
    placeParts();
}

void RangeSlider::letGo()
{
    if (std::exchange(grip_, Grip::None) == Grip::None)
        return;
    // With 4 steps, 0.6 is 2.4 steps and snaps to 2, which is 0.5.
    lower_ = double(lowerStep()) / steps_;
    upper_ = double(upperStep()) / steps_;
    animate(0.15, [this] { placeParts(); });
    send(Changed);
}

void RangeSlider::placeParts()
{
    const double middle = height() / 2;
    const auto between = [&](double from, double to) {
        return QRectF(xOf(from), middle - RailHeight / 2, xOf(to) - xOf(from), RailHeight);
    };
    track_->setFrame(between(0, 1));
    range_->setFrame(between(lower_, upper_));
    lowerThumb_->setPosition({ xOf(lower_), middle });
    upperThumb_->setPosition({ xOf(upper_), middle });
}

double RangeSlider::valueAt(const Touch &touch) const
{
    // The least divisor of 1 avoids dividing by zero when the frame is no wider than its two end
    // rooms.
    return std::clamp((touch.in(*this).x() - EndRoom) / std::max(width() - 2 * EndRoom, 1.0), 0.0, 1.0);
}

}
