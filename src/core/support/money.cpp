/*
 * Turns yuan texts into whole cents through one clamp that multiplication shares, and writes them
 * back with two decimals or behind a yuan sign.
 */
#include "core/support/money.h"

#include "base/value.h"

#include <algorithm>
#include <cmath>

static Money cappedCents(double cents)
{
    constexpr double Most = 1e15; // Up to here a double holds every whole number.
    // The clamp must come before the cast, as a double outside the range of qint64 can't be
    // converted. Rounding mends 19.99 * 100, which falls just short of 1999.
    return Money::fromCents(qint64(std::round(std::clamp(cents, -Most, Most))));
}

Money Money::fromYuan(QStringView yuan)
{
    return cappedCents(realOf(yuan) * 100);
}

QString Money::yuan() const
{
    // The sign is written apart because -5 / 100 is 0 and would lose it: -5 cents give "-0.05".
    return QString::asprintf("%s%lld.%02lld", cents_ < 0 ? "-" : "", std::abs(cents_ / 100), std::abs(cents_ % 100));
}

Money Money::operator*(qint64 count) const
{
    return cappedCents(double(cents_) * double(count));
}

QString moneyText(Money amount, Yuan format)
{
    return moneyText(amount.yuan(), format);
}

QString moneyText(const QString &asSent, Yuan format)
{
    const bool isWide = format == Yuan::Wide || format == Yuan::WideSpaced;
    const bool isSpaced = format == Yuan::Spaced || format == Yuan::WideSpaced;
    return QString(isWide ? "￥" : "¥") + (isSpaced ? " " : "") + asSent;
}
