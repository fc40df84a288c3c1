#pragma once

#include "ui/controls/button.h"

// What the buy bar and the panels for variants and gifts are made of.

Ref<ui::Button> makeBuyButton(QRectF frame, const QString &title, QColor color, const Action<> &tapped);

// A panel that slides in from the right.
namespace BuyingPanel {

inline constexpr double Width = 270;
inline constexpr double Margin = 15;
inline constexpr double ContentWidth = Width - 2 * Margin;
inline constexpr double FootHeight = 49;
inline constexpr QRectF FootButtonFrame { Margin, 7, ContentWidth, 35 };

QRectF frame();
void addCloseButton(ui::View &panel);
ui::View &addFoot(ui::View &panel); // The bar at the bottom, for the main button.

}
