#pragma once

#include "base/clock.h"
#include "ui/controls/control.h"
#include "ui/views/image_view.h"

// The hand with the phone, which waves now and then, in a ring of flashing lights.
class HandPanel : public ui::Control {
public:
    explicit HandPanel(bool isTall);

private:
    void didChangeWindow() override;
    void flashLights();
    void playHandShakeAnimation();

    const Ref<ui::ImageView> hand_ = make<ui::ImageView>(QRectF(), "shake_AnimateElements_Hand");
    const Ref<ui::ImageView> lightOne_ = make<ui::ImageView>(bounds(), "shake_flash_light_one");
    const Ref<ui::ImageView> lightTwo_ = make<ui::ImageView>(bounds(), "shake_flash_light_two");
    Timer flashTimer_, firstWaveTimer_, handAnimationTimer_;
};
