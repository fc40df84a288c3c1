/*
 * Gives each address a file named by its MD5 in the caches folder, and decodes what is read from
 * it. A download grows in a ".temp" file beside it: partialFile() tells how far that got, and
 * promote() renames it into place. store() instead writes a picture from memory and drops the
 * partial file.
 */
#include "core/images/image_cache.h"

#include "base/files.h"
#include "core/request/identity.h"

#include <QFile>

namespace ImageCache {

static QString partialPath(const QString &url)
{
    return assembleImageFilePathWithUrl(url) + ".temp";
}

QString assembleImageFilePathWithUrl(const QString &url)
{
    return Files::caches() + '/' + Utilities::md5(url).toLower() + (url.endsWith(".png") ? ".png" : ".jpg");
}

static Entry decoded(const QByteArray &picture)
{
    return { graphics::Image::decode(picture), picture.size() };
}

Entry read(const QString &url)
{
    return decoded(Files::read(assembleImageFilePathWithUrl(url)));
}

void remove(const QString &url)
{
    QFile::remove(assembleImageFilePathWithUrl(url));
}

PartialFile partialFile(const QString &url)
{
    constexpr qint64 SmallestToResume = 2048;
    constexpr qint64 TailSize = 100;

    QFile file(partialPath(url));
    const qint64 size = file.size();
    // Of 5000 bytes the tail is bytes 4900 to 4999. A file of 2047 is reported with size 0, so its
    // download starts over.
    if (size >= SmallestToResume && file.open(QIODevice::ReadOnly) && file.seek(size - TailSize)) {
        if (const QByteArray tail = file.read(TailSize); tail.size() == TailSize)
            return { file.fileName(), size, tail };
    }
    return { file.fileName() };
}

Entry promote(const QString &url, std::optional<qint64> expectedSize)
{
    QFile file(partialPath(url));
    const qint64 size = file.size();
    // Without an expected size, value_or() compares the size with itself, so then only an empty or
    // absent file is turned away.
    if (size == 0 || size != expectedSize.value_or(size)) {
        file.remove();
        return {};
    }
    // QFile::rename() doesn't overwrite, so the old file has to go first.
    remove(url); // A damaged one.
    const bool isKept = file.rename(assembleImageFilePathWithUrl(url));
    // fileName() is the new path after a rename and still the partial one after a failed rename,
    // so the picture is read either way.
    const Entry entry = decoded(Files::read(file.fileName()));
    if (!isKept)
        file.remove();
    return entry;
}

Entry store(const QString &url, const QByteArray &picture)
{
    QFile::remove(partialPath(url));
    Files::write(assembleImageFilePathWithUrl(url), picture);
    return decoded(picture);
}

}
