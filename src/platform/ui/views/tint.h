#pragma once

#include <QColor>

namespace ui {

// The colour of the layer's own accents: caret, selection, main key, alert buttons, progress. Blue at first.
QColor tint();
void setTint(QColor color); // At launch: what has been painted keeps its colour.

}
