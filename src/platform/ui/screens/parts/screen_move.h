#pragma once

#include "base/clock.h"
#include "ui/touch/finger.h"
#include "ui/views/animation.h"
#include "ui/views/view.h"

#include <optional>

namespace ui {

// The movement from one screen to another. It changes pictures only, never frames; touches wait until it is over.
class ScreenMove {
public:
    static constexpr double Seconds = 0.35;

    void start(Action<> timeIsUp, Curve curve = Curve::EaseInOut, double seconds = Seconds);
    void slide(View &view, QPointF from, QPointF to); // Its top left corner, along one axis.
    void fade(View &view, double from, double to);
    void end(); // Also early. Until then the views stay where the movement has brought them.
    bool isRunning() const { return pause_.has_value(); }

private:
    void move(View &view, Property property, double from, double to);

    Timer timer_;
    std::optional<Finger::Pause> pause_;
    QList<Ref<View>> views_;
    Curve curve_ = Curve::EaseInOut;
    double seconds_ = Seconds;
};

}
