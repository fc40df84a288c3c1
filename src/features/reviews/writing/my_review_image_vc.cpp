/*
 * Fills the screen with one photo above a bar, which has a back button on the left and, depending
 * on the type, a delete or a save button on the right. Deleting runs the action from
 * setRemoveBlock() and leaves; saving asks in a sheet first, reports the outcome and stays. The
 * address in img_b_ is read just once, when the view loads, so it has to be set before that.
 */
#include "features/reviews/writing/my_review_image_vc.h"

#include "core/images/web_image_engine.h"
#include "device/photos.h"
#include "features/reviews/review_parts.h"
#include "kit/dialogs/action_sheet.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/touch/keys.h"
#include "ui/views/image_view.h"
#include "ui/views/window.h"

static constexpr double PhotoBarHeight = 44;

VLMyReviewImageVC::VLMyReviewImageVC(Type type, const ui::Image &image)
    : type_(type)
    , image_(image)
{
    setHidesTabBarWhenViewWillAppear(*this);
}

void VLMyReviewImageVC::viewDidLoad()
{
    view().setBackground(Palette::page);
    // Leaves out the status bar above and the 44 points of the button bar below, so that neither
    // covers the picture.
    const QRectF area = view().bounds().adjusted(0, ui::StatusBar::Height, 0, -PhotoBarHeight);
    auto &picture = view().add(make<ui::ImageView>(area, image_));
    picture.setResizing(ui::FlexibleSize);
    picture.setBackground(Palette::black);
    picture.setFit(ui::ImageView::Whole);
    if (!img_b_.isEmpty())
        setImageWithUrl(picture, img_b_, { .placeholder = image_ });
    addBottomBar();
}

void VLMyReviewImageVC::addBottomBar()
{
    constexpr QSizeF ButtonSize(50, PhotoBarHeight);
    constexpr double Edge = 10;
    auto &bar = view().add(make<ui::View>(QRectF(0, view().height() - PhotoBarHeight, view().width(), PhotoBarHeight)));
    bar.setResizing(ui::FlexibleTop);
    bar.setBackground(Palette::white);
    UIFactory::addLine(bar, 0);

    auto &back = bar.add(make<ui::Button>(QRectF({ Edge, 0 }, ButtonSize)));
    back.setImage("nav_back");
    back.setImage("nav_backon", ui::Highlighted);
    ui::Keys::setRole(back, ui::Keys::Role::Cancel);
    back.on(ui::Tapped, { this, [this] { leave(); } });

    const bool saves = type_ == Type::Save;
    // On a bar 320 wide the button starts at 320 - 10 - 50 = 260, as far from its edge as the back
    // button is from the other.
    const QRectF rightFrame({ bar.width() - Edge - ButtonSize.width(), 0 }, ButtonSize);
    auto &right = bar.add(make<ui::Button>(rightFrame, saves ? "保存" : "删除", 14));
    right.setTitleColor(Palette::ink);
    right.setTitleColor(Palette::teal, ui::Highlighted);
    right.on(ui::Tapped, { this, saves ? &VLMyReviewImageVC::offerToSave : &VLMyReviewImageVC::deleteImage });
}

void VLMyReviewImageVC::deleteImage()
{
    // Empties remove_ before the call, so a block that was set runs at most once. The temporary
    // keeps it alive until it returns.
    std::exchange(remove_, {})();
    leave();
}

void VLMyReviewImageVC::offerToSave()
{
    // Runs when the entry of the sheet is chosen, not when the button is tapped; imageDidSave()
    // hears the result.
    const auto save = [this] { device::savePhoto(image_, { this, &VLMyReviewImageVC::imageDidSave }); };
    VLActionSheet::callWithTitle({}, { { "保存到相册", { this, save } } });
}

void VLMyReviewImageVC::imageDidSave(bool isSaved)
{
    if (isSaved)
        VLToast::showToast("图片保存成功");
    else
        showPhotoSavingFailure();
}
