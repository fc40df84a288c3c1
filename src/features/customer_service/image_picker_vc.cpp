#include "features/customer_service/image_picker_vc.h"

#include "device/profile.h"
#include "features/customer_service/service_parts.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "ui/touch/keys.h"
#include "ui/views/image_view.h"
#include "ui/views/window.h"

#include <QPainter>

static ui::Image previewBarGround(QSizeF size)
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

void DarkroomVC::viewWillDisappear()
{
    ui::StatusBar::setHidden(false);
    setBarHidden(false);
}

VLImagePickerVC::VLImagePickerVC(device::PhotoSource sourceType, Action<const ui::Image &> picked)
    : sourceType_(sourceType)
    , picked_(std::move(picked))
{
}

void VLImagePickerVC::presentImagePickerVC()
{
    device::pickPhoto(sourceType_, { this, &VLImagePickerVC::didPick });
}

void VLImagePickerVC::didPick(const ui::Image &image)
{
    if (!image || sourceType_ != device::PhotoSource::Camera)
        return finish(image);
    const Action<> use(this, [this, image] { finish(image); });
    const Action<> retake(this, &VLImagePickerVC::presentImagePickerVC);
    push(make<VLImagePreviewVC>(image, sourceType_, use, retake), ui::Animated::No);
}

void VLImagePickerVC::finish(const ui::Image &image)
{
    closeOwnScreen(*this, ui::Animated::No);
    if (image)
        picked_(image);
}

VLImagePreviewVC::VLImagePreviewVC(const ui::Image &image, device::PhotoSource source, Action<> use, Action<> retake)
    : image_(image)
    , source_(source)
    , use_(std::move(use))
    , retake_(std::move(retake))
{
}

void VLImagePreviewVC::viewDidLoad()
{
    const double barHeight = device::profile().screen.height() <= 480 ? 54 : 96;
    auto &photo = view().add(make<ui::ImageView>(view().bounds().adjusted(0, 0, 0, -barHeight), image_));
    photo.setFit(ui::ImageView::Whole);
    photo.setResizing(ui::FlexibleHeight);

    const QRectF barFrame(0, photo.height(), view().width(), barHeight);
    auto &bar = view().add(make<ui::ImageView>(barFrame, previewBarGround(barFrame.size())));
    bar.setResizing(ui::FlexibleTop);
    bar.setInteractive(true);
    addLabel(bar, { 110, (barHeight - 40) / 2, 100, 40 }, "预览", 17, Palette::white, Qt::AlignHCenter);

    const auto addButton = [&](double x, const QString &title, const char *ground, QColor color, Action<> then) {
        const auto tapped = [this, then] {
            leave(ui::Animated::No);
            then();
        };
        auto &button = bar.add(make<ui::Button>(QRectF(x, (barHeight - 37) / 2, 62, 37), title, 17));
        button.setBackgroundImage(ground);
        button.setTitleColor(color);
        button.on(ui::Tapped, { this, tapped });
        return &button;
    };
    const QString again = source_ == device::PhotoSource::Camera ? "重拍" : "重选";
    ui::Keys::setRole(*addButton(9, again, "zhaoxiang_l_btn", Palette::grey(220), retake_), ui::Keys::Role::Cancel);
    ui::Keys::setRole(*addButton(249, "使用", "zhaoxiang_r_btn", Palette::grey(25), use_), ui::Keys::Role::Confirm);
}
