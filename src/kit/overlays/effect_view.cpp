/*
 * Covers the window with a blurred still of itself under a thin dark layer. The still is taken
 * while the view is being made, before it is put on the window, so the effect is not in its own
 * picture, and what changes behind it later doesn't show.
 */
#include "kit/overlays/effect_view.h"

#include "kit/palette.h"
#include "ui/views/image_view.h"
#include "ui/views/window.h"

static constexpr double FullStrength = 0.97;

static ui::Image blurredWindow()
{
    constexpr double Radius = 14;
    constexpr double Saturation = 1.4;
    return ui::window().snapshot().blurred(Radius, colorWithHex(0xFFFFFF, 0.3), Saturation);
}

Ref<VLEffectView> VLEffectView::showEffect()
{
    const auto effect = make<VLEffectView>();
    fadeIn(ui::window().cover(effect, {})); // It goes with what lies on it.
    return effect;
}

VLEffectView::VLEffectView()
    : Overlay(ui::window().bounds())
    , blur_(make<ui::ImageView>(bounds(), blurredWindow()))
{
    add(blur_).setAlpha(FullStrength);
    add(make<ui::View>(bounds())).setBackground(colorWithHex(0, 0.1));
}

void VLEffectView::closeEffect()
{
    fadeAway(*this);
}

void VLEffectView::fixEffectByPercent(double share)
{
    // Half a share gives an alpha of 0.485. The dark layer keeps its strength.
    blur_->setAlpha(share * FullStrength);
}
