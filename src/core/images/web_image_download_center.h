#pragma once

#include "core/images/change_checks.h"
#include "core/images/image_connection.h"
#include "core/images/web_image_downloader.h"

#include <QCache>

// Serves all wishes for remote pictures: from memory, from the disk, or by downloading for one page at a time.
// It only keeps the books, on the main thread. Views go through VLWebImageEngine.
class VLWebImageDownloadCenter : public Object {
public:
    static VLWebImageDownloadCenter &sharedCenter();
    VLWebImageDownloadCenter();

    void addDownloader(const Ref<VLWebImageDownloader> &downloader); // Never completes inside the call.
    void cancelDownloader(VLWebImageDownloader &downloader);
    void cancelDownloadersAtPage(ui::Responder *page); // Those in the queue.
    void clearAllCaches(Action<> completion); // The whole caches folder. Wishes that are still open never complete.

    ui::Image imageInMemory(const QString &url) const;
    void forgetImageInMemory(const QString &url); // For those who change its file.

private:
    static constexpr int MostConnections = 4;
    static constexpr qsizetype MemoryBytes = 24 << 20;

    using Downloaders = QList<Ref<VLWebImageDownloader>>;

    void handleCachedImage(VLWebImageDownloader &downloader, const ImageCache::Entry &entry);
    void complete(VLWebImageDownloader &downloader, const ui::Image &image);
    void enqueue(VLWebImageDownloader &downloader);
    void remember(const QString &url, const ImageCache::Entry &entry);
    void handleChangedImageCache(const QString &url);

    void requestDispatch();
    enum class Retries { Start, Wait };
    void dispatchDownloaders(Retries retries);
    void dropCancelled();
    const ui::View *pageToServe() const;
    void connectionDidEnd(
        ImageConnection &connection, ImageConnection::Outcome outcome, const ImageCache::Entry &entry);

    Downloaders arriving_; // Waiting out their delay, while the cache is asked.
    Downloaders downloaderList_; // The queue, oldest first. A wish stays here while its connection runs.
    QList<Weak<ui::View>> downloadPageList_; // The page that asked last comes last. Null: wishes of no screen.
    QList<Ref<ImageConnection>> urlConnectionPool_;
    const Ref<ChangeChecks> checks_
        = make<ChangeChecks>(Action<const QString &>(this, &VLWebImageDownloadCenter::handleChangedImageCache));
    QCache<QString, ImageCache::Entry> memory_ { MemoryBytes };
    int clearingsUnderWay_ = 0;
    bool isDispatchRequested_ = false;
};
