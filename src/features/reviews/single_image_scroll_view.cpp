/*
 * Shows one picture in a scroll view that zooms from 1 to 4, and centres it again after each
 * change of zoom. A placeholder comes first; a picture from memory or from the download replaces
 * it through pictureDidLoad.
 */
#include "features/reviews/single_image_scroll_view.h"

#include "core/images/web_image_engine.h"
#include "ui/touch/keys.h"

static constexpr double MostZoom = 4;

SingleImageScrollView::SingleImageScrollView(QSizeF size, const QString &url, const ui::Image &placeholder)
    : View({ QPointF(), size })
    , scrollView_(make<ui::ScrollView>(bounds().adjusted(Margin, 0, -Margin, 0)))
    , imageView_(make<ui::ImageView>(QRectF(0, 0, scrollView_->width(), scrollView_->width()), placeholder))
{
    imageView_->setFit(ui::ImageView::Whole);
    scrollView_->add(imageView_);
    scrollView_->setContentSize(imageView_->size());
    scrollView_->setIndicators(false);
    scrollView_->setZoomLimits(1, MostZoom);
    scrollView_->setDelegate(this);
    add(scrollView_);
    ui::Keys::setRole(*scrollView_, ui::Keys::Role::Cancel); // A tap closes the viewer.
    centrePicture();

    pictureDidLoad(VLWebImageEngine::imageInMemory(url));
    VLWebImageEngine::downloadImageFromUrl(
        url, *this, ui::Normal, this, { this, &SingleImageScrollView::pictureDidLoad });
}

void SingleImageScrollView::toggleZoom(QPointF point)
{
    if (scrollView_->zoom() != 1)
        return scrollView_->setZoom(1, ui::Animated::Yes);

    // A quarter of the view each way, 80 by 142 for 320 by 568, fills the view at the greatest
    // zoom.
    QRectF detail({}, scrollView_->size() / MostZoom);
    detail.moveCenter(convert(point, imageView_.get()));
    scrollView_->zoomTo(detail);
}

void SingleImageScrollView::pictureDidLoad(const ui::Image &picture)
{
    // With no picture the placeholder stays, and picture() still tells the viewer that there is
    // nothing to save.
    if (!picture)
        return;
    picture_ = picture;
    imageView_->setImage(picture);
}

void SingleImageScrollView::centrePicture()
{
    // A square of 320 in a height of 568 gets 124 above and below; enlarged to 1280 it gets 0.
    const double gap = std::max(scrollView_->height() - scrollView_->contentSize().height(), 0.0) / 2;
    scrollView_->setContentInset({ 0, gap, 0, gap });
    scrollView_->setContentOffset(scrollView_->nearestRest(scrollView_->contentOffset()));
}
