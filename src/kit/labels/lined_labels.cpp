/*
 * Draws lines through or beside the text of labels. The two classes paint theirs after the label
 * has painted itself, while the free function lays a separate view on a label. Each takes the
 * line's ends from textFrame(), so they depend on where the text lies at that moment.
 */
#include "kit/labels/lined_labels.h"

#include "kit/view_parts.h"

#include <QPainter>

// What paint() adds must be in the key too, else labels that differ only in their line would have
// equal keys.
static ui::Painting keyedBy(ui::Painting painting, double lineSize)
{
    painting.sharedKey = qHashMulti(painting.sharedKey, lineSize);
    return painting;
}

static void drawMiddleLine(QPainter &painter, const ui::Label &label, double from, double to, double thickness)
{
    // A text that nearly fills the label leaves no room: if it begins at 3, the left line would
    // run from 0 to -2 and is left out.
    if (from < to && thickness > 0)
        painter.fillRect(QRectF(from, label.height() / 2, to - from, thickness), label.textColor());
}

void StrikeThroughLabel::setStrikeThroughEnabled(bool enabled)
{
    strikeThroughEnabled_ = enabled;
    requestPaint();
}

ui::Painting StrikeThroughLabel::painting() const
{
    return keyedBy(Label::painting(), strikeThroughEnabled_ ? 1 : 0);
}

void StrikeThroughLabel::paint(QPainter &painter, QSizeF size)
{
    Label::paint(painter, size);
    if (!strikeThroughEnabled_)
        return;
    const QRectF words = textFrame();
    drawMiddleLine(painter, *this, words.left(), words.right(), 1);
}

void VLSpecialLabel::setLineSize(double thickness)
{
    lineSize_ = thickness;
    requestPaint();
}

ui::Painting VLSpecialLabel::painting() const
{
    return keyedBy(Label::painting(), lineSize_);
}

void VLSpecialLabel::paint(QPainter &painter, QSizeF size)
{
    constexpr double Gap = 5;
    Label::paint(painter, size);
    const QRectF words = textFrame();
    drawMiddleLine(painter, *this, 0, words.left() - Gap, lineSize_);
    drawMiddleLine(painter, *this, words.right() + Gap, size.width(), lineSize_);
}

ui::View &striketThrough(ui::Label &label)
{
    struct Strike {
        Ref<ui::View> line;
    };
    // Kept with the label itself, so a later call finds the line and moves it instead of adding
    // another.
    Ref<ui::View> &line = label.attached<Strike>().line;
    if (!line)
        line = &addBox(label, {}, Qt::red);
    // Measured now: after a change of the text or the label's size, the caller must call again.
    const QRectF words = label.textFrame();
    line->setFrame({ words.left(), label.height() / 2 + 2, words.width(), 1 });
    return *line;
}
