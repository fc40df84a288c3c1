#pragma once

#include <QString>

namespace sampleshop {

using Id = qint64;
using Fen = qint64; // All money. A hundred make a yuan.
using Time = qint64; // Seconds since 1970.

constexpr Time Minute = 60;
constexpr Time Hour = 60 * Minute;
constexpr Time Day = 24 * Hour;

Fen fenOf(double yuan);
QString yuanText(Fen amount); // "59.00"
QString idText(Id id);

// In the machine's time zone, as the client reads them.
QString dateText(Time time); // "2014-05-13"
QString dateTimeText(Time time); // "2014-05-13 16:53:20"

}
