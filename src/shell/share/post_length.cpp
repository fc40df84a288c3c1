/*
 * Measures a post in units of two GB18030 bytes, and from that decides what fits beside a link.
 */
#include "shell/share/post_length.h"

#include <QStringEncoder>

namespace PostLength {

static qsizetype firstNonSpace(const QString &text)
{
    const auto found = std::ranges::find_if(text, [](QChar character) { return character != u' '; });
    return found == text.end() ? 0 : found - text.begin();
}

int textCount(const QString &text, LeadingSpaces spaces)
{
    const QString counted = spaces == LeadingSpaces::Counted ? text : text.sliced(firstNonSpace(text));
    if (counted.isEmpty())
        return 0;
    const QByteArray bytes = QStringEncoder("GB18030").encode(counted);
    // Half units round up: "abc" has three bytes and counts as two.
    return int((bytes.size() + 1) / 2);
}

bool leavesNoRoom(const QString &content, const QString &url)
{
    return textCount(content + url) >= Most;
}

QString shortened(const QString &content, const QString &url)
{
    QString beginning = content.left(std::max(0, 120 - textCount(url)));
    // The cut may fall inside a surrogate pair, whose first half alone is no character.
    if (!beginning.isEmpty() && beginning.back().isHighSurrogate())
        beginning.chop(1);
    return beginning + "...";
}

int roomBeside(const QString &content, const QString &url)
{
    return Most - textCount(url) - textCount(content, LeadingSpaces::Counted);
}

bool allowsChange(int room, const QString &text, int from, int length, const QString &replacement)
{
    // Spaces put in behind the first other character count. Those before it don't, as the count of
    // the whole text drops them too.
    const auto spaces = from > firstNonSpace(text) ? LeadingSpaces::Counted : LeadingSpaces::Dropped;
    return room >= textCount(text) + textCount(replacement, spaces) - textCount(text.mid(from, length), spaces);
}

}
