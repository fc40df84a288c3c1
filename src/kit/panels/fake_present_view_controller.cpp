/*
 * Imitates a modal sheet with a pushed screen: a snapshot of the window lies at the bottom, a
 * shade over it, and a sheet slides up on top. showFrom() takes the snapshot and pushes,
 * loadView() stacks the layers, and the first viewWillAppear() starts the rise. hide() lowers the
 * sheet and then pops the screen. The navigation bar is hidden meanwhile and put back when the
 * screen disappears.
 */
#include "kit/panels/fake_present_view_controller.h"

#include "kit/palette.h"
#include "ui/controls/button.h"
#include "ui/touch/keys.h"
#include "ui/views/image_view.h"
#include "ui/views/window.h"

static constexpr double SheetTop = 65;
static constexpr double SlideSeconds = 0.4;

void VLFakePresentViewController::showFrom(ui::ViewController &presenter)
{
    navigation_ = presenter.navigationController();
    if (!navigation_)
        return;
    // Taken before the push, while the window still shows the presenter.
    backdrop_ = ui::window().snapshot();
    // Not animated, as the backdrop looks just like what was there; only the sheet is seen to
    // move.
    presenter.push(this, ui::Animated::No);
}

void VLFakePresentViewController::hide()
{
    // The sheet's interactive flag also says that no closing is under way. Without this check a
    // second tap within the 0.4 seconds would leave twice.
    if (!sheet_->isInteractive())
        return;
    sheet_->setInteractive(false);
    shadow_->setEnabled(false);
    const Action<bool> pop { this, [this] { leave(ui::Animated::No); } };
    ui::animate(SlideSeconds, [this] { sheet_->setY(view().height()); }, { .done = pop });
}

void VLFakePresentViewController::loadView()
{
    view().setClips(true);
    view().add(make<ui::ImageView>(QRectF(), backdrop_));

    view().add(shadow_).setFrame(view().bounds());
    shadow_->setResizing(ui::FlexibleSize);
    shadow_->setBackground(colorWithHex(0, 0.2));
    shadow_->on(ui::Tapped, { this, &VLFakePresentViewController::hide });

    // Only the top edge moves: in a view 568 high the sheet is 503 high and ends at the bottom.
    view().add(sheet_).setFrame(view().bounds().adjusted(0, SheetTop, 0, 0));
    buildSheet();
}

void VLFakePresentViewController::buildSheet()
{
    sheet_->setResizing(ui::FlexibleSize);
    sheet_->setBackground(Palette::mist);

    auto &closeButton = sheet_->add(make<ui::Button>(QRectF(271, 6, 48, 17), "关闭", 14));
    closeButton.setTitleColor(Palette::slate);
    closeButton.on(ui::Tapped, { this, &VLFakePresentViewController::hide });
    ui::Keys::setRole(closeButton, ui::Keys::Role::Cancel);

    sheet_->add(titleLabel_).setFrame({ -4, 6, sheet_->width(), 17 });
    titleLabel_->setFont(15);
    titleLabel_->setTextColor(Palette::slate);
    titleLabel_->setAlignment(Qt::AlignHCenter);

    // The title ends at 6 + 17 = 23, so the content begins just below it.
    sheet_->add(content_).setFrame(sheet_->bounds().adjusted(0, 24, 0, 0));
    content_->setResizing(ui::FlexibleSize);
}

void VLFakePresentViewController::viewWillAppear()
{
    // Noted on the first appearance only. On a return from a screen pushed later, the bar would
    // show that screen's setting, not the presenter's.
    if (!hasRisen_)
        wasBarHidden_ = isBarHidden(); // As the presenter has left it.
    setBarHidden(true);
    if (!std::exchange(hasRisen_, true))
        return rise();
    // Undoes what hide() did, so that the sheet can be used and closed again.
    sheet_->setY(SheetTop); // It may have been lowered before.
    sheet_->setInteractive(true);
    shadow_->setEnabled(true);
}

void VLFakePresentViewController::viewWillDisappear()
{
    // Runs for a push as well as a pop; viewWillAppear() hides the bar again on the way back.
    if (ui::NavigationController *const navigation = navigation_.get())
        navigation->setBarHidden(wasBarHidden_);
}

void VLFakePresentViewController::rise()
{
    // The shade takes no taps until the sheet has arrived.
    shadow_->setEnabled(false);
    sheet_->setY(view().height());
    const Action<bool> enable { this, [this] { shadow_->setEnabled(true); } };
    ui::animate(SlideSeconds, [this] { sheet_->setY(SheetTop); }, { .done = enable });
}
