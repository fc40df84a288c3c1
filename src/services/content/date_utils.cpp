#include "services/content/date_utils.h"

#include "base/clock.h"

namespace DateUtils {

static QDate dayOf(int dayId)
{
    return QDate(dayId / 10000, 1, 1).addMonths(dayId / 100 % 100 - 1).addDays(dayId % 100 - 1);
}

int getTodayDateId()
{
    return getDayIdWithDate(Clock::date());
}

int getDayIdWithDate(QDate day)
{
    return getDayIdWithYear(day.year(), day.month(), day.day());
}

int getDayIdWithDate(const QDateTime &moment)
{
    return getDayIdWithDate(moment.toLocalTime().date());
}

int getDayIdWithYear(int year, int month, int day)
{
    return year * 10000 + month * 100 + day;
}

int getDayIdWithDays(int days, int afterDayId)
{
    return getDayIdWithDate(dayOf(afterDayId).addDays(days));
}

QDateTime getDateWithDayId(int dayId)
{
    return dayOf(dayId).startOfDay();
}

QDateTime getCurrentTm()
{
    return Clock::date().toLocalTime();
}

QDateTime getTempTm()
{
    return getDateWithDayId(getTodayDateId());
}

bool isUsingDayLightSavingFlag()
{
    return getCurrentTm().isDaylightTime();
}

bool isLeapYearForYear(int year)
{
    return QDate::isLeapYear(year);
}

int numberOfDaysInYear(int year, int month)
{
    const QDate first(year, month, 1);
    return first.isValid() ? first.daysInMonth() : -1;
}

int getWeekDayWithDayId(int dayId)
{
    return dayOf(dayId).dayOfWeek();
}

bool isWeekendWithDayID(int dayId)
{
    return getWeekDayWithDayId(dayId) >= Qt::Saturday;
}

int getVolumeWithDayId(int dayId)
{
    return getWeekDayWithDayId(dayId) % 7;
}

int getRowWithDayId(int dayId)
{
    return (dayId % 100 - daysInFirstWeek(dayId) + 6) / 7;
}

int daysInFirstWeek(int dayId)
{
    return 7 - getVolumeWithDayId(dayId / 100 * 100 + 1);
}

int numberOfRowsInYear(int year, int month)
{
    const int days = numberOfDaysInYear(year, month);
    return days < 0 ? 0 : getRowWithDayId(getDayIdWithYear(year, month, days)) + 1;
}

}
