#pragma once

#include "device/photos.h"
#include "ui/controls/button.h"
#include "ui/screens/view_controller.h"

// A black screen without bars, as photos are taken and looked at.
class DarkroomVC : public ui::ViewController {
protected:
    DarkroomVC();

    void loadView() override;
    void viewWillAppear() override;
    void viewWillDisappear() override;

    ui::View &addBar(); // Along the bottom.
    ui::Button &addBarButton(ui::View &bar, double x, double width, const char *ground, Action<> tapped);
    void addWayBack(ui::View &bar, const QString &title, Action<> tapped); // At the bar's left.
};

// The camera with its shutter, or the ground under the library's picker. A photo is shown before it is handed over.
// Push it without animation. `picked` hears nothing if the customer cancels.
class VLImagePickerVC : public DarkroomVC {
public:
    VLImagePickerVC(device::PhotoSource sourceType, Action<const ui::Image &> picked);

private:
    void viewDidLoad() override;
    void viewDidAppear() override;
    bool isCamera() const { return sourceType_ == device::PhotoSource::Camera; }
    void setCameraView();
    void presentImagePickerVC();
    void didPick(const ui::Image &image);
    void finish(const ui::Image &image);

    const device::PhotoSource sourceType_;
    const Action<const ui::Image &> picked_;
};

// A photo, to be used or, by going back, taken again.
class VLImagePreviewVC : public DarkroomVC {
public:
    VLImagePreviewVC(const ui::Image &image, device::PhotoSource source, Action<> use = {});

private:
    void viewDidLoad() override;

    const ui::Image image_;
    const device::PhotoSource source_;
    const Action<> use_;
};
