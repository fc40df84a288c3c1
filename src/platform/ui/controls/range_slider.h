#pragma once

#include "ui/controls/control.h"

namespace ui {

// Two thumbs on a track of equal steps. A thumb follows the finger and never passes the other one. When it is let go
// it snaps to the nearest step, and the slider says Changed.
class RangeSlider : public Control {
public:
    static constexpr double EndRoom = 15; // Between each edge and the track's end.

    explicit RangeSlider(QRectF frame = {}); // The thumbs may stick out of it, and take touches there.

    int steps() const { return steps_; }
    void setSteps(int steps); // At least 1. The thumbs go to the ends.
    int lowerStep() const { return stepOf(lower_); } // Both from 0 to steps().
    int upperStep() const { return stepOf(upper_); }
    double xOfStep(int step) const { return xOf(double(step) / steps_); }

    View *hitTest(QPointF point) override;

private:
    // Thumbs that lie on each other wait for the first move to say which is meant.
    enum class Grip { None, Either, Lower, Upper };

    void touchBegan(const Touch &touch) override;
    void touchMoved(const Touch &touch) override;
    void touchEnded(const Touch &) override { letGo(); }
    void touchCancelled() override { letGo(); }
    bool keepsTouchFrom(const Gesture &) const override { return true; }
    void didResize(QSizeF) override { placeParts(); }

    void letGo();
    void placeParts();
    int stepOf(double value) const { return qRound(value * steps_); }
    double xOf(double value) const { return EndRoom + value * (width() - 2 * EndRoom); }
    double valueAt(const Touch &touch) const;

    int steps_ = 1;
    double lower_ = 0; // Both from 0 to 1.
    double upper_ = 1;
    Grip grip_ = Grip::None;
    const Ref<View> track_ = make<View>();
    const Ref<View> range_ = make<View>();
    const Ref<View> lowerThumb_ = make<View>();
    const Ref<View> upperThumb_ = make<View>();
};

}
