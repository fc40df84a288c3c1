#pragma once

#include "ui/views/view.h"

// A bubble over the window that points at something. There is one at most; any touch beside it closes it.
namespace ui {

enum class TipSide { Above, Below };

void showTip(const Ref<View> &content, QColor color, QPointF inWindow, TipSide side);
void showCopyMenu(const QString &text, QPointF inWindow); // Its "拷贝" puts the text on the desktop's clipboard.
void closeTip();

}
