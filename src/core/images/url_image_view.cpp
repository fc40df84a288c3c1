/*
 * Shows the picture of an address, with a placeholder and a spinner until it comes, and tells a
 * delegate about loads, touches and taps. load() ends the earlier download, shows what is at hand
 * and asks the engine, which answers to didLoad(). Taps reach tapActionAtPoint() from touchEnded()
 * or from the overlay button.
 */
#include "core/images/url_image_view.h"

#include "core/images/web_image_engine.h"
#include "ui/controls/spinner.h"

constexpr double CornerRadius = 6;
constexpr QColor PressedShade(85, 85, 85, 128);

VLURLImageView::VLURLImageView(QRectF frame)
    : ImageView(frame)
    , spinner_(make<ui::Spinner>())
{
    setInteractive(true);
    spinner_->setFrame(bounds());
    spinner_->setResizing(ui::FlexibleSize);
    add(spinner_);
}

// Made here because the header only forward-declares the spinner and button types that its Refs
// hold.
VLURLImageView::~VLURLImageView() = default;

Ref<VLURLImageView> VLURLImageView::imageWithFrame(QRectF frame, const QString &url, const ui::Image &first)
{
    const auto view = make<VLURLImageView>(frame);
    // Has to come before load(), which reads this setting to decide whether to spin.
    view->setBShowSpinner(true);
    view->setInteractive(false);
    if (url.isEmpty())
        view->updateLayer(first);
    else
        view->load(url, first);
    return view;
}

void VLURLImageView::startLoading(const QString &url)
{
    load(url, {});
}

void VLURLImageView::load(QString url, const ui::Image &placeholder)
{
    VLWebImageEngine::cancelDownload(*this); // Now, or its end would stop the new spinner.
    // These go from the middle too: "a b\n" becomes "ab". The look-up in memory and the download
    // both use the cleaned address.
    url.remove('\n').remove('\r').remove(' ');
    const ui::Image known = VLWebImageEngine::imageInMemory(url);
    updateLayer(known ? known : placeholder);
    // Checked only after updateLayer(), so a null address still clears the old picture or leaves
    // the placeholder.
    if (url.isNull())
        return;
    // A picture from memory is already up and needs no spinner, but the request below is made for
    // it as well.
    if (bShowSpinner_ && !known)
        spinner_->start();
    VLWebImageEngine::downloadImageFromUrl(
        url, *this, ui::Normal, this, { this, &VLURLImageView::didLoad }, { spinner_.get(), &ui::Spinner::stop });
}

void VLURLImageView::didLoad(const ui::Image &image)
{
    // Comes before the delegate hears of it, so photo() already gives the new picture there.
    updateLayer(image);
    delegate_->vlURLImageViewDidLoad(*this, image);
}

void VLURLImageView::updateLayer(const ui::Image &image)
{
    if (bRoundRect_) {
        setRadius(CornerRadius);
        setClips(true);
    }
    setImage(image);
}

void VLURLImageView::setBSelectEffect(bool darkens)
{
    // The button is made at the first use and kept. Later calls only show or hide it, and turning
    // the effect off before that makes none.
    if (darkens && !selectOverlay_) {
        selectOverlay_ = make<ui::Button>(bounds());
        selectOverlay_->setBackgroundImage(ui::Image::solid(PressedShade), ui::Highlighted);
        selectOverlay_->setResizing(ui::FlexibleSize);
        selectOverlay_->on(ui::Tapped, { this, [this] { tapActionAtPoint({}); } });
        add(selectOverlay_);
    }
    if (selectOverlay_)
        selectOverlay_->setHidden(!darkens);
}

void VLURLImageView::touchBegan(const ui::Touch &)
{
    delegate_->vlURLImageViewDidTouchBegain(*this);
}

void VLURLImageView::touchEnded(const ui::Touch &touch)
{
    delegate_->vlURLImageViewDidTouchEnd(*this);
    // The second tap of a double tap has a count of 2 and is not reported, so the delegate gets
    // one tap for the pair.
    if (touch.taps() == 1)
        tapActionAtPoint(touch.in(*this));
}

void VLURLImageView::tapActionAtPoint(QPointF point)
{
    delegate_->vlURLImageViewDidTap(*this, point, photo());
}
