/*
 * Shows a picture in a clipped band and shifts it as the page is pulled. The height given at
 * construction is kept as the resting height; each image that arrives resizes the band, and what
 * exceeds the resting height decides where the picture lies.
 */
#include "cms/components/brand_view.h"

CMSBrandView::CMSBrandView(QRectF frame, Position position, const QString &linkURL, Weak<CMSTarget> target)
    : View(frame)
    , restHeight_(frame.height())
    , position_(position)
    , target_(std::move(target))
{
    setClips(true);
    brandView_->setLinkURL(linkURL);
    brandView_->setBShowSpinner(true);
    brandView_->setDelegate(this);
    add(brandView_);
}

void CMSBrandView::show(const CMSComponent::Picture &picture)
{
    if (!picture.url.isEmpty())
        brandView_->startLoading(picture.url);
    // An image that is there right after startLoading wins; otherwise the named one stands in
    // until the load is reported to setBrand.
    setBrand(brandView_->photo() ? brandView_->photo() : ui::Image(picture.name));
}

void CMSBrandView::setBrand(const ui::Image &image)
{
    if (!image)
        return;
    setFrame(BrandBand::frameFor(frame(), image));
    brandView_->updateLayer(image);
    brandView_->setFrame(bounds());
    fixBrandPosition(0);
}

void CMSBrandView::fixBrandPosition(double pulled)
{
    // With a resting height of 100 and a band of 160, pictureTop gets 60 at rest, 20 after a pull
    // of 40 and -10 after one of 70.
    brandView_->setY(BrandBand::pictureTop(position_, height() - restHeight_ - pulled));
}

void CMSBrandView::vlURLImageViewDidTap(VLURLImageView &view, QPointF, const ui::Image &)
{
    target_->callTargetTrigger(view.linkURL());
}
