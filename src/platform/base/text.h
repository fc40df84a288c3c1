#pragma once

#include <QDateTime>
#include <QString>

// Patterns hold yyyy MM dd HH mm ss, and hh for the 12-hour clock. Local time.
QString dateText(const QDateTime &date, const QString &pattern);
QDateTime dateFrom(const QString &text, const QString &pattern); // Invalid when the text doesn't fit.

QString escapeAddress(const QString &address); // Keeps letters, digits and -_.!~*'();/?:@&=+$,#
QString escapeValue(const QString &value); // Keeps letters, digits and -_.~
QString unescape(const QString &text); // Null if one escape is broken. "+" stays.

// As much of the beginning as fits into `room` UTF-16 units. What reads as one character stays whole, or is left out.
QString leadingCharacters(const QString &text, qsizetype room);
