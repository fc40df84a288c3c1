/*
 * Stacks the pictures of the panel and runs the timers that flash the lights and wave the hand.
 * The constructor only builds the layers; the timers start and stop in didChangeWindow.
 */
#include "features/shake/hand_panel.h"

#include "ui/views/animation.h"

#include <numbers>

HandPanel::HandPanel(bool isTall)
    : Control({ 55, isTall ? 118.0 : 83.0, 210, 210 })
{
    add(make<ui::ImageView>(QRectF(20, 20, 170, 170), "shake_hand_white_bg"));
    add(hand_).setFrame({ 71, isTall ? 116.0 : 114.0, 66.5, 136.8 });
    hand_->setAnchor({ 0.5, 1 }); // It rises by half its height, and turns about its foot.
    add(make<ui::ImageView>(bounds(), "shake_hand_special_bg"));
    add(lightOne_);
    add(lightTwo_).setHidden(true);
}

// Out of sight it wakes nobody.
void HandPanel::didChangeWindow()
{
    // Stopped in either case, so a change of window starts the rhythm afresh.
    for (Timer *const timer : { &flashTimer_, &firstWaveTimer_, &handAnimationTimer_ })
        timer->stop();
    if (!isInWindow())
        return;
    flashTimer_.every(0.3, { this, &HandPanel::flashLights });
    // The first wave comes after 0.7 seconds, the next ones at 5, 10 and so on.
    firstWaveTimer_.once(0.7, { this, &HandPanel::playHandShakeAnimation });
    handAnimationTimer_.every(5, { this, &HandPanel::playHandShakeAnimation });
}

void HandPanel::flashLights()
{
    // The second line reads what the first has just set, so exactly one light shows after each
    // call.
    lightOne_->setHidden(lightTwo_->isHidden());
    lightTwo_->setHidden(!lightOne_->isHidden());
}

void HandPanel::playHandShakeAnimation()
{
    using std::numbers::pi;
    ui::play(*hand_, "wave",
        { .property = ui::Property::Turn, .values = { 0, 0.08 * pi, -0.1 * pi, 0.04 * pi, 0 }, .seconds = 0.5 });
}
