#include "ui/controls/page_dots.h"

#include <QPainter>

#include <cmath>

namespace ui {

static constexpr double Diameter = 7;
static constexpr double Pitch = 16;
static constexpr double TouchHeight = 37;

PageDots::PageDots(QRectF frame)
    : Control(frame)
{
}

void PageDots::setCurrent(int page)
{
    page = std::clamp(page, 0, std::max(0, count_ - 1));
    if (std::exchange(current_, page) != page)
        requestPaint();
}

void PageDots::setCount(int pages)
{
    count_ = std::max(0, pages);
    setCurrent(current_);
    requestPaint();
}

void PageDots::setHidesForOnePage(bool hides)
{
    hidesForOnePage_ = hides;
    requestPaint();
}

void PageDots::setColors(QColor other, QColor current)
{
    otherColor_ = other;
    currentColor_ = current;
    requestPaint();
}

QSizeF PageDots::sizeFor(int pages)
{
    return { pages > 0 ? (pages - 1) * Pitch + Diameter : 0, TouchHeight };
}

View *PageDots::hitTest(QPointF point)
{
    return showsDots() ? Control::hitTest(point) : nullptr;
}

Painting PageDots::painting() const
{
    const double excess = std::max({ 0.0, sizeFor(count_).width() - width(), Diameter - height() });
    return { .isBlank = !showsDots(), .overhang = std::ceil(excess / 2) };
}

void PageDots::didResize(QSizeF)
{
    requestPaint(); // The overhang depends on the size.
}

void PageDots::didTap(QPointF point)
{
    const int before = current_;
    setCurrent(current_ + (point.x() < width() / 2 ? -1 : 1));
    if (current_ != before)
        send(Changed);
}

void PageDots::paint(QPainter &painter, QSizeF size)
{
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    const QPointF first((size.width() - sizeFor(count_).width()) / 2, (size.height() - Diameter) / 2);
    for (int page = 0; page < count_; ++page) {
        painter.setBrush(page == current_ ? currentColor_ : otherColor_);
        painter.drawEllipse(QRectF(first.x() + page * Pitch, first.y(), Diameter, Diameter));
    }
}

}
