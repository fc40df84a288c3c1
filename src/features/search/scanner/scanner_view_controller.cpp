/*
 * Gets a barcode from the camera or the keyboard and leaves with it. The camera's way goes from
 * takePicture() to didTakePicture() and didRead(), each step called back when the one before is
 * done; the keyboard's way is searchTyped(). Both end in finish(), as cancel() does, which
 * dismisses the screen and passes on what is to happen next.
 */
#include "features/search/scanner/scanner_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "device/barcodes.h"
#include "device/photos.h"
#include "kit/controls/rounded_button.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"
#include "ui/screens/navigation_controller.h"
#include "ui/touch/keys.h"

// The button's height of 34 with a margin of 10 above and below.
static constexpr double EntryHeight = 54;

void ScannerViewController::viewDidLoad()
{
    setTitle("扫一扫");
    const auto cancelButton = ui::barButton("取消", { this, &ScannerViewController::cancel });
    ui::Keys::setRole(*cancelButton, ui::Keys::Role::Cancel);
    navigationItem().setLeft({ cancelButton });
    view().setBackground(Palette::grey(38));
    addEntry();
    addViewfinder();
}

void ScannerViewController::viewDidAppear()
{
    takePicture();
}

// At the top, where the keyboard never covers it.
void ScannerViewController::addEntry()
{
    addBox(view(), { 0, 0, view().width(), EntryHeight }, Palette::white);
    view().add(field_).setBackground(Palette::pale);
    field_->setRadius(4);
    field_->setInset({ 10, 0, 0, 0 });
    field_->setFont(14);
    field_->setTextColor(Palette::ink);
    field_->setPlaceholder("输入条形码");
    field_->setPlaceholderColor(Palette::mid);
    field_->setKeys(ui::TextField::Keys::Digits);
    field_->setClearButton(true);
    field_->setDelegate(this);
    view()
        .add(roundedButton({ 250, 10, 60, 34 }, "查找", { Palette::orange }))
        .on(ui::Tapped, { this, &ScannerViewController::searchTyped });
}

void ScannerViewController::addViewfinder()
{
    view().add(picture_).setPosition({ view().width() / 2, EntryHeight + UIFactory::screenHeight() * 0.28 });
    picture_->setFit(ui::ImageView::Whole);
    picture_->setBackground(Palette::grey(60));
    // Copies the picture's frame as it is now, so the picture must have its position first. The
    // hint and the button are then placed in turn, each from the bottom of the one above it.
    view().add(make<ui::ImageView>(picture_->frame(), "scanner_frame"));

    view().add(hint_).setFrame({ 15, picture_->frame().bottom() + 18, view().width() - 30, 20 });
    hint_->setAlignment(Qt::AlignCenter);
    const QRectF buttonFrame(view().width() / 2 - 70, hint_->frame().bottom() + 24, 140, 40);
    view()
        .add(roundedButton(buttonFrame, "扫描", { Palette::red, Palette::wine, 16, 20 }))
        .on(ui::Tapped, { this, &ScannerViewController::takePicture });
}

void ScannerViewController::takePicture()
{
    view().endEditing();
    // Drops the picture of an earlier try, so that it does not stand behind a hint that asks for a
    // new one.
    picture_->setImage({});
    // Without a camera the typed entry still works, so the hint points there.
    if (!device::hasPhotos(device::PhotoSource::Camera))
        return hint_->setText("没有可用的相机，请输入条形码");
    hint_->setText("将条形码放入框内");
    device::pickPhoto(device::PhotoSource::Camera, { this, &ScannerViewController::didTakePicture });
}

void ScannerViewController::didTakePicture(const ui::Image &picture)
{
    // Nothing was taken: the frame stays empty, the hint of takePicture() stands, and the button
    // can start another try.
    if (!picture)
        return;
    picture_->setImage(picture);
    hint_->setText("正在识别...");
    device::readBarcode(picture, { this, &ScannerViewController::didRead });
}

void ScannerViewController::didRead(const QString &barcode)
{
    // A failed reading keeps the screen open with the picture in view, and the customer can scan
    // again or type.
    if (barcode.isEmpty())
        return hint_->setText("没有识别到条形码，请再试一次");
    // Holds the barcode alone and nothing of this screen, which is on its way out when the action
    // is due.
    finish(Action<>::unowned([barcode] { VLUIUtils::selectedTab()->push(screens().barcodeResult(barcode)); }));
}

void ScannerViewController::searchTyped()
{
    // With nothing typed the tap leads into the field instead of starting a search.
    if (field_->text().isEmpty())
        return field_->focus();
    const QString link = "local_barcodesearch://barcode=" + field_->text();
    finish(Action<>::unowned([link] { VLUIUtils::actionForLinkURL(link); }));
}

void ScannerViewController::cancel()
{
    // Read and logged before finish() starts to take the screen away, since topScreen() depends on
    // what is showing.
    const LogPageData opener = UserOperateLog::getLogPageDataFromClass(VLUIUtils::topScreen());
    UserOperateLog::addUserOperate(opener.curLogPageNum, LogEvent::CancelScanning);
    finish({});
}

// Once: a picture may still be with the worker when the customer cancels or types.
void ScannerViewController::finish(Action<> then)
{
    // The exchange sets the flag and returns its former value, so the first caller passes and
    // later ones turn back, their action dropped. A barcode read after a cancel therefore opens
    // nothing.
    if (std::exchange(isFinished_, true))
        return;
    view().endEditing();
    dismiss(ui::Animated::Yes, std::move(then));
}
