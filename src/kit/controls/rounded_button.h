#pragma once

#include "ui/controls/button.h"

struct RoundedLook {
    QColor ground;
    QColor pressed = {}; // May be left invalid.
    double fontSize = 14;
    double radius = 3;
};

// White words on a plain colour, which turns grey while the button is disabled.
Ref<ui::Button> roundedButton(QRectF frame, const QString &title, const RoundedLook &look);
