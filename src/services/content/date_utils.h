#pragma once

#include "base/clock.h"

// A day id is a local day as one number: 20140513. To count with days, weeks and months, use QDate.
namespace DateUtils {

inline int getDayIdWithDate(QDate day)
{
    return day.year() * 10000 + day.month() * 100 + day.day();
}

inline int getTodayDateId()
{
    return getDayIdWithDate(Clock::date().toLocalTime().date());
}

}
