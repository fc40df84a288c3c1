/*
 * Turns a large wheel under a fixed ground picture, following the finger or the mouse's wheel.
 * Both kinds of input choose a neighbouring page and end in turnTo, which animates showTurn to its
 * end and lets didTurn swap the ground. index_ is the page that the wheel rests on or is heading
 * for. Blurred grounds are made in the background and cover the swap once they are ready.
 */
#include "app/opening/wheel_view.h"

#include "device/profile.h"
#include "kit/palette.h"
#include "ui/touch/gesture.h"
#include "ui/touch/keys.h"
#include "ui/views/animation.h"

#include <numbers>

// One colour per page. LastPage follows from the length, here 3, so a new entry also calls for
// numbered pictures.
static constexpr QColor PageColors[] = { { 153, 213, 191 }, { 137, 87, 161 }, { 56, 177, 222 }, { 67, 42, 137 } };
static constexpr int LastPage = std::size(PageColors) - 1;
static constexpr int LeastMegabytesForBlur = 501;

static ui::Image backgroundOf(int page)
{
    return QString("VLWheelBg_%1").arg(page);
}

// Halfway between the first two page colours lies 145, 150, 176.
static QColor between(QColor from, QColor to, double share)
{
    const auto mix = [share](int one, int other) { return qRound(std::lerp(one, other, share)); };
    return { mix(from.red(), to.red()), mix(from.green(), to.green()), mix(from.blue(), to.blue()) };
}

VLWheelView::VLWheelView(QRectF frame, Action<> finished)
    : View(frame)
{
    setBackground(Palette::white);
    setClips(true);
    add(background_).setImage(backgroundOf(0));
    add(blur_);
    add(mask_).setImage("VLWheelBgMask_0");

    // Centres the wheel: a width of 320 gives 160 - 610.25 = -450.25 for its left edge.
    auto &content = add(make<View>(wheel_->frame().translated(width() / 2 - Radius, height() - 518)));
    content.add(circle_).setRadius(circle_->width() / 2);
    content.add(wheel_);
    ui::addPan(*this, { this, &VLWheelView::didPan });

    add(enterPicture_);
    add(skipButton_).on(ui::Tapped, { this, [finished] { finished(); } });
    ui::Keys::setRole(*skipButton_, ui::Keys::Role::Confirm);
    setExitAlpha(0);
    showTurn(0, 0);
    prepareBlur();
}

void VLWheelView::prepareBlur()
{
    // Below the limit blurArr_ stays empty, and turns go on without a blur.
    if (device::profile().megabytes < LeastMegabytesForBlur)
        return;
    const auto blurAll = [] {
        QList<ui::Image> pictures;
        for (int page = 0; page <= LastPage; ++page)
            pictures += backgroundOf(page).blurred(10, colorWithHex(0xffffff, 0.3), 1.8);
        return pictures;
    };
    inBackground(blurAll, { this, [this](const QList<ui::Image> &pictures) {
                               blurArr_ = pictures;
                               // The page may have changed while the pictures were made, so index_
                               // is read now.
                               blur_->setImage(blurArr_[index_]);
                           } });
}

void VLWheelView::didPan(ui::PanGesture &pan)
{
    const double travel = pan.translation().x();
    // Leftwards means forwards. At either end the clamp gives the current page back: on page 0 a
    // pull to the right leads to 0.
    const int towards = std::clamp(index_ + (travel < 0 ? 1 : -1), 0, LastPage);
    // How far the finger went doesn't count here, just the direction at the end.
    if (pan.state() == ui::Gesture::Ended || pan.state() == ui::Gesture::Cancelled)
        return turnTo(towards);
    if (towards != index_)
        setExitAlpha(0);
    // A travel of 122.05 is a share of 0.2. Against an end the share is 0 and the wheel stands
    // still.
    showTurn(towards, towards == index_ ? 0 : std::min(std::abs(travel) / Radius, 1.0));
}

void VLWheelView::wheelDidTurn(QPointF, QPointF distance, ui::Finger::Wheel)
{
    // The time is renewed by every step, also by one that turns nothing, so a long burst turns one
    // page and the gap counts from its last step.
    if (Clock::now() - std::exchange(lastWheelStep_, Clock::now()) >= BurstGap)
        turnTo(std::clamp(index_ + (distance.x() + distance.y() < 0 ? 1 : -1), 0, LastPage));
}

void VLWheelView::showTurn(int towards, double share)
{
    // Fully blurred after a third of the way.
    blur_->setAlpha(std::min(3 * share, 1.0));
    circle_->setBackground(between(PageColors[index_], PageColors[towards], share));
    // Halfway from page 1 to page 2 the wheel stands at minus three eighths of a full turn.
    wheel_->setTransform({ .turn = -std::numbers::pi / 2 * std::lerp(index_, towards, share) });
}

void VLWheelView::turnTo(int index)
{
    // No page to turn to, but the drag may have hidden the way out on its way, so it is restored.
    if (index == index_)
        return ui::animate(0.2, [this] { setExitAlpha(index_ == LastPage); });
    ui::animate(0.5, [&] { showTurn(index, 1); }, { .done = { this, &VLWheelView::didTurn } });
    // Set at once, so a swipe during the animation counts from the new page.
    index_ = index;
}

// Also when the next swipe has cut the turn short: the ground must be that of the page.
void VLWheelView::didTurn(bool finished)
{
    background_->setImage(backgroundOf(index_));
    mask_->setImage(QString("VLWheelBgMask_%1").arg(index_));
    // value() gives an empty picture while the blurred ones are missing, where an index would be
    // out of range.
    blur_->setImage(blurArr_.value(index_));
    // The newer swipe now controls the alphas.
    if (!finished)
        return;
    // The blur goes and the new ground fades in from the white behind it.
    blur_->setAlpha(0);
    background_->setAlpha(0);
    ui::animate(0.2, [this] {
        background_->setAlpha(1);
        setExitAlpha(index_ == LastPage);
    });
}

void VLWheelView::setExitAlpha(double alpha)
{
    enterPicture_->setAlpha(alpha);
    skipButton_->setAlpha(alpha);
}
