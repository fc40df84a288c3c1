#pragma once

#include "device/photo_library.h"
#include "shell/navigation_controller.h"
#include "ui/views/image_view.h"

class AlbumListController;
class MorvilAssetsController;

// Lets the customer tick photos: the list of albums, and on top of it at first the camera roll. It dismisses itself.
class AlbumPicker : public VLNavigationController {
public:
    struct Rules {
        int most = 0; // 0: any number.
        int toastNumber = 0; // What a tick too many is told. 0: nothing.
        bool replacesSingleTick = false; // If `most` is 1.
        device::PhotoLibrary::Filter filter = device::PhotoLibrary::Filter::All;
    };

    // `picked` gets files, in the album's order, once the picker has gone. Not after "取消", nor without permission.
    AlbumPicker(const Rules &rules, Action<const QStringList &> picked);
    ~AlbumPicker() override;

    const Rules &rules() const { return rules_; }
    void showAlbum(const device::Album &album);
    void finish(const QStringList &photos);
    Ref<ui::View> cancelButton();

private:
    void viewDidLoad() override;
    void albumsDidLoad(const device::PhotoLibrary::Albums &albums);
    void libraryDidChange();

    const Rules rules_;
    Action<const QStringList &> picked_;
    const Ref<device::PhotoLibrary> library_;
    Weak<AlbumListController> list_;
    Weak<MorvilAssetsController> awaitingCameraRoll_;
};

// A photo of the library, small. It shows only the one that it was given last.
class ThumbnailView : public ui::ImageView {
public:
    explicit ThumbnailView(QRectF frame);
    void setPhoto(const QString &file); // Null for none.

private:
    void load();

    QString file_;
    bool isLoading_ = false; // One at a time, so that rows that fly past don't queue up.
};
