#pragma once

#include "graphics/image.h"

#include <optional>

// The files of remote pictures: one for each address, and a partial one beside it while it downloads.
// All of this waits for the disk, so it is for workers.
namespace ImageCache {

struct Entry {
    graphics::Image image = {}; // None if there is no file, or a damaged one.
    qint64 fileSize = 0;
};

// What an interrupted download has left.
struct PartialFile {
    QString path;
    qint64 size = 0; // 0 also if it isn't worth resuming.
    QByteArray tail = {}; // Its last bytes, to be compared with the server's.
};

QString assembleImageFilePathWithUrl(const QString &url); // The address as VLWebImageEngine::cleanUrl() gives it.

Entry read(const QString &url);
void remove(const QString &url);
PartialFile partialFile(const QString &url);

// Makes the partial file the final one. One that is empty, or not of the size that the server named, is deleted.
Entry promote(const QString &url, std::optional<qint64> expectedSize);
// The same for a picture that has come into memory. Both give it also if the disk doesn't take it.
Entry store(const QString &url, const QByteArray &picture);

}
