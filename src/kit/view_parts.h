#pragma once

#include "kit/palette.h"
#include "ui/views/label.h"

// The plain parts of a view, each made and added in one step.

// The part takes all of the host's room, from now on.
void fillWith(ui::View &host, const Ref<ui::View> &part);

ui::Label &addLabel(ui::View &host, QRectF frame, const QString &text, const ui::Font &font,
    QColor color = Palette::ink, Qt::Alignment alignment = Qt::AlignLeft);

// A line, a bar or a dot. It takes no touches.
ui::View &addBox(ui::View &host, QRectF frame, QColor color);

namespace UIFactory {

double screenHeight(); // What lies below the status bar: 548 or 460.

// A separator as wide as the window that ends at `y`. At 0 it begins there; AtBottom is the view's lower edge.
inline constexpr double AtBottom = -1;
ui::View &addLine(ui::View &view, double y);
ui::View &addLine2(ui::View &view, double y); // Dark, and 2 points thick.

Ref<ui::View> grayTableBackgroundView(); // Spare.

}
