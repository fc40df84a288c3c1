#pragma once

#include "ui/controls/control.h"

// A hint about the magazines over a whole screen. It fades in, and a tap sends it away.
class IntroductionView : public ui::Control {
public:
    static void showYourself(ui::View &host);

    explicit IntroductionView(QRectF frame);

private:
    void didTap(QPointF) override;
};
