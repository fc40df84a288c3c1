/*
 * Writes pictures on a worker under the first free name in a folder, and reports the path.
 * saveImage() does the work for any folder; the feedback functions fix one folder and one name,
 * and can have that folder removed as a whole.
 */
#include "core/images/saved_images.h"

#include "base/clock.h"
#include "base/files.h"
#include "graphics/image.h"

#include <QDir>
#include <QFile>

namespace UIFactory {

// Making the file is what claims its name, so two workers never take the same one.
static QString writeUnderFreeName(const QByteArray &bytes, const QString &stem, const QString &extension)
{
    for (int number = 1;; ++number) {
        QFile file(number == 1 ? stem + extension : stem + "_" + QString::number(number) + extension);
        // NewOnly makes open() fail on an existing file, so no earlier picture is overwritten.
        if (file.open(QFile::WriteOnly | QFile::NewOnly, QFile::ReadOwner | QFile::WriteOwner)) {
            if (file.write(bytes) == bytes.size() && file.flush())
                return file.fileName();
            // A file that was written only in part goes, which also frees its name.
            file.remove();
            return {};
        }
        // Nothing has this name and it still can't be made, as in a read-only folder. Higher
        // numbers would fail too, and the loop would not end.
        if (!file.exists())
            return {};
    }
}

void saveImage(const QByteArray &bytes, const QString &folder, const QString &name, Action<const QString &> done)
{
    const auto write = [=] {
        Files::flush(); // The folder may still be waiting to be removed.
        // Must follow the flush, or the delayed removal could take the new folder.
        QDir().mkpath(folder);
        return writeUnderFreeName(bytes, folder + "/" + name, graphics::Image::decode(bytes) ? ".png" : ".jpg");
    };
    inBackground(write, done);
}

static QString feedbackFolder()
{
    return Files::documents() + "/feedbackImage";
}

void savefeedbackImage(const QByteArray &bytes, Action<const QString &> done)
{
    saveImage(bytes, feedbackFolder(), "image", done);
}

void deleteFeedbackImagePath()
{
    Files::removeLater(feedbackFolder());
}

}
