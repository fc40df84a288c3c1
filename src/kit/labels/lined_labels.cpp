#include "kit/labels/lined_labels.h"

#include <QPainter>

static ui::Painting keyedBy(ui::Painting painting, double lineSize)
{
    painting.sharedKey = qHashMulti(painting.sharedKey, lineSize);
    return painting;
}

static void drawMiddleLine(QPainter &painter, const ui::Label &label, double from, double to, double thickness)
{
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
