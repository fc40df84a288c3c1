/*
 * Keeps a logo in the gap beyond a scroll view's end. follow() works out the place afresh from the
 * list's size, content and offset, whenever the strip is added, the list scrolls or resizes, or
 * the logo changes.
 */
#include "kit/refreshing/list_ends.h"

#include "ui/scrolling/scroll_view.h"
#include "ui/views/image_view.h"

static constexpr double StripHeight = 1000;

void keepInside(ui::View &host, const Ref<ui::View> &part, bool isWanted)
{
    if (!isWanted)
        part->removeFromSuperview();
    else if (part->superview() != &host)
        host.add(part);
}

VLLogoView::VLLogoView(ListEnd position, const ui::Image &logo)
    : position_(position)
    , logoView_(make<ui::ImageView>(QRectF(), logo))
{
    setInteractive(false);
    add(logoView_);
}

VLLogoView::~VLLogoView() = default;

ui::Image VLLogoView::logo() const
{
    return logoView_->image();
}

void VLLogoView::setLogo(const ui::Image &logo)
{
    logoView_->setImage(logo);
    follow(superview());
}

QRectF VLLogoView::logoFrame() const
{
    return logoView_->frame();
}

void VLLogoView::follow(const View *host)
{
    const auto *list = dynamic_cast<const ui::ScrollView *>(host);
    if (!list || !logo())
        return;
    const bool isTop = position_ == ListEnd::Top;
    const double contentHeight = list->contentSize().height();
    setFrame({ 0, isTop ? -StripHeight : contentHeight, list->width(), StripHeight });

    // A logo wider than the list shrinks in proportion: 640 by 200 in a list 320 wide becomes 320
    // by 100.
    QSizeF size = logo().size();
    if (size.width() > width())
        size *= width() / size.width();

    // It clings to the content until the gap is higher than itself, and then stays in the gap's middle.
    const double offset = list->contentOffset().y();
    // At the bottom, content of 1500 in a list 600 high ends at offset 900, so an offset of 980
    // makes a gap of 80. A logo 30 high then stands 25 from the content.
    const double gap = isTop ? -offset : offset - std::max(contentHeight - list->height(), 0.0);
    const double distance = std::max(gap - size.height(), 0.0) / 2;
    // The content touches the lower edge of a top strip, so there the distance counts upwards.
    const double y = isTop ? StripHeight - size.height() - distance : distance;
    logoView_->setFrame({ QPointF((width() - size.width()) / 2, y), size });
}
