/*
 * Converts dates to text and back by a pattern, escapes and unescapes parts of web addresses, and
 * cuts text without splitting a character. Both date functions cut the pattern into runs of one
 * repeated character and look up the first character of each run in a table of fields. Runs that
 * aren't in the table stand for themselves. Text that can't be read gives an invalid date or a
 * null string.
 */
#include "base/text.h"

#include <QStringDecoder>
#include <QTextBoundaryFinder>

#include <map>

// A pattern is a row of runs, such as "yyyy", "-" and "MM".
static QList<QStringView> runsOf(QStringView pattern)
{
    QList<QStringView> runs;
    while (!pattern.isEmpty()) {
        qsizetype length = 1;
        while (length < pattern.size() && pattern[length] == pattern.front())
            ++length;
        runs.append(pattern.first(length));
        pattern = pattern.sliced(length);
    }
    return runs;
}

using DateFields = std::map<QChar, int>; // By their letters.

static DateFields fieldsOf(QDate date, QTime time)
{
    // On the 12-hour clock midnight is 12: (0 + 11) % 12 + 1. For 13 hours it gives 24 % 12 + 1 =
    // 1.
    return { { 'y', date.year() }, { 'M', date.month() }, { 'd', date.day() }, { 'H', time.hour() },
        { 'h', (time.hour() + 11) % 12 + 1 }, { 'm', time.minute() }, { 's', time.second() }, { 'S', time.msec() } };
}

QString dateText(const QDateTime &date, const QString &pattern)
{
    if (!date.isValid())
        return {};
    const QDateTime local = date.toLocalTime();
    const DateFields fields = fieldsOf(local.date(), local.time());
    QString text;
    for (const QStringView run : runsOf(pattern)) {
        // The run's length is a least width: 5 minutes under "mm" give "05", but the year 2024
        // under "yy" still gives all four digits.
        if (const auto field = fields.find(run.front()); field != fields.end())
            text += QString::number(field->second).rightJustified(run.size(), '0');
        else
            text += run;
    }
    return text;
}

QDateTime dateFrom(const QString &text, const QString &pattern)
{
    // What the pattern leaves out keeps these values. The field h starts as 12, which counts as 0
    // below, so it adds nothing to an hour read by HH.
    DateFields fields = fieldsOf({ 1970, 1, 1 }, { 0, 0 });
    QStringView rest = text;
    for (const QStringView run : runsOf(pattern)) {
        qsizetype length = 0;
        if (const auto field = fields.find(run.front()); field != fields.end()) {
            // A run takes up to as many digits as it is long, but even a single letter takes two,
            // so "d.M" reads "24.12". Fewer digits will do.
            const qsizetype longest = std::min(std::max<qsizetype>(run.size(), 2), rest.size());
            while (length < longest && rest[length] >= u'0' && rest[length] <= u'9')
                ++length;
            field->second = rest.first(length).toInt();
        } else if (rest.startsWith(run)) {
            length = run.size();
        }
        if (length == 0)
            return {};
        rest = rest.sliced(length);
    }

    // Nothing says "afternoon", so the 12-hour clock reads as the morning.
    const QTime time(fields['H'] + fields['h'] % 12, fields['m'], fields['s'], fields['S']);
    // An hour such as 13 must be refused here, because % 12 has already turned it into 1.
    if (!rest.isEmpty() || fields['h'] > 12 || !time.isValid())
        return {};
    return { QDate(fields['y'], fields['M'], fields['d']), time };
}

QString escapeAddress(const QString &address)
{
    // The percent sign isn't among the kept characters, so an address that is already escaped gets
    // escaped again: "%20" becomes "%2520".
    return QString::fromLatin1(address.toUtf8().toPercentEncoding("!*'();/?:@&=+$,#"));
}

QString escapeValue(const QString &value)
{
    // Separators are escaped too, so that "a&b" stays one value of a query: "a%26b".
    return QString::fromLatin1(value.toUtf8().toPercentEncoding());
}

QString unescape(const QString &text)
{
    if (!text.contains('%'))
        return text;
    const QByteArray bytes = text.toUtf8();
    for (qsizetype index = bytes.indexOf('%'); index >= 0; index = bytes.indexOf('%', index + 1)) {
        // Checked beforehand, because fromPercentEncoding() reports no errors. "%4" and "%zz" are
        // both broken.
        if (index + 2 >= bytes.size() || !std::isxdigit(uchar(bytes[index + 1]))
            || !std::isxdigit(uchar(bytes[index + 2])))
            return {};
    }
    QStringDecoder decoder(QStringDecoder::Utf8, QStringDecoder::Flag::Stateless);
    // The decoding happens as this string is made, so hasError() has to be asked afterwards. An
    // escape that yields no UTF-8, such as a lone "%FF", gives null.
    const QString plain = decoder(QByteArray::fromPercentEncoding(bytes));
    return decoder.hasError() ? QString() : plain;
}

QString leadingCharacters(const QString &text, qsizetype room)
{
    QTextBoundaryFinder characters(QTextBoundaryFinder::Grapheme, text);
    characters.setPosition(room);
    // If `room` ends inside a character, this steps back to where it begins. With "a" and an emoji
    // of two units, a room of 2 leaves "a".
    return text.left(characters.isAtBoundary() ? characters.position() : characters.toPreviousBoundary());
}
