/*
 * Gets a photo for the caller and saves photos as PNG files. pickPhoto() prefers an offered file,
 * then an offered image, and shows a file dialog only if there is neither and a desktop exists.
 * Files from an offer or the dialog both pass through readPicked(), which decodes them on a
 * worker.
 */
#include "device/photos.h"

#include "base/clock.h"
#include "base/files.h"
#include "base/notices.h"
#include "base/program.h"
#include "base/text.h"
#include "device/desktop.h"
#include "device/photo_library.h"
#include "device/stand_ins.h"

#include <QApplication>
#include <QFileDialog>
#include <QPointer>
#include <QUuid>

namespace device {

using graphics::Image;

static void readPicked(const QString &path, const Action<const Image &> &picked)
{
    constexpr int LongestSide = 4096; // Pixels.
    const auto didRead = [path, picked](const Image &photo) {
        // A cancelled dialog arrives here as an empty path. It gives no image either, but must
        // raise no notice.
        if (!photo && !path.isEmpty())
            notify(StandIns::couldNotRead, QFileInfo(path).fileName());
        picked(photo);
    };
    inBackground(
        [path] { return Image::decodePhoto(Files::read(path), LongestSide); }, Action<const Image &>::unowned(didRead));
}

static void askForFile(const QString &title, const Action<const Image &> &picked)
{
    const QString folder = QDir(picturesFolder()).exists() ? picturesFolder() : QDir::homePath();
    // The dialog deletes itself when closed. The guarded pointer is null from then on, so the
    // deletion at the program's end does nothing.
    const QPointer dialog
        = new QFileDialog(QApplication::activeWindow(), title, folder, "图片 (*.jpg *.jpeg *.png *.gif *.bmp *.webp)");
    dialog->setFileMode(QFileDialog::ExistingFile);
    dialog->setWindowModality(Qt::ApplicationModal);
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    dialog->setAttribute(Qt::WA_QuitOnClose, false);
    QObject::connect(dialog, &QDialog::finished, dialog, [dialog, picked](int result) {
        readPicked(result == QDialog::Accepted ? dialog->selectedFiles().value(0) : QString(), picked);
    });
    Program::atFinish(Program::Stage::Screens, [dialog] { delete dialog.data(); });
    dialog->show();
}

// The library counts as present even without permission; pickPhoto() then answers with no image.
bool hasPhotos(PhotoSource source)
{
    return source == PhotoSource::Library || standInState().hasCamera;
}

void pickPhoto(PhotoSource source, Action<const Image &> picked)
{
    StandInState &state = standInState();
    const bool isCamera = source == PhotoSource::Camera;
    const bool mayPick = isCamera ? state.hasCamera : state.arePhotosAllowed;
    // Taking the file out of the state makes the offer serve only once.
    if (mayPick && !state.offeredFile.isNull())
        return readPicked(std::exchange(state.offeredFile, {}), picked);
    // Without permission this holds a null image rather than nothing, so the caller gets that
    // answer and no dialog appears.
    const std::optional<Image> offered = mayPick ? std::exchange(state.offeredPhoto, std::nullopt) : Image();
    if (offered || !hasDesktop())
        onMainThread([picked, image = offered.value_or(Image())] { picked(image); });
    else
        askForFile(isCamera ? "拍照" : "选择照片", picked);
}

void savePhoto(const Image &image, Action<bool> saved)
{
    if (!image || !standInState().arePhotosAllowed)
        return onMainThread([saved] { saved(false); });

    // The time in the name goes only to the second; eight random digits tell apart photos saved
    // within the same one.
    const QString unique = QUuid::createUuid().toString(QUuid::Id128).first(8);
    const QString name = QString("/Velora-%1-%2.png").arg(dateText(Clock::date(), "yyyyMMdd-HHmmss"), unique);
    inBackground([image, name] { return Files::write(picturesFolder() + name, image.png()); },
        Action<const bool &>::unowned(saved));
}

}
