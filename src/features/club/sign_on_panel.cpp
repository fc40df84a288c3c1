/*
 * Draws three rows under a header and leaves the state to a SignOn that is passed in at each
 * show(). The animation switches the first row off and does not switch it on again itself: the
 * callback it runs at the end has to lead to show().
 */
#include "features/club/sign_on_panel.h"

#include "features/club/club_parts.h"
#include "features/club/sign_on.h"
#include "kit/view_parts.h"
#include "ui/views/animation.h"

SignOnPanel::SignOnPanel(const Actions &actions)
    : View({ 0, 0, Club::PanelWidth, UIFactory::screenHeight() })
{
    setBackground(Palette::white);
    setRadius(5);
    setClips(true);
    Club::addPanelHeader(*this, "福利社", 15);
    // Kept, unlike the other two rows, because show() switches it on and off.
    signOnRow_ = &addRow(44, 93, signOnLabel_, actions.signOn);
    addRow(93, 139, make<ui::Label>(QRectF(), "我的任务"), actions.myTasks);
    addRow(139, 189, yuanbaoLabel_, actions.myYuanbao);
}

ui::Button &SignOnPanel::addRow(double top, double bottom, const Ref<ui::Label> &label, const Action<> &tapped)
{
    ui::Button &row = add(make<ui::Button>(QRectF(0, top, width(), bottom - top)));
    row.setBackgroundImage(ui::Image::solid(Palette::grey(0, 51)), ui::Highlighted);
    row.on(ui::Tapped, { this, [tapped] { tapped(); } });
    row.add(label).setFrame({ 15, 0, 220, row.height() });
    label->setFont(14);
    label->setTextColor(Palette::ink);
    Club::addArrow(row, { 250, row.height() / 2 });
    addBox(row, { 0, row.height() - 0.5, width(), 0.5 }, Palette::line);
    return row;
}

void SignOnPanel::show(const SignOn &signOn, bool isLoggedIn)
{
    signOnLabel_->setText(signOn.signOnText(14));
    yuanbaoLabel_->setText(signOn.yuanbaoText(14));
    const bool awaitsFirstState = !signOn.latestState() && signOn.isStateUnderWay();
    // A guest can always tap, since the tap leads to the login. A customer cannot once signed on,
    // nor while the first state is loading; if that load fails, the row works again.
    signOnRow_->setEnabled(!isLoggedIn || !(signOn.isSignedOn() || awaitsFirstState));
}

void SignOnPanel::startSignonAnimation(const QString &reward, Action<> landed)
{
    signOnRow_->setEnabled(false);
    ui::Label &label = addLabel(*this, { 0, 0, 50, 25 }, reward, ui::bold(14), Palette::orange, Qt::AlignHCenter);
    // The flight goes from y 64, inside the first row (44 to 93), to y 148 in the third (139 to
    // 189).
    label.setPosition({ 100, 64 });
    const auto fly = [&label] {
        label.setPosition({ 105, 148 });
        label.setAlpha(0);
    };
    const auto land = [&label, landed] {
        label.removeFromSuperview();
        landed();
    };
    ui::animate(1.5, fly, { .curve = ui::Curve::EaseIn, .done = { &label, land } });
}
