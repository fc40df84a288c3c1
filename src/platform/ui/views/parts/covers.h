#pragma once

#include "base/clock.h"

namespace ui {

class View;

// Takes away what lies over the screens, so that something can open in sight.
class Covers : public Object {
public:
    static Covers &shared() { return singleInstance<Covers>(); }

    // What a view of the window, or an alert above it, does when it is in the way. See Window::cover().
    static void mark(View &view, Action<> makeWay);
    static void markAsHovering(View &view);
    static View *foremost(); // Null if no screen is covered.
    static bool isOver(const View &view); // Something covers its screen.

    // What has just come over a screen takes no touches, nor does anything in it: the second of two quick clicks was
    // meant for the screen, and nobody can have read yet what it would answer.
    static void noteArrival(View &view);
    static void awaitReading(View &view); // The same for longer, of which only the time in sight counts.
    static bool hasJustCome(const View &view);

    void whenNone(const Action<> &then);
    bool isAwaited() const { return !waiting_.isEmpty(); }
    void forgetAll() { waiting_.clear(); } // That wait: the screens have gone.
    void didLoseOne(); // Or some other view of the stage or the window.

private:
    void askForemost();

    QList<Action<>> waiting_;
    Weak<View> asked_;
    Timer next_;
};

}
