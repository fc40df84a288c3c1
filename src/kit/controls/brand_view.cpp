/*
 * Fits a picture to the width of a band and lets it reach up beyond the band's top. setBrand()
 * sizes the view for the picture, and superviewDidScroll() shifts the picture inside it as the
 * scroll view is pulled down, so that the chosen part shows at rest and more appears with the
 * pull.
 */
#include "kit/controls/brand_view.h"

#include "ui/scrolling/scroll_view.h"

QRectF BrandBand::frameFor(QRectF band, const ui::Image &picture)
{
    if (picture.size().isEmpty())
        return band;
    // setTop() keeps the bottom edge. For a band of 320 by 100 at y = 0 and a picture of 640 by
    // 480, the height becomes 240 and the top -140.
    band.setTop(band.bottom() - picture.size().height() * band.width() / picture.size().width());
    return band;
}

double BrandBand::pictureTop(Position position, double hiddenHeight)
{
    const double hidden = std::max(hiddenHeight, 0.0);
    // With 140 hidden, Top moves the picture down by 140, Middle by 70 and Bottom not at all.
    return position == Position::Top ? hidden : position == Position::Middle ? hidden / 2 : 0;
}

VLBrandView::VLBrandView(QRectF frame, BrandBand::Position position, Action<> tapped)
    : View(frame)
    , initRect_(frame)
    , position_(position)
    , tapped_(std::move(tapped))
{
    setClips(true);
    brandView_->setBShowSpinner(true);
    brandView_->setDelegate(this);
    add(brandView_);
}

void VLBrandView::setBrandURL(const QString &url)
{
    if (!url.isEmpty())
        brandView_->startLoading(url);
}

void VLBrandView::setBrand(const ui::Image &image)
{
    setFrame(image ? BrandBand::frameFor({ x(), 0, width(), initRect_.height() }, image) : initRect_);
    brandView_->updateLayer(image);
    brandView_->setFrame(bounds());
    adjustBrandPosition(initRect_.height());
}

void VLBrandView::adjustBrandPosition(double visibleHeight)
{
    brandView_->setY(BrandBand::pictureTop(position_, height() - visibleHeight));
}

void VLBrandView::superviewDidScroll()
{
    auto *const scroller = dynamic_cast<ui::ScrollView *>(superview());
    const double band = initRect_.height();
    const double ownHeight = brandView_->photo() ? brandView_->photo().size().height() : 0;
    if (!scroller || scroller->contentOffset().y() > 0 || height() < band)
        return;
    // With a band of 100 and a photo 240 high, the offset is held at -140. At -40, 140 are
    // visible.
    const double lowestOffset = band - ownHeight;
    if (lowestOffset < 0 && scroller->contentOffset().y() < lowestOffset)
        scroller->setContentOffset({ 0, lowestOffset });
    else
        adjustBrandPosition(band - scroller->contentOffset().y());
}
