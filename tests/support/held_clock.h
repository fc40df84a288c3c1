#pragma once

#include "base/clock.h"

#include <QThread>

// Holds the clock while it exists. Then the clock goes on as before.
class HeldClock {
public:
    HeldClock() { Clock::hold(); }
    HeldClock(const HeldClock &) = delete;
    ~HeldClock()
    {
        if (!wasHeld_)
            Clock::resume();
    }

    bool wasHeld() const { return wasHeld_; }

private:
    const bool wasHeld_ = Clock::isHeld();
};

// The program is busy for a second: time passes without timers and frames. Then the clock is held.
inline void stall()
{
    Clock::resume();
    QThread::sleep(1);
    Clock::hold();
}
