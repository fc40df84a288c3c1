/*
 * Checks how dates are written and read by a pattern, how a text is shortened, and how addresses
 * are escaped and unescaped. Input that doesn't fit gives an invalid date or a null text, not a
 * guess.
 */
#include "base/text.h"

#include <gmock/gmock.h>

namespace {

TEST(Text, writesDates)
{
    const QDateTime afternoon({ 2014, 5, 1 }, { 15, 4, 9 });
    EXPECT_EQ(dateText(afternoon, "yyyy年MM月dd日   HH:mm"), "2014年05月01日   15:04");
    // The same moment, seen from another offset, is still written in local time.
    EXPECT_EQ(dateText(afternoon.toOffsetFromUtc(7 * 3600 + 60), "yyyyMMddHHmmss"), "20140501150409");
    EXPECT_EQ(dateText(afternoon, "hh:mm"), "03:04");
    // Nine hours after 15:04 it is 00:04, which the twelve-hour "hh" writes as 12.
    EXPECT_EQ(dateText(afternoon.addSecs(9 * 3600), "hh:mm"), "12:04");
    EXPECT_TRUE(dateText({}, "yyyy").isNull());
}

TEST(Text, readsDates)
{
    const QString full = "yyyy-MM-dd HH:mm:ss";
    // Single digits will do where separators bound them. "hh" takes 12:30 as half past midnight
    // and refuses 13. Days and hours that don't exist, and text missing or left over, give no
    // date.
    const struct {
        QString text;
        QString pattern;
        QDateTime date;
    } cases[] = {
        { "2014-05-01 15:04:09", full, { { 2014, 5, 1 }, { 15, 4, 9 } } },
        { "2014-5-1 5:04:09", full, { { 2014, 5, 1 }, { 5, 4, 9 } } },
        { "201405011504", "yyyyMMddHHmm", { { 2014, 5, 1 }, { 15, 4 } } },
        { "2014-05-01 12:30", "yyyy-MM-dd hh:mm", { { 2014, 5, 1 }, { 0, 30 } } },
        { "2014-05-01 13:30", "yyyy-MM-dd hh:mm", {} },
        { "2014-02-30 00:00:00", full, {} },
        { "2014-05-01 24:00:00", full, {} },
        { "0000-00-00 00:00:00", full, {} },
        { "2014-05-01", full, {} },
        { "2014-05-01 15:04:09 +8", full, {} },
        { "", full, {} },
    };
    for (const auto &[text, pattern, date] : cases) {
        EXPECT_EQ(dateFrom(text, pattern), date) << text.toStdString();
        EXPECT_EQ(dateFrom(text, pattern).isValid(), date.isValid()) << text.toStdString();
    }
}

TEST(Text, isNeverCutInsideACharacter)
{
    const QString text = "好👍🏽e\u0301";
    // Room is counted in UTF-16 units: 1 for the first character, 4 for the thumb with its skin
    // tone, 2 for the letter with its accent. A room of 3 would split the thumb and 6 would part
    // the accent from its letter, so both keep less.
    const std::pair<int, QString> cases[]
        = { { -1, "" }, { 0, "" }, { 2, "好" }, { 3, "好" }, { 5, "好👍🏽" }, { 6, "好👍🏽" }, { 9, text } };
    for (const auto &[room, kept] : cases)
        EXPECT_EQ(leadingCharacters(text, room), kept) << room;
}

TEST(Text, escapes)
{
    // A percent sign is escaped even where it already starts an escape, so "%2D" becomes "%252D".
    EXPECT_EQ(escapeAddress("http://a/书 b?x=1,2&y=%2D+[~]#z"), "http://a/%E4%B9%A6%20b?x=1,2&y=%252D+%5B~%5D#z");
    EXPECT_EQ(escapeValue("a-_.~/&=+%书"), "a-_.~%2F%26%3D%2B%25%E4%B9%A6");
}

TEST(Text, unescapesOrRefuses)
{
    // A plus stays a plus, and the text is unescaped just once: "%2541" ends as "%41".
    EXPECT_EQ(unescape("%e4%B9%A6+店%2541"), "书+店%41");
    // The last two are well-formed escapes, but their bytes are no complete UTF-8.
    for (const char *broken : { "100%", "%4", "%zz", "%E4%B9", "%FF" })
        EXPECT_TRUE(unescape(broken).isNull()) << broken;
}

}
