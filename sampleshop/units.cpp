/*
 * Turns money, ids and times into the text that is shown, and yuan into whole fen.
 */
#include "sampleshop/units.h"

namespace sampleshop {

Fen fenOf(double yuan)
{
    return std::llround(yuan * 100);
}

QString yuanText(Fen amount)
{
    // The sign is written apart, since -5 / 100 is 0 and would lose it: -5 gives "-0.05".
    return QString::asprintf("%s%lld.%02lld", amount < 0 ? "-" : "", std::abs(amount) / 100, std::abs(amount) % 100);
}

QString idText(Id id)
{
    return QString::number(id);
}

QString dateText(Time time)
{
    return QDateTime::fromSecsSinceEpoch(time).toString("yyyy-MM-dd");
}

QString dateTimeText(Time time)
{
    return QDateTime::fromSecsSinceEpoch(time).toString("yyyy-MM-dd HH:mm:ss");
}

}
