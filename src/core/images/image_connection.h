#pragma once

#include "core/images/image_cache.h"
#include "net/http.h"

// One attempt to get a picture onto the disk and decode it. It goes on where an earlier one stopped, if the server
// still has the same picture. Dropping it ends the transfer and leaves the partial file.
class ImageConnection : public Object {
public:
    enum class Outcome {
        Finished, // Also if the server has no such picture: then the entry has no image.
        Interrupted, // Worth another try.
    };
    using Done = Action<ImageConnection &, Outcome, const ImageCache::Entry &>;

    ImageConnection(const QString &url, Done done); // Starts at once; `done` comes later.

    const QString &url() const { return url_; }

    // A worker is at its files: no other connection may be opened for this address until it is done.
    bool isStoring() const { return isStoring_; }

private:
    struct OnDisk {
        ImageCache::Entry entry;
        ImageCache::PartialFile partial;
    };

    void begin(const OnDisk &files);
    void checkImageTempFile();
    void download(qint64 offset);
    void didDownload(const net::Response &response, qint64 offset);
    void store(std::optional<qint64> expectedSize);
    void storeBody(const QByteArray &picture);
    void finish(const ImageCache::Entry &entry);

    const QString url_;
    const Done done_;
    ImageCache::PartialFile partial_;
    bool savesToDisk_ = true; // Until that fails, as on a full disk. Then the picture comes into memory.
    net::Pending pending_;
    bool isStoring_ = false;
};

// A request whose lengths and ranges count the bytes of the picture itself, not those of a packed copy.
net::Request imageRequest(const QString &url, const QByteArray &method = "GET");
