#pragma once

#include "base/clock.h"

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
