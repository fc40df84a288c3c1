#pragma once

#include "base/clock.h"
#include "ui/views/view.h"

// Snowy hills along its top edge, from under which flakes fall. The first touch closes it.
class VLSnowView : public ui::View {
public:
    VLSnowView(QRectF frame, Action<> didClose); // Called once. Taking the view away is left to it.

    void fire(); // It closes by itself after ten seconds.
    void stopFire();
    void addFlake(); // The owner decides how thickly it snows.

private:
    void touchBegan(const ui::Touch &) override { close(); }
    void close();

    const Action<> didClose_;
    Timer disappearTimer_;
    double rotationSign_ = 1;
    bool isAlive_ = true;
};
