/*
 * Shows remote pictures in a view whose address may change while a download runs. An address
 * either names a picture of the program, shown directly, or goes through load() to the engine;
 * imgSrc_ records it in both cases. Setting a picture cancels the download under way, so a late
 * one can't replace it.
 */
#include "core/images/image_view.h"

#include "core/images/web_image_engine.h"
#include "ui/views/animation.h"

constexpr double FadeSeconds = 0.4;

void VLImageView::setImageURL(const QString &url)
{
    if (!showOwnPicture(url))
        load(url, {});
}

void VLImageView::setImageURLWithIndicator(const QString &url)
{
    if (!showOwnPicture(url))
        load(url, { .spins = true });
}

void VLImageView::setCategoryImagePath(const QString &url)
{
    load(url, { .placeholder = "bgd" });
}

void VLImageView::downloadImage(const QString &url)
{
    load(url, {});
}

void VLImageView::setImage(const ui::Image &image)
{
    VLWebImageEngine::cancelDownload(*this);
    // The member is emptied first, and the local Ref keeps the cover alive while it is removed.
    if (const Ref<ui::View> cover = std::exchange(defaultImage_, nullptr).get())
        cover->removeFromSuperview();
    if (animatedUpdate_ && image != this->image()) {
        // Without this jump to 0 the fade would have nowhere to start from.
        ui::withoutAnimation([this] { setAlpha(0); });
        ui::animate(FadeSeconds, [this] { setAlpha(1); });
    }
    ImageView::setImage(image);
}

void VLImageView::load(const QString &url, const ImageLoading &loading)
{
    imgSrc_ = url;
    setImageWithUrl(*this, url, loading);
}

bool VLImageView::showOwnPicture(const QString &url)
{
    // "a/b/nav_back/" gives "nav_back", since empty parts are skipped.
    const ui::Image own(url.section('/', -1, -1, QString::SectionSkipEmpty));
    if (!own)
        return false;
    imgSrc_ = url;
    VLWebImageEngine::cancelDownload(*this);
    // Bypasses the override, so this picture comes without a fade.
    ImageView::setImage(own);
    return true;
}
