#pragma once

#include "base/clock.h"

// The server's time, as this computer's date and the server's lead over it. So a countdown is right also after the
// computer has slept, during which Clock::now() rests.
class ServerClock {
public:
    ServerClock() = default; // As long as nothing is known: this computer's date.
    explicit ServerClock(double seconds) // What the server's clock says now, since 1970.
        : lead_(qint64(seconds * 1000) - Clock::date().toMSecsSinceEpoch())
    {
    }

    QDateTime time() const { return Clock::date().addMSecs(lead_); }
    qint64 secondsUntil(qint64 moment) const { return moment - time().toSecsSinceEpoch(); }

private:
    qint64 lead_ = 0; // Milliseconds.
};
