/*
 * Turns files from the album or a shot from the camera into post photos, each a picture with a
 * thumbnail made in the background. The album route runs from the picker through loadPhotos(),
 * which also collects the names of files it could not read. The camera route has its picture
 * already and needs just the thumbnail. Both end in the caller's action.
 */
#include "features/discover/photos/photo_sources.h"

#include "base/notices.h"
#include "device/photos.h"
#include "device/profile.h"
#include "device/stand_ins.h"
#include "features/discover/photos/album_picker.h"
#include "kit/dialogs/alert_view.h"

#include <QFileInfo>

static PostPhoto withThumbnail(const ui::Image &picture)
{
    // The side in device pixels, expressed in the picture's own units: at a device scale of 3 and
    // a picture scale of 1 it is 76 * 3 / 1 = 228. Expanding makes the shorter edge fit, so 400 x
    // 200 becomes 456 x 228 and covers the square cell.
    const double side = PostPhoto::ThumbnailSide * device::profile().scale / picture.scale();
    return { picture, picture.resized(picture.size().scaled(side, side, Qt::KeepAspectRatioByExpanding)) };
}

QList<ui::Image> picturesOf(const PostPhotos &photos)
{
    QList<ui::Image> pictures;
    for (const PostPhoto &photo : photos)
        pictures += photo.picture;
    return pictures;
}

void loadPhotos(const QStringList &files, Action<const PostPhotos &> loaded)
{
    struct Loaded {
        PostPhotos photos;
        QStringList unreadable;
    };
    const auto load = [files] {
        Loaded result;
        for (const QString &file : files) {
            if (const ui::Image picture = device::PhotoLibrary::fullScreenImage(file))
                result.photos += withThumbnail(picture);
            else
                result.unreadable += QFileInfo(file).fileName();
        }
        return result;
    };
    const auto tell = [loaded](const Loaded &result) {
        if (!result.unreadable.isEmpty())
            notify(device::StandIns::couldNotRead, result.unreadable.join("、"));
        // An empty list of files still gets its answer, an empty list of photos. If some files
        // fail, the notice comes first and the rest are delivered.
        if (!result.photos.isEmpty() || result.unreadable.isEmpty())
            loaded(result.photos);
    };
    inBackground(load, Action<const Loaded &>::unowned(tell));
}

void pickFromAlbum(ui::ViewController &root, int most, Action<const PostPhotos &> picked)
{
    const auto load = [picked](const QStringList &files) { loadPhotos(files, picked); };
    // The limit is what still fits, but the toast names the limit of the whole post: with 2 photos
    // there already, 4 can be ticked and the toast says 6.
    root.present(make<AlbumPicker>(AlbumPicker::Rules { .most = most, .toastNumber = MostPhotosInPost },
        Action<const QStringList &>::unowned(load)));
}

void CameraUnit::action(Action<const PostPhotos &> taken)
{
    if (!device::hasPhotos(device::PhotoSource::Camera))
        return VLAlertView::callAlert("提示", "您的设备不支持拍照功能", { "确定" });
    const auto didTake = [taken](const ui::Image &picture) {
        // No picture means no answer to the caller.
        if (picture)
            inBackground([picture] { return PostPhotos { withThumbnail(picture) }; }, taken);
    };
    device::pickPhoto(device::PhotoSource::Camera, Action<const ui::Image &>::unowned(didTake));
}
