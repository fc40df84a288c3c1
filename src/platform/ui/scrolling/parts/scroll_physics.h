#pragma once

#include <QPointF>

#include <algorithm>
#include <limits>

namespace ui {

// How a scroll view can move along one direction. For the layer itself.
struct ScrollAxis {
    double least = 0; // The offsets at which it may rest.
    double most = 0;
    double length = 0; // Of the view.
    bool bounces = false;
    bool deceleratesFast = false;

    bool operator==(const ScrollAxis &) const = default;
    bool hasRange() const { return most > least; }
    bool scrolls() const { return hasRange() || bounces; }
    bool hasRoom(double offset, double step) const;
    double clamp(double offset) const { return std::clamp(offset, least, most); }

    double dragged(double offset, double step) const; // Beyond the ends it gives way less and less.
    double nearestPage(double offset) const { return pageAfter(offset, offset, 0); }
    double pageAfter(double start, double offset, double velocity) const; // Where a pager goes after a drag.
};

// Movement along one direction after the finger has left, as a closed formula of the seconds since:
// it slows down until it rests or reaches an end, where a spring takes over.
class Glide {
public:
    Glide() = default;
    static Glide coasting(double offset, double velocity, const ScrollAxis &axis);
    static Glide springing(double offset, double velocity, double target);
    Glide resumed(double seconds, double offset, const ScrollAxis &axis) const; // After the ends have moved.

    double offsetAt(double seconds) const;
    double velocityAt(double seconds) const;
    bool isOverAt(double seconds) const;
    double target() const { return target_; }

private:
    double start_ = 0;
    double velocity_ = 0;
    double friction_ = 1;
    double target_ = 0;
    double springTime_ = std::numeric_limits<double>::infinity();
    double springStretch_ = 0;
    double springVelocity_ = 0;
};

}
