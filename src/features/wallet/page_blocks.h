#pragma once

#include "ui/scrolling/scroll_view.h"

// For a short page that is built from the top down: a further blank block, as wide as the screen.
inline ui::View &appendBlock(ui::ScrollView &page, double height)
{
    const QRectF frame(0, page.contentSize().height(), 320, height);
    page.setContentSize({ frame.width(), frame.bottom() });
    return page.add(make<ui::View>(frame));
}
