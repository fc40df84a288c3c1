/*
 * Puts remote pictures on views: the memory cache is asked first, its answer or the placeholder is
 * shown at once, and then a request goes to the download centre. Each target carries an attached
 * array with one slot for each control state, holding the open request and the action to run at
 * its end. A new request for the same state, a cancel or the end of the target empties the slot
 * and withdraws the wish. The setters at the bottom differ in the function that they hand to
 * load().
 */
#include "core/images/web_image_engine.h"

#include "base/files.h"
#include "base/text.h"
#include "core/images/web_image_download_center.h"
#include "ui/controls/spinner.h"
#include "ui/views/image_view.h"

using ui::Image;

namespace {

// A target's request for one state. Dropping it cancels the request.
class Slot {
public:
    Slot() = default;
    Slot(const Slot &) = delete;
    // Unlike end(), this leaves ended_ uncalled: when the target itself goes, nobody is told.
    ~Slot() { cancel(); }

    void start(const Ref<VLWebImageDownloader> &downloader, Action<> ended)
    {
        downloader_ = downloader;
        ended_ = std::move(ended);
        VLWebImageDownloadCenter::sharedCenter().addDownloader(downloader);
    }

    void end()
    {
        cancel();
        // Taken out before it runs, so a second end() can't repeat it. Slots that never had a
        // request come here too, through cancelDownload().
        std::exchange(ended_, {})();
    }

private:
    void cancel()
    {
        if (const auto downloader = std::exchange(downloader_, nullptr))
            VLWebImageDownloadCenter::sharedCenter().cancelDownloader(*downloader);
    }

    Ref<VLWebImageDownloader> downloader_;
    Action<> ended_;
};

using Slots = std::array<Slot, ui::Disabled + 1>;

// Gives what takes the spinner away again.
Action<> addSpinner(ui::View &host)
{
    auto &spinner = host.add(make<ui::Spinner>());
    spinner.setFrame(host.bounds());
    spinner.setResizing(ui::FlexibleSize);
    spinner.setAlpha(0.5);
    spinner.start();
    return { &spinner, &ui::View::removeFromSuperview };
}

void load(ui::View &view, const QString &url, ui::State state, const ImageLoading &loading,
    const std::function<void(const Image &)> &show)
{
    const Image known = VLWebImageEngine::imageInMemory(url);
    show(known ? known : loading.placeholder);

    // Showing the same picture twice would start its fade anew.
    const auto showIfNew = [show, known](const Image &image) {
        if (!known || image != known)
            show(image);
    };
    // The request goes out even for a known picture, so that a changed one can still replace it.
    // The new spinner is added while the arguments are evaluated, before the old request ends;
    // each `ended` removes its own spinner, so the two don't get mixed up.
    VLWebImageEngine::downloadImageFromUrl(url, view, state, loading.page ? loading.page : &view, { &view, showIfNew },
        loading.spins && !known ? addSpinner(view) : Action<>());
}

}

void VLWebImageEngine::downloadImageFromUrl(const QString &url, ui::Responder &target, ui::State state,
    ui::Responder *page, Action<const Image &> complete, Action<> ended)
{
    cancelDownload(target, state);
    const QString address = cleanUrl(url);
    if (address.isEmpty()) {
        // No slot is filled without an address, so both actions have to run here.
        ended();
        complete({});
        return;
    }

    // The callback keeps this reference, which points into the target's own attached array, and is
    // therefore bound to the target.
    Slot &slot = target.attached<Slots>()[state];
    const auto didEnd = [&slot, complete = std::move(complete)](const Image &image) {
        slot.end(); // First, since `complete` may ask for the next picture.
        if (image)
            complete(image);
    };
    slot.start(make<VLWebImageDownloader>(address, page, Action<const Image &>(&target, didEnd)), std::move(ended));
}

void VLWebImageEngine::cancelDownload(ui::Responder &target, ui::State state)
{
    if (Slots *const requests = target.attachedIfAny<Slots>())
        (*requests)[state].end();
}

Image VLWebImageEngine::imageInMemory(const QString &url)
{
    return VLWebImageDownloadCenter::sharedCenter().imageInMemory(cleanUrl(url));
}

QString VLWebImageEngine::cleanUrl(const QString &url)
{
    // Unescaping first makes both spellings meet: "a b" and "a%20b" each become "a%20b". Memory,
    // disk and downloads are all asked with this form, so an address that skipped it could miss
    // its picture.
    return escapeAddress(unescape(url).trimmed());
}

bool VLWebImageEngine::existCachedImageWithUrl(const QString &url)
{
    const QString address = cleanUrl(url);
    return !address.isEmpty() && Files::exists(ImageCache::assembleImageFilePathWithUrl(address));
}

void VLWebImageEngine::clearAllCaches(Action<> completion)
{
    VLWebImageDownloadCenter::sharedCenter().clearAllCaches(std::move(completion));
}

void setImageWithUrl(ui::ImageView &view, const QString &url, const ImageLoading &loading)
{
    // The placeholder also stands for a picture without an address, such as the face of a new customer.
    load(view, url, ui::Normal, loading,
        [&view, placeholder = loading.placeholder](const Image &image) { view.setImage(image ? image : placeholder); });
}

void setHighlightedImageWithUrl(ui::ImageView &view, const QString &url, const ImageLoading &loading)
{
    load(view, url, ui::Highlighted, loading, [&view](const Image &image) { view.setHighlightedImage(image); });
}

void setImageWithUrl(ui::Button &button, const QString &url, ui::State state, const ImageLoading &loading)
{
    load(button, url, state, loading, [&button, state](const Image &image) { button.setImage(image, state); });
}

void setBackgroundImageWithUrl(ui::Button &button, const QString &url, ui::State state, const ImageLoading &loading)
{
    ImageLoading withPlaceholder = loading;
    if (!withPlaceholder.placeholder)
        withPlaceholder.placeholder = Image::solid(QColor(220, 220, 220));
    load(button, url, state, withPlaceholder,
        [&button, state](const Image &image) { button.setBackgroundImage(image, state); });
}
