/*
 * Waits for a condition while the program's events go on, so that network, pages and workers can
 * bring it about. The waits all end in eventually(), whose deadline counts real seconds, by
 * default those of patience(). Only inDueTime() moves the client's clock as well.
 */
#include "support/waiting.h"

#include "support/held_clock.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QThread>

static double &patienceNow()
{
    static double seconds = qEnvironmentVariable("VELORA_PATIENCE", "30").toDouble();
    return seconds;
}

double patience()
{
    return patienceNow();
}

Impatience::Impatience(double seconds)
{
    patienceNow() = seconds;
}

Impatience::~Impatience()
{
    patienceNow() = usual_;
}

bool eventually(const std::function<bool()> &condition, double seconds)
{
    const QDeadlineTimer deadline(qint64(seconds * 1000));
    while (!condition()) {
        if (deadline.hasExpired())
            return false;
        QCoreApplication::processEvents();
        // processEvents() alone leaves objects given to deleteLater() alive when no event loop
        // runs around it.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QThread::msleep(1);
    }
    return true;
}

bool inDueTime(const std::function<bool()> &condition)
{
    constexpr double Step = 0.5;
    const HeldClock clock;
    return eventually([&] {
        if (condition())
            return true;
        Clock::advance(Step);
        // Half a second for the client, then a twentieth of a real one.
        runFor(Step / 10);
        return false;
    });
}

void runFor(double seconds)
{
    std::ignore = eventually([] { return false; }, seconds);
}
