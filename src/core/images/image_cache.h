#pragma once

#include "graphics/image.h"

#include <optional>

// The files of remote pictures: one for each address, and a partial one beside it while it downloads.
// All of this waits for the disk, so it is for workers.
namespace ImageCache {

struct Entry {
    graphics::Image image = {}; // None if the file doesn't decode.
    qint64 fileSize = -1;

    bool exists() const { return fileSize >= 0; }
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
void promote(const QString &url, std::optional<qint64> expectedSize);

}
