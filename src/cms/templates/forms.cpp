/*
 * Reads the short texts in which templates write rectangles, margins, colours, fonts and
 * alignments. Most of them go through nodesOfBraceString(), and numbersOfBraceString() then limits
 * each number. Readers that need four numbers give an empty or invalid value for any other count,
 * so callers get no error to handle.
 */
#include "cms/templates/forms.h"

#include "base/value.h"
#include "core/support/views.h"

#include <QRandomGenerator>

namespace TempleteEngine {

// Templates come from the server, and what is painted takes memory by its size.
static constexpr double LongestDistance = 20000;
// Narrower than LongestDistance, which still limits the height of a rectangle.
static constexpr double WidestView = 2000;
static constexpr double LargestFont = 200;

QStringList nodesOfBraceString(const QString &text)
{
    // Braces go wherever they stand, so "{{1,2},{3,4}}" gives four nodes. The check for an empty
    // text is needed because split() would make one empty node of it.
    return text.isEmpty() ? QStringList() : QString(text).remove('{').remove('}').split(',');
}

QList<double> numbersOfBraceString(const QString &text)
{
    QList<double> numbers;
    for (const QString &node : nodesOfBraceString(text))
        numbers.append(std::clamp(realOf(node), -LongestDistance, LongestDistance));
    return numbers;
}

QRectF combineRectForString(const QString &text)
{
    const QList<double> numbers = numbersOfBraceString(text);
    if (numbers.size() != 4)
        return {};
    // "{10,20,5000,-3}" gives a width of 2000 and a height of 0. The position may be negative.
    return { numbers[0], numbers[1], std::clamp(numbers[2], 0.0, WidestView), std::max(numbers[3], 0.0) };
}

QMarginsF getEdgeInsets(const QString &text)
{
    const QList<double> numbers = numbersOfBraceString(text);
    if (!text.startsWith('{') || numbers.size() != 4)
        return {};
    // QMarginsF takes left, top, right, bottom, while the text starts at the top: "{1,2,3,4}" has
    // left 2, top 1, right 4 and bottom 3.
    return { numbers[1], numbers[0], numbers[3], numbers[2] };
}

// Of "[a;[b;c];d]": "a", "[b;c]" and "d".
static QStringList entriesOfList(const QString &list)
{
    QStringList entries { QString() };
    int depth = 0;
    // The caller has checked for both brackets, so there are two characters to take off. A ";"
    // inside inner brackets has a depth above 0 and stays part of its entry.
    for (const QChar letter : list.sliced(1).chopped(1)) {
        depth += int(letter == '[') - int(letter == ']');
        if (letter == ';' && depth == 0)
            entries.append(QString());
        else
            entries.last() += letter;
    }
    return entries;
}

static QColor colorOfComponents(const QList<double> &numbers)
{
    if (numbers.size() != 4)
        return {};
    const auto level = [&](int index) { return std::clamp(int(numbers[index]), 0, 255); };
    return { level(0), level(1), level(2), level(3) > 0 ? 255 : 0 }; // The opacity is a whole number, too.
}

QColor combineColorForString(const QString &text)
{
    QString color = text;
    // A picked entry may be a list again. Each round takes off a pair of brackets, so the loop
    // comes to an end.
    while (color.startsWith('[') && color.endsWith(']')) {
        // The format never picks the last of several entries, so a list may end with ";".
        const QStringList entries = entriesOfList(color);
        // "[a;b;]" splits into "a", "b" and an empty entry, which leaves 0 or 1 to pick. The lower
        // limit of 1 lets a list of one entry give that entry.
        color = entries[QRandomGenerator::global()->bounded(std::max<qsizetype>(entries.size() - 1, 1))];
    }
    if (color.startsWith('{'))
        return colorOfComponents(numbersOfBraceString(color));
    return color.startsWith('#') ? VLFunction::colorFromHexString(color) : QColor();
}

std::optional<graphics::Font> combineFontForString(const QString &text)
{
    const QStringList nodes = nodesOfBraceString(text);
    // value() gives an empty string for a missing node, so "{14}" passes for a regular font below.
    const double points = realOf(nodes.value(0));
    if (points < 1)
        return {};
    return graphics::Font(
        std::min(points, LargestFont), nodes.value(1) == "b" ? graphics::Font::Bold : graphics::Font::Regular);
}

Qt::Alignment getAlignmentFormAlignString(const QString &word)
{
    return word == "center" ? Qt::AlignHCenter : word == "right" ? Qt::AlignRight : Qt::AlignLeft;
}

Qt::Alignment getContentAlignment(const QString &horizontal, const QString &vertical)
{
    // Filling starts at the leading edge; a title isn't stretched.
    const bool isLeft = horizontal == "left" || horizontal == "fill";
    return (isLeft                         ? Qt::AlignLeft
                   : horizontal == "right" ? Qt::AlignRight
                                           : Qt::AlignHCenter)
        | (vertical == "top"           ? Qt::AlignTop
                : vertical == "bottom" ? Qt::AlignBottom
                                       : Qt::AlignVCenter);
}

graphics::LineBreak getBreakmodeFormClipString(const QString &word)
{
    using enum graphics::LineBreak;
    // No word at all clips the text, but an unknown word cuts its tail.
    if (word.isEmpty())
        return Clip;
    return word == "head" ? CutHead : word == "middle" ? CutMiddle : CutTail;
}

}
