#pragma once

#include "base/action.h"

#include <QImage>
#include <QRegion>

namespace ui {

// Calls its action in every frame, after the timers and before layout: for glides. Ends with its owner.
class FrameTicker {
public:
    FrameTicker() = default;
    FrameTicker(const FrameTicker &) = delete;
    ~FrameTicker() { stop(); }

    void start(Action<> tick);
    void stop();
    bool isActive() const { return bool(tick_); }

private:
    std::shared_ptr<Action<>> tick_;
};

// Turns the stage into pixels, whenever something has changed.
namespace Frame {

void request();
void atNextStart(Action<> action); // Before that frame's timers: where the desktop hands over its last mouse move.
void settle(); // Runs layout() and display() of all that is flagged, at once.
quint64 count(); // Frames so far.

// Frames paint only while somebody shows them. `present` gets what has changed in canvas(), in pixels.
void setPresenter(Action<const QRegion &> present);
double scale(); // Pixels a point: 2 at first.
void setScale(double scale);
const QImage &canvas();

inline constexpr auto scaleDidChange = "ui frame scale did change"; // A notice without data.

}

}
