/*
 * Fetches one picture in steps that run one after the other. A worker looks at the disk, then
 * begin() finishes with a picture found there, probes a partial file or downloads from the start.
 * didDownload() sorts the answer: store it, ask again, or end. partial_ and savesToDisk_ carry
 * what later steps need, and done_ hears the result.
 */
#include "core/images/image_connection.h"

constexpr auto PictureType = "image";
constexpr int PartialContent = 206;
constexpr int RangeNotSatisfiable = 416;

// From "bytes 100-199/200" or "bytes */200".
static std::optional<qint64> totalSize(const net::Response &response)
{
    bool isStated = false;
    const qint64 size = response.header("Content-Range").split('/').last().toLongLong(&isStated);
    return isStated ? std::optional(size) : std::nullopt;
}

static bool isPicture(const net::Response &response)
{
    return response.header("Content-Type").toLower().startsWith(PictureType) && !response.body.isEmpty();
}

net::Request imageRequest(const QString &url, const QByteArray &method)
{
    return { .url = url, .method = method, .headers = { { "Accept-Encoding", "identity" } }, .isRead = true };
}

ImageConnection::ImageConnection(const QString &url, Done done)
    : url_(url)
    , done_(std::move(done))
{
    const auto look = [url] { return OnDisk { ImageCache::read(url), ImageCache::partialFile(url) }; };
    inBackground(look, { this, &ImageConnection::begin });
}

void ImageConnection::begin(const OnDisk &files)
{
    partial_ = files.partial;
    if (files.entry.image)
        finish(files.entry); // Somebody else fetched it while this request waited.
    else if (partial_.size > 0)
        checkImageTempFile();
    else
        download(0);
}

void ImageConnection::checkImageTempFile()
{
    // Both ends of a range count: with 5000 bytes on disk and a tail of 100, this asks for
    // "bytes=4900-4999".
    const QByteArray first = QByteArray::number(partial_.size - partial_.tail.size());
    net::Request probe = imageRequest(url_);
    probe.headers.append({ "Range", "bytes=" + first + '-' + QByteArray::number(partial_.size - 1) });
    const auto resumeIfEqual = [this](const net::Response &response) {
        // A failed probe or different bytes mean offset 0, so the rest of a new picture isn't
        // requested to follow the start of an old one.
        download(response.isOk() && response.body == partial_.tail ? partial_.size : 0);
    };
    pending_ = net::send(probe, { this, resumeIfEqual });
}

void ImageConnection::download(qint64 offset)
{
    net::Request request = imageRequest(url_);
    if (savesToDisk_)
        request.saveTo = partial_.path;
    request.expectType = PictureType;
    if (offset > 0)
        request.headers.append({ "Range", "bytes=" + QByteArray::number(offset) + '-' });
    pending_ = net::send(
        request, { this, [this, offset](const net::Response &response) { didDownload(response, offset); } });
}

void ImageConnection::didDownload(const net::Response &response, qint64 offset)
{
    using enum net::Failure;
    if (response.isOk() && savesToDisk_) {
        // A 206 can name the full size, which promote() then compares with the file. For other
        // answers it only checks that the file isn't empty.
        store(response.status == PartialContent ? totalSize(response) : std::nullopt);
    } else if (response.status == RangeNotSatisfiable && offset > 0) {
        // With 5000 bytes on disk, a total of 5000 means that nothing is missing. With any other
        // total the file doesn't fit, and the new request has no range, so it can't come back to
        // this branch.
        if (totalSize(response) == offset)
            store(offset); // It was interrupted after its last byte.
        else
            download(0);
    } else if (response.failure == None && isPicture(response)) {
        storeBody(response.body); // Also of an error page, such as a shop's placeholder.
    } else if (response.failure == CannotSave) {
        // From here on saveTo stays unset and the picture arrives in response.body. That must hold
        // all of it, hence the offset 0 below.
        savesToDisk_ = false;
        download(0);
    } else if (QList { None, WrongType, TooLarge, BadAddress }.contains(response.failure)) {
        // These count as final, so the outcome is Finished with an empty entry and not a reason to
        // try again. None here is an answer that came without a usable picture.
        finish({});
    } else {
        done_(*this, Outcome::Interrupted, {});
    }
}

void ImageConnection::store(std::optional<qint64> expectedSize)
{
    // Set before the worker starts: the download center keeps a storing connection even when
    // nobody wants its address any more, so no second one meets it at the same files.
    isStoring_ = true;
    inBackground([url = url_, expectedSize] { return ImageCache::promote(url, expectedSize); },
        { this, &ImageConnection::finish });
}

void ImageConnection::storeBody(const QByteArray &picture)
{
    isStoring_ = true;
    inBackground([url = url_, picture] { return ImageCache::store(url, picture); }, { this, &ImageConnection::finish });
}

void ImageConnection::finish(const ImageCache::Entry &entry)
{
    // The download center takes this connection out of its pool during the call, so nothing after
    // it may touch a member.
    done_(*this, Outcome::Finished, entry);
}
