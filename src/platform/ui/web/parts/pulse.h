#pragma once

#include "base/clock.h"

#include <QElapsedTimer>

namespace ui::web {

class EnginePage;

// Knows whether a page still answers: a script that doesn't end holds up everything in it, and the engine says nothing.
// It asks while the page loads, and after what may have set one going, so a page that nobody touches rests.
class Pulse {
public:
    Pulse(Object &owner, EnginePage &engine, Action<bool /*isSilent*/> didChange);

    void check();
    void forget(); // Another document takes the place of this one.
    bool isSilent() const { return isSilent_; }

private:
    void ask(int timesLeft);
    void didAnswer();

    Object &owner_;
    EnginePage &engine_;
    const Action<bool> didChange_;
    Timer timer_;
    QElapsedTimer sinceFirstQuestion_;
    bool checksAgain_ = false;
    bool isSilent_ = false;
};

}
