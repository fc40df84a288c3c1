/*
 * Rebuilds a row of picture views from a list of addresses, each tagged with its place in the
 * list, so that a tap can be passed on with that index and the picture.
 */
#include "kit/pagers/image_scroll_view.h"

VLImageScrollView::VLImageScrollView(QRectF frame, Tapped tapped)
    : View(frame)
    , tapped_(std::move(tapped))
{
    add(scrollView_).setIndicators(false);
    scrollView_->setDeceleratesFast(true);
    scrollView_->setContentSize(size());
}

void VLImageScrollView::refreshImagesForURLs(const QStringList &urls)
{
    scrollView_->removeSubviews();
    for (int index = 0; index < urls.size(); ++index) {
        // Centres the row vertically: pictures 60 high in a view 100 high start at y = 20.
        const QPointF origin(index * imageSize_.width(), (height() - imageSize_.height()) / 2);
        VLURLImageView &view = scrollView_->add(make<VLURLImageView>(QRectF(origin, imageSize_)));
        view.setTag(index);
        view.setDelegate(this);
        view.setBShowSpinner(true);
        view.setBSelectEffect(bSelectEffect_);
        view.startLoading(QString(urls[index]).remove(' ').remove('\n').remove('\r'));
    }
    scrollView_->setContentSize({ urls.isEmpty() ? width() : urls.size() * imageSize_.width(), height() });
}

void VLImageScrollView::vlURLImageViewDidTap(VLURLImageView &view, QPointF, const ui::Image &image)
{
    tapped_(view.tag(), image);
}
