/*
 * Keeps one small round view per page and colours the current one differently. Changes of count,
 * page or colours end in colorDots(), which also hides the dots when there are too few pages. Taps
 * arrive through didTap() and report Changed, while setCurrent() itself is silent.
 */
#include "ui/controls/page_dots.h"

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
    // Without pages the upper bound would be −1, so it is raised to 0 and current_ stays 0.
    current_ = std::clamp(page, 0, std::max(0, count() - 1));
    colorDots();
}

void PageDots::setCount(int pages)
{
    while (count() > std::max(0, pages))
        dots_.takeLast()->removeFromSuperview();
    while (count() < pages) {
        dots_.append(make<View>());
        dots_.last()->setRadius(Diameter / 2);
        addOrnament(dots_.last(), Ornament::UnderSubviews);
    }
    // Clamps again and colours new dots: with page 4 of 5 current, setCount(3) makes it page 2.
    setCurrent(current_);
    requestLayout();
}

void PageDots::setHidesForOnePage(bool hides)
{
    hidesForOnePage_ = hides;
    colorDots();
}

void PageDots::setColors(QColor other, QColor current)
{
    otherColor_ = other;
    currentColor_ = current;
    colorDots();
}

void PageDots::colorDots()
{
    for (int page = 0; page < count(); ++page) {
        dots_[page]->setHidden(!showsDots());
        dots_[page]->setBackground(page == current_ ? currentColor_ : otherColor_);
    }
}

QSizeF PageDots::sizeFor(int pages)
{
    return { pages > 0 ? (pages - 1) * Pitch + Diameter : 0, TouchHeight };
}

View *PageDots::hitTest(QPointF point)
{
    return showsDots() ? Control::hitTest(point) : nullptr;
}

void PageDots::layout()
{
    // Three dots take 2 × 16 + 7 = 39, so in a width of 100 they start at 30.5. A row wider than
    // the view starts at a negative x.
    QPointF place((width() - sizeFor(count()).width()) / 2, (height() - Diameter) / 2);
    for (const auto &dot : dots_) {
        dot->setFrame({ place, QSizeF(Diameter, Diameter) });
        place.rx() += Pitch;
    }
}

void PageDots::didTap(QPointF point)
{
    const int before = current_;
    setCurrent(current_ + (point.x() < width() / 2 ? -1 : 1));
    // A tap beyond the first or last page is clamped back and reports nothing.
    if (current_ != before)
        send(Changed);
}

}
