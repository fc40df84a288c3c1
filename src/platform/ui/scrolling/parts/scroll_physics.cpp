#include "ui/scrolling/parts/scroll_physics.h"

#include <cmath>

namespace ui {

namespace {

const double Friction = -1000 * std::log(0.998); // Per second: each millisecond leaves 0.998 of the speed.
const double FastFriction = -1000 * std::log(0.99);
constexpr double Stiffness = 14; // Of a spring that is damped just enough not to swing.
constexpr double Resistance = 0.55;
constexpr double FlickSpeed = 250; // Turns a page however short the drag was.
constexpr double RestDistance = 0.25;
constexpr double RestSpeed = 5;

// How far the content follows a finger that is `pull` beyond the end: never by a whole `length`.
double stretchFor(double pull, double length)
{
    return pull * Resistance * length / (std::abs(pull) * Resistance + length);
}

double pullFor(double stretch, double length)
{
    return stretch * length / (Resistance * std::max(length - std::abs(stretch), length / 100));
}

}

bool ScrollAxis::hasRoom(double offset, double step) const
{
    return hasRange() && (step < 0 ? offset > least + RestDistance : offset < most - RestDistance);
}

double ScrollAxis::dragged(double offset, double step) const
{
    if (!scrolls() || step == 0 || length <= 0)
        return offset;
    if (!bounces)
        return clamp(offset + step);
    const double finger = clamp(offset) + pullFor(offset - clamp(offset), length) + step;
    return clamp(finger) + stretchFor(finger - clamp(finger), length);
}

double ScrollAxis::pageAfter(double start, double offset, double velocity) const
{
    if (length <= 0)
        return clamp(offset);
    const double first = std::round(start / length);
    double page = std::clamp(std::round(offset / length), first - 1, first + 1);
    if (std::abs(velocity) >= FlickSpeed) {
        const bool takesBack = (offset - start) * velocity < 0;
        page = takesBack ? first : first + std::copysign(1, velocity);
    }
    return clamp(page * length);
}

Glide Glide::coasting(double offset, double velocity, const ScrollAxis &axis)
{
    const double friction = axis.deceleratesFast ? FastFriction : Friction;
    const double rest = offset + velocity / friction;
    const double end = axis.clamp(rest);
    const bool meetsEnd = rest != end;
    if (meetsEnd && (offset - end) * (rest - end) >= 0) // Already there, or beyond it.
        return springing(offset, axis.bounces ? velocity * Resistance : 0, end);

    Glide glide;
    glide.friction_ = friction;
    glide.start_ = offset;
    glide.velocity_ = velocity;
    glide.target_ = meetsEnd ? end : axis.clamp(velocity ? std::round(rest) : offset);
    if (meetsEnd) {
        const double arrival = (rest - end) * friction;
        glide.springTime_ = std::log(velocity / arrival) / friction;
        glide.springVelocity_ = axis.bounces ? arrival * Resistance : 0;
    } else {
        glide.velocity_ = (glide.target_ - offset) * friction; // So that it ends on a whole point.
    }
    return glide;
}

Glide Glide::springing(double offset, double velocity, double target)
{
    // Thrown at its target any harder, it would shoot past it.
    const double stretch = offset - target;
    if (stretch * velocity < 0)
        velocity = std::copysign(std::min(std::abs(velocity), Stiffness * std::abs(stretch)), velocity);

    Glide glide;
    glide.target_ = target;
    glide.springTime_ = 0;
    glide.springStretch_ = stretch;
    glide.springVelocity_ = velocity;
    return glide;
}

Glide Glide::resumed(double seconds, double offset, const ScrollAxis &axis) const
{
    const double velocity = velocityAt(seconds);
    if (seconds < springTime_)
        return coasting(offset, velocity, axis);
    if (offset != axis.clamp(offset))
        return springing(offset, velocity, axis.clamp(offset));

    // The end has moved on, so the spring is gone: only the speed that stretched it is the customer's own.
    const bool wasReturning = velocity * (offsetAt(seconds) - target_) < 0;
    return coasting(offset, wasReturning ? 0 : velocity, axis);
}

double Glide::offsetAt(double seconds) const
{
    if (seconds < springTime_)
        return start_ + velocity_ / friction_ * (1 - std::exp(-friction_ * seconds));
    const double time = seconds - springTime_;
    const double push = springVelocity_ + Stiffness * springStretch_;
    return target_ + (springStretch_ + push * time) * std::exp(-Stiffness * time);
}

double Glide::velocityAt(double seconds) const
{
    if (seconds < springTime_)
        return velocity_ * std::exp(-friction_ * seconds);
    const double time = seconds - springTime_;
    const double push = springVelocity_ + Stiffness * springStretch_;
    return (springVelocity_ - Stiffness * push * time) * std::exp(-Stiffness * time);
}

bool Glide::isOverAt(double seconds) const
{
    return std::abs(offsetAt(seconds) - target_) < RestDistance && std::abs(velocityAt(seconds)) < RestSpeed;
}

}
