#include "core/support/money.h"

#include "base/value.h"

qint64 centsOf(QStringView yuan, qint64 times)
{
    constexpr double Most = 1e15; // Up to here a double holds every whole number.
    const double once = std::round(std::clamp(realOf(yuan) * 100, -Most, Most));
    return qint64(std::clamp(once * double(times), -Most, Most));
}

QString yuanOf(qint64 cents)
{
    return QString::asprintf("%s%lld.%02lld", cents < 0 ? "-" : "", std::abs(cents / 100), std::abs(cents % 100));
}
