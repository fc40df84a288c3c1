/*
 * Holds a picture and lays a dark veil over it while highlighted.
 */
#include "cms/recommendations/tile_view.h"

#include "kit/palette.h"

CMSTileView::CMSTileView(QRectF frame)
    : Control(frame)
{
    add(imgView_);
    veil_->setBackground(Palette::grey(0, 51));
    veil_->setInteractive(false);
}

void CMSTileView::setIskill(const QString &link_url, Action<const QString &, const QString &> pressed)
{
    // Earlier Tapped handlers go first, or they would run as well.
    off(ui::Tapped);
    on(ui::Tapped, { this, [this, link_url, pressed] { pressed(link_url, QString::number(tag())); } });
}

void CMSTileView::stateDidChange()
{
    // Takes the bounds afresh, in case the tile was resized.
    if (isHighlighted())
        add(veil_).setFrame(bounds());
    else
        veil_->removeFromSuperview();
}
