/*
 * Presents the pictures folder as albums and decodes single pictures for display. loadAlbums()
 * surveys the folders on a worker, then sets the watcher on them, and only then gives the albums
 * to the caller. So changes are reported only once a load has finished. The decoding functions are
 * static and share nothing with that path but the files.
 */
#include "device/photo_library.h"

#include "base/files.h"
#include "device/desktop.h"
#include "device/profile.h"

#include <QDataStream>
#include <QDir>
#include <QFileSystemWatcher>
#include <QStandardPaths>

namespace device {
namespace {

// Whether the first directory of its Exif block points to a position.
bool hasLocation(const QString &photo)
{
    constexpr qint64 LongestHead = 128 * 1024;
    constexpr quint16 PositionTag = 0x8825;
    constexpr int RestOfEntry = 10;
    // The length is given because the mark itself contains zeros.
    const QByteArray mark("Exif\0\0", 6);

    QFile file(photo);
    const QByteArray head = file.open(QIODevice::ReadOnly) ? file.read(LongestHead) : QByteArray();
    if (!head.contains(mark))
        return false;
    // Offsets inside the block count from here, just after the mark.
    const QByteArray block = head.mid(head.indexOf(mark) + mark.size());
    QDataStream stream(block);
    stream.setByteOrder(block.startsWith("II") ? QDataStream::LittleEndian : QDataStream::BigEndian);

    quint32 signature = 0, directory = 0;
    quint16 entries = 0, tag = 0;
    // The signature is read only to step over its four bytes; the offset of the first directory
    // follows.
    stream >> signature >> directory;
    if (directory >= block.size() || !stream.device()->seek(directory))
        return false;
    // An entry takes 12 bytes, 2 for the tag and 10 skipped. Past the end of the data a tag reads
    // as 0, so a block that is cut short finds no position and the count still ends the loop.
    for (stream >> entries; entries > 0 && tag != PositionTag; --entries) {
        stream >> tag;
        stream.skipRawData(RestOfEntry);
    }
    return tag == PositionTag;
}

QStringList photosIn(const QDir &folder, PhotoLibrary::Filter filter)
{
    const QStringList kinds { "*.jpg", "*.jpeg", "*.png", "*.gif", "*.bmp", "*.webp" };
    QFileInfoList files = folder.entryInfoList(kinds, QDir::Files | QDir::Readable, QDir::Name);
    // Compares whole seconds and is stable, so pictures of the same second keep the order by name
    // from above.
    std::ranges::stable_sort(files, {}, [](const QFileInfo &file) { return file.lastModified().toSecsSinceEpoch(); });

    QStringList photos;
    for (const QFileInfo &file : files) {
        if (filter == PhotoLibrary::Filter::All || hasLocation(file.filePath()))
            photos += file.filePath();
    }
    return photos;
}

struct Survey {
    QList<Album> albums;
    QStringList folders; // Also those without a picture so far.
};

Survey surveyLibrary(PhotoLibrary::Filter filter)
{
    const QDir root(picturesFolder());
    Survey survey { { { "相机胶卷", photosIn(root, filter) } }, {} };
    if (root.exists())
        survey.folders += root.path();
    for (const QFileInfo &folder : root.entryInfoList(QDir::Dirs | QDir::NoDotAndDotDot, QDir::Name)) {
        // Noted before the pictures are looked at, so that the first picture put into an empty
        // folder is noticed too.
        survey.folders += folder.filePath();
        if (const QStringList photos = photosIn(folder.filePath(), filter); !photos.isEmpty())
            survey.albums.append({ folder.fileName(), photos });
    }
    return survey;
}

}

QString picturesFolder()
{
    return Files::hasOwnHome() ? Files::documents() + "/Pictures"
                               : QStandardPaths::writableLocation(QStandardPaths::PicturesLocation);
}

PhotoLibrary::PhotoLibrary(Filter filter)
    : filter_(filter)
{
}

PhotoLibrary::~PhotoLibrary()
{
    // Released, as the unique pointer would otherwise delete it at once.
    if (watcher_)
        watcher_.release()->deleteLater(); // This may run inside its signal.
}

void PhotoLibrary::loadAlbums(Action<const Albums &> done)
{
    if (!standInState().arePhotosAllowed)
        return onMainThread([done] { done(std::nullopt); });
    const auto didSurvey = [this, done](const Survey &survey) {
        watch(survey.folders);
        done(survey.albums);
    };
    // The filter is copied, so the worker doesn't touch this object.
    inBackground([filter = filter_] { return surveyLibrary(filter); }, { this, didSurvey });
}

void PhotoLibrary::watch(const QStringList &folders)
{
    if (!watcher_) {
        watcher_ = std::make_unique<QFileSystemWatcher>();
        // Looks up changed_ when the signal comes, so onChange() may be called before or after
        // loading.
        const Action<> tell { this, [this] { changed_(); } };
        QObject::connect(watcher_.get(), &QFileSystemWatcher::directoryChanged, [tell] { tell(); });
    }
    // Qt warns about an empty list. Folders already watched are not added twice, so each load can
    // pass them all.
    if (!folders.isEmpty())
        watcher_->addPaths(folders);
}

graphics::Image PhotoLibrary::thumbnail(const QString &photo, double side)
{
    const double scale = profile().scale;
    const QImage pixels
        = graphics::Image::decodePhoto(Files::read(photo), qRound(side * scale), Qt::KeepAspectRatioByExpanding)
              .pixels();
    // A decoded picture of 240 × 160 pixels is cut from x = 40, y = 0 to 160 × 160.
    const int least = std::min(pixels.width(), pixels.height());
    return graphics::Image(
        pixels.copy((pixels.width() - least) / 2, (pixels.height() - least) / 2, least, least), scale);
}

graphics::Image PhotoLibrary::fullScreenImage(const QString &photo)
{
    const double scale = profile().scale;
    // Points times scale gives pixels: 800 points at a scale of 2 allow 1600.
    const int side = qRound(profile().screen.height() * scale);
    return graphics::Image(graphics::Image::decodePhoto(Files::read(photo), side).pixels(), scale);
}

}
