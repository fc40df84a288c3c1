/*
 * Opens a picture at its thumbnail's rectangle, enlarges it to the window, and on a tap or the
 * window's call to shrink() takes it back and removes it. Both static functions build the view and
 * then call grow(), which hands it to the window. A remote picture is requested after that, so it
 * may arrive while the view is already large.
 */
#include "kit/overlays/photo_view.h"

#include "core/images/web_image_engine.h"
#include "kit/palette.h"
#include "ui/touch/keys.h"
#include "ui/views/window.h"

static constexpr double MoveSeconds = 0.3;

void VLPhotoView::showImageWithUrl(const QString &url, Indicator indicator, QRectF fromRect)
{
    const auto view = make<VLPhotoView>(fromRect);
    if (indicator == Indicator::Yes)
        view->indicator_->start();
    view->grow();
    VLWebImageEngine::downloadImageFromUrl(url, *view, ui::Normal, view.get(),
        { view->imageView_.get(), &ui::ImageView::setImage }, { view->indicator_.get(), &ui::Spinner::stop });
}

void VLPhotoView::showImage(const ui::Image &image, QRectF fromRect)
{
    const auto view = make<VLPhotoView>(fromRect);
    view->imageView_->setImage(image);
    view->grow();
}

VLPhotoView::VLPhotoView(QRectF fromRect)
    : Overlay(fromRect)
    , originalRect_(fromRect)
{
    setBackground(Palette::black);
    imageView_->setFit(ui::ImageView::Whole);
    add(imageView_).setResizing(ui::FlexibleSize);
    add(indicator_);
    ui::Keys::setRole(*this, ui::Keys::Role::Cancel);
}

void VLPhotoView::grow()
{
    const double top = ui::StatusBar::isHidden() ? 0 : ui::StatusBar::Height;
    ui::window().cover(Ref<View>(this), { this, &VLPhotoView::shrink });
    ui::animate(MoveSeconds, [this, top] {
        // Only the top edge is moved in, which leaves the status bar free when it shows.
        setFrame(ui::window().bounds().adjusted(0, top, 0, 0));
        // The image view resizes along with the frame, but the spinner has no such setting and is
        // centred by hand, after the frame has its new size.
        indicator_->setPosition(bounds().center());
    });
}

void VLPhotoView::shrink()
{
    indicator_->stop();
    ui::animate(MoveSeconds, [this] { setFrame(originalRect_); }, { .done = { this, &View::removeFromSuperview } });
}
