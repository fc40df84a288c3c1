#pragma once

#include "base/action.h"

#include <QRegion>

class QPainter;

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

// What turns the pixels of one frame into those of the next, in this order.
struct Change {
    QRect moved; // Takes the pixels that lay `by` before it: a list has scrolled.
    QPoint by;
    QRegion stale; // Is to be painted.
};

// Frames make pictures only while somebody shows them.
void setPresenter(Action<const Change &> present);
double scale(); // Pixels a point: 2 at first.
void setScale(double scale);
QSize pixelSize(); // Empty before the first frame that was shown.
void paint(QPainter &painter, const QRegion &pixels); // That part of the last frame.

inline constexpr auto scaleDidChange = "ui frame scale did change"; // A notice without data.

}

}
