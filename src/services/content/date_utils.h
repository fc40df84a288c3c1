#pragma once

#include <QDateTime>

// A day id is a local day as one number: 20140513. A QDateTime is both a moment and its parts.
namespace DateUtils {

int getTodayDateId();
int getDayIdWithDate(QDate day);
int getDayIdWithDate(const QDateTime &moment);
int getDayIdWithYear(int year, int month, int day); // Unchecked.
int getDayIdWithDays(int days, int afterDayId);

QDateTime getDateWithDayId(int dayId); // Its midnight. A day or month beyond its range runs into the next.
QDateTime getCurrentTm();
QDateTime getTempTm(); // Spare. Today's midnight.
bool isUsingDayLightSavingFlag(); // Spare.

bool isLeapYearForYear(int year); // Spare.
int numberOfDaysInYear(int year, int month); // −1 for what is no month.
int getWeekDayWithDayId(int dayId); // Monday is 1, Sunday 7.
bool isWeekendWithDayID(int dayId);

// For the sheet of a month, whose weeks begin on Sunday. Columns and rows count from 0.
int getVolumeWithDayId(int dayId);
int getRowWithDayId(int dayId);
int daysInFirstWeek(int dayId);
int numberOfRowsInYear(int year, int month);

}
