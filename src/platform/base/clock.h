#pragma once

#include "base/action.h"

#include <QDateTime>

// The one clock of the program. It drives timers, animations, scrolling and touch delays.
namespace Clock {

double now(); // Seconds; never jumps.
QDateTime date(); // On any thread; all else here belongs to the main thread.

// For tests: time stands still, then moves in frames of 1/60 s.
void hold();
bool isHeld();
void advance(double seconds);
void setDate(const QDateTime &date);
void resume(); // Time runs by itself again, from where it stood.

// For the view tree. A frame is `beforeTimers`, the timers that are due, and `afterTimers`.
inline constexpr double FrameSeconds = 1.0 / 60;
void setFrameSteps(void (*beforeTimers)(), void (*afterTimers)());
void requestFrame(); // One. Without requests and timers, nothing wakes the program.
void setDragging(bool dragging); // A finger drags a scroll view.

}

// Ticks on the main thread and ends with its owner. Waits while a finger drags a scroll view.
class Timer {
public:
    Timer() = default;
    Timer(const Timer &) = delete;
    ~Timer();

    // Starting again replaces the old run.
    void once(double seconds, Action<> tick);
    void every(double seconds, Action<> tick); // The first tick comes after one interval.
    void stop();
    bool isActive() const; // Not during the tick of once().

    void fire(); // Ticks at once, besides the planned ticks.
    void setRunsWhileDragging(bool runs);

private:
    void start(double seconds, double interval, Action<> tick);

    std::shared_ptr<struct Alarm> alarm_;
    bool runsWhileDragging_ = false;
};
