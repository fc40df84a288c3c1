#include "core/images/web_image_download_center.h"

#include "base/files.h"
#include "base/notices.h"
#include "net/reach.h"
#include "ui/screens/view_controller.h"

// Rows that fly past are gone again before they cost a request.
constexpr double DownloadDelay = 0.25;

// A screen and all views in it are one page, named by the screen's root view.
static ui::View *pageOf(ui::Responder *requester)
{
    if (auto *const screen = dynamic_cast<ui::ViewController *>(requester))
        return &screen->view();
    auto *view = dynamic_cast<ui::View *>(requester);
    while (view && view->superview() && view->nextResponder() == view->superview())
        view = view->superview();
    return view;
}

VLWebImageDownloadCenter &VLWebImageDownloadCenter::sharedCenter()
{
    return singleInstance<VLWebImageDownloadCenter>();
}

VLWebImageDownloadCenter::VLWebImageDownloadCenter()
{
    observe(net::reachDidChange, { this, &VLWebImageDownloadCenter::requestDispatch });
}

void VLWebImageDownloadCenter::addDownloader(const Ref<VLWebImageDownloader> &downloader)
{
    arriving_.append(downloader);

    // The delay runs beside the look-up, so wishes join the queue in their own order, however the workers finish.
    downloader->delay.setRunsWhileDragging(true);
    downloader->delay.once(DownloadDelay, { downloader.get(), [this, &wish = *downloader] { enqueue(wish); } });

    const auto didFind = [this, weak = Weak<VLWebImageDownloader>(downloader)](const ImageCache::Entry &entry) {
        if (const Ref<VLWebImageDownloader> wish = weak.get(); wish && !wish->wantCancel && entry.image)
            handleCachedImage(*wish, entry);
    };
    if (const ImageCache::Entry *const entry = memory_.object(downloader->imageUrl))
        onMainThread([didFind, entry = *entry] { didFind(entry); });
    else
        inBackground([url = downloader->imageUrl] { return ImageCache::read(url); }, { this, didFind });
}

void VLWebImageDownloadCenter::handleCachedImage(VLWebImageDownloader &downloader, const ImageCache::Entry &entry)
{
    remember(downloader.imageUrl, entry);
    checks_->check(downloader.imageUrl, entry.fileSize);
    complete(downloader, entry.image);
}

void VLWebImageDownloadCenter::complete(VLWebImageDownloader &downloader, const ui::Image &image)
{
    if (downloader.wantCancel)
        return;
    cancelDownloader(downloader); // Takes it off the books, and refills the place of its connection.
    downloader.completeBlock(image);
}

void VLWebImageDownloadCenter::enqueue(VLWebImageDownloader &downloader)
{
    ui::View *const page = pageOf(downloader.requester.get());
    downloader.belongsPage = page;
    downloaderList_.append(&downloader);
    arriving_.removeOne(&downloader);
    downloadPageList_.removeIf([&](const Weak<ui::View> &listed) { return listed.get() == page; });
    downloadPageList_.append(page);
    requestDispatch();
}

void VLWebImageDownloadCenter::cancelDownloader(VLWebImageDownloader &downloader)
{
    downloader.wantCancel = true;
    downloader.delay.stop();
    requestDispatch();
}

void VLWebImageDownloadCenter::cancelDownloadersAtPage(ui::Responder *page)
{
    const ui::View *const root = pageOf(page);
    for (const auto &downloader : downloaderList_) {
        if (downloader->belongsPage.get() == root)
            cancelDownloader(*downloader);
    }
}

void VLWebImageDownloadCenter::clearAllCaches(Action<> completion)
{
    for (const auto &downloader : arriving_ + downloaderList_)
        cancelDownloader(*downloader);
    urlConnectionPool_.clear();
    checks_->cancelAll();
    memory_.clear();

    ++clearingsUnderWay_;
    const auto clear = [] {
        Files::removeLater(Files::caches());
        Files::flush();
        Files::caches(); // Makes the folder anew.
    };
    onWorkerThread(clear, [this, completion] {
        --clearingsUnderWay_;
        requestDispatch();
        completion();
    });
}

ui::Image VLWebImageDownloadCenter::imageInMemory(const QString &url) const
{
    const ImageCache::Entry *const entry = memory_.object(url);
    return entry ? entry->image : ui::Image();
}

void VLWebImageDownloadCenter::forgetImageInMemory(const QString &url)
{
    memory_.remove(url);
}

void VLWebImageDownloadCenter::remember(const QString &url, const ImageCache::Entry &entry)
{
    if (entry.image)
        memory_.insert(url, new ImageCache::Entry(entry), entry.image.pixels().sizeInBytes());
}

// What is on screen stays; the fresh copy serves later wishes, and comes when nobody else waits.
void VLWebImageDownloadCenter::handleChangedImageCache(const QString &url)
{
    const auto fetchAgain = [this, url] {
        forgetImageInMemory(url);
        downloaderList_.append(make<VLWebImageDownloader>(url, nullptr, Action<const ui::Image &>()));
        if (std::ranges::all_of(downloadPageList_, &Weak<ui::View>::get))
            downloadPageList_.prepend(nullptr);
        requestDispatch();
    };
    onWorkerThread([url] { ImageCache::remove(url); }, fetchAgain);
}

// Not at once: a screen that goes cancels its wishes one by one, and each would start the next one's download.
void VLWebImageDownloadCenter::requestDispatch()
{
    if (!std::exchange(isDispatchRequested_, true))
        onMainThread([this] {
            isDispatchRequested_ = false;
            dispatchDownloaders(Retries::Start);
        });
}

void VLWebImageDownloadCenter::dispatchDownloaders(Retries retries)
{
    dropCancelled();

    // Those that have failed get only the places that nobody else wants.
    const ui::View *const page = pageToServe();
    QStringList untried, failed;
    for (const auto &downloader : downloaderList_) {
        if (downloader->belongsPage.get() == page)
            (downloader->wasInterrupted ? failed : untried).append(downloader->imageUrl);
    }
    QStringList wanted = untried + failed;
    wanted.removeDuplicates();
    wanted = wanted.mid(0, MostConnections);
    urlConnectionPool_.removeIf(
        [&](const auto &connection) { return !connection->isStoring() && !wanted.contains(connection->url()); });

    if (net::reach() == net::Reach::None || clearingsUnderWay_ > 0)
        return;
    const ImageConnection::Done done(this, &VLWebImageDownloadCenter::connectionDidEnd);
    for (const QString &url : retries == Retries::Start ? wanted : untried) {
        if (urlConnectionPool_.size() < MostConnections
            && std::ranges::count(urlConnectionPool_, url, &ImageConnection::url) == 0)
            urlConnectionPool_.append(make<ImageConnection>(url, done));
    }
}

void VLWebImageDownloadCenter::dropCancelled()
{
    const auto isCancelled = [](const auto &downloader) { return downloader->wantCancel; };
    arriving_.removeIf(isCancelled);
    downloaderList_.removeIf(isCancelled);
    downloadPageList_.removeIf([this](const Weak<ui::View> &page) {
        return std::ranges::none_of(
            downloaderList_, [&](const auto &downloader) { return downloader->belongsPage.get() == page.get(); });
    });
}

// The page that asked last, unless an earlier one is on screen and it is not.
const ui::View *VLWebImageDownloadCenter::pageToServe() const
{
    for (auto listed = downloadPageList_.rbegin(); listed != downloadPageList_.rend(); ++listed) {
        const ui::View *const page = listed->get();
        // A picture on a dead server must not hold up all other pages for as long as its screen is open.
        const auto hasProspects = [page](const auto &downloader) {
            return downloader->belongsPage.get() == page && !downloader->wasInterrupted;
        };
        if (page && page->isShowing() && std::ranges::any_of(downloaderList_, hasProspects))
            return page;
    }
    return downloadPageList_.isEmpty() ? nullptr : downloadPageList_.last().get();
}

void VLWebImageDownloadCenter::connectionDidEnd(
    ImageConnection &connection, ImageConnection::Outcome outcome, const ImageCache::Entry &entry)
{
    const QString url = connection.url();
    urlConnectionPool_.removeOne(&connection);
    const auto isServed = [&](const auto &downloader) { return downloader->imageUrl == url; };
    Downloaders served;
    std::ranges::copy_if(downloaderList_, std::back_inserter(served), isServed);

    if (outcome == ImageConnection::Outcome::Interrupted) {
        // They go last, and wait for something else to happen: trying again now would hammer a server that is down.
        for (const auto &downloader : served)
            downloader->wasInterrupted = true;
        std::ranges::stable_partition(downloaderList_, std::not_fn(isServed));
        return onMainThread([this] { dispatchDownloaders(Retries::Wait); });
    }
    remember(url, entry);
    requestDispatch();
    for (const auto &downloader : served)
        complete(*downloader, entry.image);
}
