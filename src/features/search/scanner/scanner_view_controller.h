#pragma once

#include "shell/current_customer.h"
#include "ui/entry/text_field.h"
#include "ui/screens/view_controller.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

// Reads a barcode from the camera's picture, or takes a typed one. Then it goes, and the selected tab shows the result.
class ScannerViewController : public ui::ViewController, public ForAnybody, public ui::TextDelegate {
private:
    void viewDidLoad() override;
    void viewDidAppear() override;
    void addEntry();
    void addViewfinder();

    void takePicture();
    void didTakePicture(const ui::Image &picture);
    void didRead(const QString &barcode);
    void searchTyped();
    void cancel();
    void finish(Action<> then);
    void makeWay() override { finish({}); }

    void didPressReturn(ui::TextField &) override { searchTyped(); }

    const Ref<ui::TextField> field_ = make<ui::TextField>(QRectF(10, 10, 230, 34));
    const Ref<ui::ImageView> picture_ = make<ui::ImageView>(QRectF(0, 0, 240, 160));
    const Ref<ui::Label> hint_ = make<ui::Label>(QRectF(), "", 14, Qt::white);
    bool isFinished_ = false;
};
