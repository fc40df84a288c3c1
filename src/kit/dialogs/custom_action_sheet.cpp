/*
 * Puts a panel just below the window's lower edge and slides it up over a dimmed window when
 * shown. Both bar buttons, and the action handed to the window's cover(), end in one closing path,
 * which runs the chosen action and then lets the panel sink. The view leaves the window when that
 * animation has finished, so it can be shown again while it is still sinking.
 */
#include "kit/dialogs/custom_action_sheet.h"

#include "kit/controls/toolbar.h"
#include "kit/palette.h"
#include "ui/controls/button.h"
#include "ui/touch/keys.h"
#include "ui/views/label.h"
#include "ui/views/window.h"

static constexpr double BarHeight = 44;
static constexpr double ButtonWidth = 60;
static constexpr QColor Dimmed = Palette::grey(0, 102);

CustomActionSheet::CustomActionSheet(double height, const QString &title, Action<> done, Action<> cancelled)
    : Overlay(ui::window().bounds())
    , cancelled_(std::move(cancelled))
    , panel_(make<View>(QRectF(0, bounds().bottom(), width(), height)))
    , toolBar_(make<Toolbar>(QRectF(0, 0, width(), BarHeight)))
    , toolView_(make<View>(QRectF(0, BarHeight, width(), height - BarHeight)))
{
    add(panel_);
    panel_->add(toolBar_);
    panel_->add(toolView_).setBackground(Palette::pale);

    // In a window 320 wide the title gets 60 to 260, and the right button begins at 260.
    const QRectF betweenButtons = toolBar_->bounds().adjusted(ButtonWidth, 0, -ButtonWidth, 0);
    toolBar_->add(make<ui::Label>(betweenButtons, title, ui::bold(14), Palette::white)).setAlignment(Qt::AlignCenter);
    // Takes the member, because the parameter of nearly the same name was moved from above.
    ui::Keys::setRole(addBarButton("取消", 0, cancelled_), ui::Keys::Role::Cancel);
    ui::Keys::setRole(addBarButton("完成", betweenButtons.right(), done), ui::Keys::Role::Confirm);
}

void CustomActionSheet::show()
{
    ui::window().endEditing();
    isOpen_ = true;
    ui::window().cover(Ref<View>(this), { this, [this] { close(cancelled_); } });
    ui::animate(FadeSeconds, [this] {
        setBackground(Dimmed);
        panel_->setY(height() - panel_->height());
    });
}

ui::Button &CustomActionSheet::addBarButton(const QString &title, double x, const Action<> &action)
{
    ui::Button &button = toolBar_->add(make<ui::Button>(QRectF(x, 0, ButtonWidth, BarHeight), title, 16));
    button.setTitleColor(Palette::soft, ui::Highlighted);
    button.on(ui::Tapped, { this, [this, action] { close(action); } });
    return button;
}

void CustomActionSheet::close(const Action<> &action)
{
    // The first answer wins: a second tap during the fade, or an action that leads back here,
    // finds the flag down and runs nothing.
    if (!std::exchange(isOpen_, false))
        return;
    action();
    const auto sink = [this] {
        setBackground(Palette::clear);
        panel_->setY(height());
    };
    const auto leave = [this](bool finished) {
        if (finished) // Else it was shown again meanwhile.
            removeFromSuperview();
    };
    ui::animate(FadeSeconds, sink, { .done = { this, leave } });
}
