#include "cms/recommendations/tile_view.h"

#include "kit/palette.h"

CMSTileView::CMSTileView(QRectF frame)
    : Control(frame)
{
    add(imgView_);
    veil_->setBackground(Palette::grey(0, 51));
    veil_->setInteractive(false);
}

void CMSTileView::stateDidChange()
{
    if (isHighlighted())
        add(veil_).setFrame(bounds());
    else
        veil_->removeFromSuperview();
}
