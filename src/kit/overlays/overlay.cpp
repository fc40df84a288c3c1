/*
 * Tells a tap from a drag by how far the finger is from its starting point when it lifts, and
 * fades views in and out.
 */
#include "kit/overlays/overlay.h"

#include "ui/touch/gesture.h"
#include "ui/views/animation.h"

#include <QLineF>

void Overlay::touchBegan(const ui::Touch &touch)
{
    // In window coordinates, so that an overlay that moves under the finger doesn't change the
    // distance.
    pressedAt_ = touch.inWindow();
}

void Overlay::touchEnded(const ui::Touch &touch)
{
    if (QLineF(pressedAt_, touch.inWindow()).length() < ui::Gesture::Slop)
        didTap(touch.in(*this));
}

bool Overlay::keepsTouchFrom(const ui::Gesture &gesture) const
{
    return dynamic_cast<const ui::TapGesture *>(&gesture);
}

void fadeIn(ui::View &view, double seconds)
{
    ui::withoutAnimation([&] { view.setAlpha(0); });
    ui::animate(seconds, [&] { view.setAlpha(1); }, { .curve = ui::Curve::EaseOut });
}

void fadeAway(ui::View &view, double seconds)
{
    // Runs when the fade is done, since a view removed earlier would vanish at once.
    const Action<bool> remove { &view, &ui::View::removeFromSuperview };
    ui::animate(seconds, [&] { view.setAlpha(0); }, { .curve = ui::Curve::EaseOut, .done = remove });
}
