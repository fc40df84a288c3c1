/*
 * Walks the entries of a zip archive and writes them below the target folder, giving up at the
 * first that fails. Names are checked before a path is built from them, and all entries draw on
 * one budget of bytes. What was written before a failure stays on the disk.
 */
#include "features/magazines/files/unzip.h"

#include <QDir>
#include <QFileInfo>

#include <minizip/unzip.h>

namespace {

constexpr qint64 MostUnpackedBytes = 512 * 1024 * 1024;
constexpr int MostEntries = 2000; // Empty ones weigh nothing, and fill a disk all the same.

// Of the current entry. Null unless it stays inside the folder.
QString entryName(unzFile zip, unz_file_info64 &info)
{
    char bytes[1024];
    // A name of 1024 bytes or more would be cut short in the buffer, so it is refused.
    if (unzGetCurrentFileInfo64(zip, &info, bytes, sizeof bytes, nullptr, 0, nullptr, 0) != UNZ_OK
        || info.size_filename >= sizeof bytes)
        return {};
    const QString name = QString::fromUtf8(bytes, qsizetype(info.size_filename)).replace('\\', '/');
    // Whole parts are compared: "a/../b" is refused, "a..b" is not.
    const bool leaves = name.startsWith('/') || name.split('/').contains("..") || name.contains(QChar::Null);
    return leaves ? QString() : name;
}

bool unpackEntry(unzFile zip, const QString &folder, qint64 &bytesLeft)
{
    unz_file_info64 info;
    const QString name = entryName(zip, info);
    if (name.isEmpty())
        return false;
    QFile file(folder + '/' + name);
    if (name.endsWith('/'))
        return QDir().mkpath(file.fileName());
    if (!QDir().mkpath(QFileInfo(file).path()) || !file.open(QIODevice::WriteOnly) || unzOpenCurrentFile(zip) != UNZ_OK)
        return false;

    char piece[32 * 1024];
    int count = 0;
    while ((count = unzReadCurrentFile(zip, piece, sizeof piece)) > 0) {
        // Counts the bytes that really come out, not the size the entry claims. Leaving here keeps
        // count above zero, which fails the test below.
        if ((bytesLeft -= count) < 0 || file.write(piece, count) != count)
            break;
    }
    // Closing compares the checksum, but only of an entry that was as long as it said.
    return unzCloseCurrentFile(zip) == UNZ_OK && count == 0 && file.flush()
        && quint64(file.size()) == info.uncompressed_size;
}

}

bool unzip(const QString &archive, const QString &folder)
{
    const std::unique_ptr<void, decltype(&unzClose)> zip(unzOpen64(QFile::encodeName(archive).constData()), unzClose);
    if (!zip)
        return false;
    qint64 bytesLeft = MostUnpackedBytes;
    int result = unzGoToFirstFile(zip.get());
    // A failed entry or the limit leaves result at UNZ_OK, which is not the end of the list. So
    // 2000 entries pass and 2001 do not.
    for (int done = 0; done < MostEntries && result == UNZ_OK && unpackEntry(zip.get(), folder, bytesLeft); ++done)
        result = unzGoToNextFile(zip.get());
    return result == UNZ_END_OF_LIST_OF_FILE;
}
