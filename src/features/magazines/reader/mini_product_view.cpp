/*
 * Moves the strip of pages between its reading place and a place aside, where it follows the
 * finger. Whether it is aside is read from the pages themselves: setAside() turns their
 * interaction off, and the touch methods move or return the strip only then.
 */
#include "features/magazines/reader/mini_product_view.h"

#include "features/magazines/magazine_bar.h"
#include "kit/palette.h"

// Places of its centre.
static constexpr double ReadingX = 240;
// The left edge is then at 680 - 240 = 440, which leaves 40 of the strip in view.
static constexpr double AsideX = 680;
static constexpr double ClosingX = 555;
static constexpr double Tremor = 2;

MiniProductView::MiniProductView(Action<> productViewShouldCenter)
    : View({ QPointF(), MagazineSize })
    , productViewShouldCenter_(std::move(productViewShouldCenter))
{
    add(pages_).setBackground(Palette::black);
    pages_->setPaging(true);
}

void MiniProductView::setAside(bool isAside)
{
    pages_->setInteractive(!isAside);
    ui::animate(0.4, [&] { moveCentreTo(isAside ? AsideX : ReadingX); });
}

void MiniProductView::springBack()
{
    if (isAside())
        ui::animate(0.3, [this] { moveCentreTo(AsideX); });
}

void MiniProductView::touchMoved(const ui::Touch &touch)
{
    // Taken in the window, since the view itself moves under the finger.
    const double step = touch.inWindow().x() - std::exchange(fingerX_, touch.inWindow().x());
    if (isAside() && position().x() < AsideX + Tremor)
        moveCentreTo(position().x() + step);
}

void MiniProductView::touchEnded(const ui::Touch &)
{
    // Let go at 600, it springs back; at 550, or at 679 as after a tap, it asks to return.
    if (position().x() > ClosingX && position().x() <= AsideX - Tremor)
        springBack();
    else if (isAside())
        productViewShouldCenter_();
}
