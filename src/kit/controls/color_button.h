#pragma once

#include "ui/controls/button.h"

// A button on a plain colour. `selColor` shows while it is pressed, selected or disabled. Either may be left invalid.
Ref<ui::Button> buttonWithColor(QColor color, QColor selColor);
