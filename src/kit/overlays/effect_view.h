#pragma once

#include "kit/overlays/overlay.h"

// A blurred, slightly darkened picture of the window, behind an alert, a sheet or a panel. Each of those has its own,
// so an alert that opens over a panel doesn't take the panel's away when it goes.
class VLEffectView : public Overlay {
public:
    static Ref<VLEffectView> showEffect(); // Takes the picture now, and fades in on top of the window.

    VLEffectView();

    void closeEffect(); // Fades out and leaves the window.
    void fixEffectByPercent(double share); // Of the blur's full strength, while a panel is dragged.

private:
    const Ref<ui::View> blur_;
};
