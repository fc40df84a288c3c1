/*
 * Gets one photo from the camera or the library, shows it for approval and hands it to the caller,
 * on black screens without bars. The device's picker is opened by the shutter or, for other
 * sources, by the screen's appearance. An image that comes back is pushed as a preview, whose use
 * action leads to finish; that closes the picker and calls picked_. Cancelling ends in finish too,
 * but with a null image, so the caller isn't called.
 */
#include "features/customer_service/image_picker_vc.h"

#include "device/profile.h"
#include "kit/containers/own_screen.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "ui/touch/keys.h"
#include "ui/views/image_view.h"
#include "ui/views/window.h"

#include <QPainter>

static ui::Image darkroomBarGround(QSizeF size)
{
    return ui::Image::drawn(size, [](QPainter &painter, QSizeF area) {
        QLinearGradient gradient(0, 0, 0, area.height());
        gradient.setColorAt(0, Palette::grey(50));
        gradient.setColorAt(1, Palette::grey(25));
        painter.fillRect(QRectF(QPointF(), area), gradient);
    });
}

DarkroomVC::DarkroomVC()
{
    setHidesTabBarWhenViewWillAppear(*this);
}

void DarkroomVC::loadView()
{
    view().setBackground(Palette::black);
}

void DarkroomVC::viewWillAppear()
{
    ui::StatusBar::setHidden(true);
    setBarHidden(true);
}

// Has to undo all that viewWillAppear does: the status bar belongs to the whole app, and would
// stay hidden on the screens that follow.
void DarkroomVC::viewWillDisappear()
{
    ui::StatusBar::setHidden(false);
    setBarHidden(false);
}

ui::View &DarkroomVC::addBar()
{
    // In a view as high as the screen, 480 leaves 426 for the picture above the bar, and 568
    // leaves 472.
    const double height = device::profile().screen.height() <= 480 ? 54 : 96;
    const QRectF frame(0, view().height() - height, view().width(), height);
    auto &bar = view().add(make<ui::ImageView>(frame, darkroomBarGround(frame.size())));
    bar.setResizing(ui::FlexibleTop);
    bar.setInteractive(true);
    return bar;
}

ui::Button &DarkroomVC::addBarButton(ui::View &bar, double x, double width, const char *ground, Action<> tapped)
{
    // Centred by height: a button of 37 starts at 29.5 in a bar of 96, and at 8.5 in one of 54.
    auto &button = bar.add(make<ui::Button>(QRectF(x, (bar.height() - 37) / 2, width, 37), "", 17));
    button.setBackgroundImage(ground);
    button.on(ui::Tapped, { this, [tapped] { tapped(); } });
    return button;
}

void DarkroomVC::addWayBack(ui::View &bar, const QString &title, Action<> tapped)
{
    ui::Button &button = addBarButton(bar, 9, 62, "zhaoxiang_l_btn", std::move(tapped));
    button.setTitle(title);
    button.setTitleColor(Palette::grey(220));
    ui::Keys::setRole(button, ui::Keys::Role::Cancel);
}

VLImagePickerVC::VLImagePickerVC(device::PhotoSource sourceType, Action<const ui::Image &> picked)
    : sourceType_(sourceType)
    , picked_(std::move(picked))
{
}

void VLImagePickerVC::viewDidLoad()
{
    if (isCamera())
        setCameraView();
}

// Also after the preview, which can be left by its button or by a swipe.
void VLImagePickerVC::viewDidAppear()
{
    // The camera waits for its shutter instead. Any other source asks again here, so a rejected
    // photo leads straight back to the choice.
    if (!isCamera())
        presentImagePickerVC();
}

// The camera's stand-in has no live picture, so a word takes the viewfinder's place.
void VLImagePickerVC::setCameraView()
{
    ui::View &bar = addBar();
    addLabel(view(), { 0, 0, view().width(), bar.y() }, "按下快门拍照", 14, Palette::mid, Qt::AlignCenter)
        .setResizing(ui::FlexibleHeight);
    addWayBack(bar, "取消", { this, [this] { finish({}); } });
    ui::Button &shutter = addBarButton(bar, 109, 102, "paizhao_btn", { this, &VLImagePickerVC::presentImagePickerVC });
    ui::Keys::setRole(shutter, ui::Keys::Role::Confirm);
}

void VLImagePickerVC::presentImagePickerVC()
{
    device::pickPhoto(sourceType_, { this, &VLImagePickerVC::didPick });
}

void VLImagePickerVC::didPick(const ui::Image &image)
{
    // Captures a copy of the image, as the reference needn't outlive this call and the customer
    // decides later.
    const Action<> use(this, [this, image] { finish(image); });
    // Without an image the camera's screen stays for another try, while other sources close,
    // having nothing of their own to show.
    if (image)
        push(make<VLImagePreviewVC>(image, sourceType_, use), ui::Animated::No);
    else if (!isCamera())
        finish({});
}

void VLImagePickerVC::finish(const ui::Image &image)
{
    // Closing comes before the callback, so the caller gets the photo when this screen has already
    // been told to go.
    closeOwnScreen(*this, ui::Animated::No);
    if (image)
        picked_(image);
}

VLImagePreviewVC::VLImagePreviewVC(const ui::Image &image, device::PhotoSource source, Action<> use)
    : image_(image)
    , source_(source)
    , use_(std::move(use))
{
}

void VLImagePreviewVC::viewDidLoad()
{
    ui::View &bar = addBar();
    auto &photo = view().add(make<ui::ImageView>(QRectF(0, 0, view().width(), bar.y()), image_));
    photo.setFit(ui::ImageView::Whole);
    photo.setResizing(ui::FlexibleHeight);
    addLabel(bar, { 110, (bar.height() - 40) / 2, 100, 40 }, "预览", 17, Palette::white, Qt::AlignHCenter);

    const auto use = [this] {
        use_(); // First, or the picker would come into sight and ask for another.
        leave(ui::Animated::No);
    };
    addWayBack(
        bar, source_ == device::PhotoSource::Camera ? "重拍" : "重选", { this, [this] { leave(ui::Animated::No); } });
    // In a view 320 wide, 249 + 62 leaves 9 at the right, as much as the way back has at the left.
    ui::Button &useButton = addBarButton(bar, 249, 62, "zhaoxiang_r_btn", { this, use });
    useButton.setTitle("使用");
    useButton.setTitleColor(Palette::grey(25));
    ui::Keys::setRole(useButton, ui::Keys::Role::Confirm);
}
