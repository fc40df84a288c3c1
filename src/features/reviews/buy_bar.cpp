/*
 * Splits a screen's view in two, with the buy bar along the bottom and a white content view
 * filling the height above it.
 */
#include "features/reviews/buy_bar.h"

#include "kit/palette.h"
#include "kit/tab_bar_flag.h"

ui::View &addContentAbove(const Ref<ui::View> &buyBar, ui::ViewController &screen)
{
    setHidesTabBarWhenViewWillAppear(screen);
    ui::View &view = screen.view();
    const double barTop = view.height() - buyBar->height();

    ui::View &content = view.add(make<ui::View>(QRectF(0, 0, view.width(), barTop)));
    content.setResizing(ui::FlexibleHeight);
    content.setBackground(Palette::white);

    buyBar->setY(barTop);
    // The space above gives way, so the bar keeps to the bottom edge.
    view.add(buyBar).setResizing(ui::FlexibleTop);
    return content;
}
