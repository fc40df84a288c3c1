#pragma once

#include "base/action.h"
#include "graphics/image.h"

#include <QStringList>

#include <optional>

class QFileSystemWatcher;

namespace device {

QString picturesFolder(); // The desktop's, or the one in the program's own home.

struct Album {
    QString name;
    QStringList photos; // The paths of their files, the oldest first.
};

// The pictures folder is the camera roll, and each folder in it that holds pictures is an album.
class PhotoLibrary : public Object {
public:
    using Albums = std::optional<QList<Album>>; // The camera roll first, even if empty. None without permission.
    enum class Filter { All, WithLocation };

    explicit PhotoLibrary(Filter filter = Filter::All);
    ~PhotoLibrary() override;

    void loadAlbums(Action<const Albums &> done);
    void onChange(Action<> changed) { changed_ = std::move(changed); } // Since the albums were last loaded.

    // These read a file, so they are for workers. A broken one gives no image.
    static graphics::Image thumbnail(const QString &photo, double side); // A square from its middle, in points.
    static graphics::Image fullScreenImage(const QString &photo); // Upright, and no longer than the screen.

private:
    void watch(const QStringList &folders);

    const Filter filter_;
    std::unique_ptr<QFileSystemWatcher> watcher_;
    Action<> changed_;
};

}
