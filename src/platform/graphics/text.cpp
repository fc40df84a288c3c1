/*
 * Keeps a styled text as a base look plus a list of changes, and measures and draws it through
 * TextLayout. Calls that style a part of the text end in apply, which records the stretch, and
 * runs flattens the list into pieces with one look for the layout. Sizes go into one store shared
 * by all threads, so key must take in whatever alters how a text looks or breaks.
 */
#include "graphics/text.h"

#include "graphics/text_layout.h"

#include <QCache>

#include <algorithm>
#include <cmath>
#include <mutex>

namespace graphics {

StyledText::StyledText(const QString &text, const Font &font, QColor color)
    : text_(text)
    , font_(font)
    , color_(color)
{
}

size_t StyledText::key() const
{
    size_t key = qHashMulti(0, text_, font_.points, font_.weight, color_.rgba(), lineSpacing_);
    for (const Change &change : changes_) {
        // A size of 0 stands for a change that sets no font.
        const Font font = change.font.value_or(0);
        key = qHashMulti(0, key, change.from, change.to, font.points, font.weight, change.color.isValid(),
            change.color.rgba(), change.underlines, change.strikes);
    }
    return key;
}

void StyledText::append(const QString &text, const Font &font, QColor color)
{
    // The text grows first, so that apply sees the new end: "de" behind "abc" is the stretch from
    // 3 to 5.
    text_ += text;
    apply({ font, color }, text_.size() - text.size(), -1);
}

void StyledText::setBase(const Font &font, QColor color)
{
    font_ = font;
    color_ = color;
}

void StyledText::setFont(const Font &font, int from, int length)
{
    apply({ .font = font }, from, length);
}

void StyledText::setColor(QColor color, int from, int length)
{
    apply({ .color = color }, from, length);
}

void StyledText::underline(int from, int length)
{
    apply({ .underlines = true }, from, length);
}

void StyledText::strikeThrough(int from, int length)
{
    apply({ .strikes = true }, from, length);
}

void StyledText::apply(Change change, int from, int length)
{
    if (from < 0) // What a search gives that has found nothing.
        return;
    change.from = from;
    change.to = length < 0 ? text_.size() : std::min(qsizetype(from) + length, text_.size());
    if (change.from < change.to)
        changes_.append(change);
}

QList<StyledText::Run> StyledText::runs() const
{
    QList<Run> runs;
    // Each round starts where the last run ended and stops at the nearest edge of a change. Bold
    // from 2 to 5 in a text of 10 gives 0 to 2, 2 to 5 and 5 to 10.
    do {
        Run run { runs.isEmpty() ? 0 : runs.last().to, int(text_.size()), font_, color_ };
        for (const Change &change : changes_) {
            if (change.from > run.from) {
                run.to = std::min(run.to, change.from);
            } else if (change.to > run.from) {
                run.to = std::min(run.to, change.to);
                run.font = change.font.value_or(run.font);
                run.color = change.color.isValid() ? change.color : run.color;
                run.isUnderlined |= change.underlines;
                run.isStruck |= change.strikes;
            }
        }
        runs.append(run);
    } while (runs.last().to < text_.size());
    return runs;
}

namespace {

// Tables ask for the heights of all rows at each reload, and a list may have grown to thousands of long texts. So the
// store knows a text by its key alone.
struct KnownSizes {
    static constexpr int Most = 50'000; // Some 4 MB.

    std::mutex mutex;
    QCache<size_t, QSizeF> sizes { Most };
};

}

QSizeF textSize(const StyledText &text, QSizeF box, const TextOptions &options)
{
    static auto &known = *new KnownSizes;
    // Alignment is left out because it moves lines without altering the size.
    const size_t question = qHashMulti(0, text.key(), box.width(), box.height(), options.lines, int(options.lineBreak));
    {
        const std::scoped_lock lock(known.mutex);
        // The pointer belongs to the cache, and another thread's insert may delete it, so the size
        // is copied under the lock.
        if (const QSizeF *size = known.sizes.object(question))
            return *size;
    }
    // Measured without the lock, so a slow text holds up no other thread. Two may measure the same
    // text; the later insert replaces an equal size.
    const QSizeF size = TextLayout(text, box, options).size();
    const std::scoped_lock lock(known.mutex);
    known.sizes.insert(question, new QSizeF(size));
    return size;
}

QSizeF textSize(const StyledText &text, QSizeF box, LineBreak lineBreak)
{
    return textSize(text, box, TextOptions { .lines = 0, .lineBreak = lineBreak });
}

QSizeF textSize(const QString &text, const Font &font, QSizeF box, LineBreak lineBreak)
{
    return textSize(StyledText(text, font), box, lineBreak);
}

double textOverhang(const StyledText &text, double boxHeight)
{
    double lineHeight = 0;
    for (const StyledText::Run &run : text.runs())
        lineHeight = std::max(lineHeight, run.font.lineHeight());
    // With a font of 17 a line is 20.41 high: a box of 20 gives 2.04 + 0.5, so 3, and a box of 10
    // gives 2.04 + 10.41, so 13.
    return std::ceil(lineHeight / 10 + std::max(0.5, lineHeight - boxHeight));
}

void drawText(QPainter &painter, QRectF box, const StyledText &text, const TextOptions &options)
{
    // TextLayout would take a side of 0 as no limit and draw past the box.
    if (text.text().isEmpty() || box.isEmpty())
        return;
    const TextLayout layout(text, box.size(), options);
    layout.draw(painter, layout.originIn(box));
}

void drawText(
    QPainter &painter, QRectF box, const QString &text, const Font &font, QColor color, const TextOptions &options)
{
    drawText(painter, box, StyledText(text, font, color), options);
}

}
