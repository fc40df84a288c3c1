#pragma once

#include <QPointF>

// Where touches enter the view tree: from the desktop's mouse, and from ui::Customer. In points of the window.
namespace ui::Finger {

void press(QPointF point);
void move(QPointF point);
void release(QPointF point);
void cancel(); // The mouse was lost.
bool isDown();

// A step of the wheel or touchpad. A positive distance brings what lies above or to the left into sight.
enum class Wheel { Notched, Smooth }; // Notches are spread over a few frames.
void scroll(QPointF point, QPointF distance, Wheel kind);
void pinch(QPointF point, double factor); // Ctrl + wheel.

// While one exists, new touches are ignored: during screen transitions.
class Pause {
public:
    Pause();
    Pause(const Pause &) = delete;
    ~Pause();
};
bool isPaused();

// A view that the wheel can move. The innermost one that takes a step gets it, and the rest of its burst.
struct WheelTarget {
    static constexpr double BurstGap = 0.2; // Seconds without a step that end a burst.

    virtual ~WheelTarget() = default;
    virtual bool takesWheel(QPointF distance) const = 0;
    virtual void wheelDidTurn(QPointF inWindow, QPointF distance, Wheel kind) = 0;
    virtual bool pinch(QPointF /*inWindow*/, double /*factor*/) { return false; } // False passes it outwards.
};

}
