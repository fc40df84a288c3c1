#include "support/waiting.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QThread>

double patience()
{
    const double wanted = qEnvironmentVariable("VELORA_PATIENCE").toDouble();
    return wanted > 0 ? wanted : 30;
}

bool eventually(const std::function<bool()> &condition, double seconds)
{
    const QDeadlineTimer deadline(qint64(seconds * 1000));
    while (!condition()) {
        if (deadline.hasExpired())
            return false;
        QCoreApplication::processEvents();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QThread::msleep(1);
    }
    return true;
}

void runFor(double seconds)
{
    std::ignore = eventually([] { return false; }, seconds);
}
