#pragma once

#include "features/orders/order_rules.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"

// What all order screens are made of.
namespace OrderStyle {

inline constexpr double Width = 320;
inline constexpr double Margin = 15;
inline constexpr double InnerWidth = Width - 2 * Margin;
inline constexpr QColor Notice { 255, 253, 228 }; // The ground of the band at the top of a screen.

QString titleOf(OrderButton button);
Ref<ui::Button> redButton(const QString &title, QRectF frame = {});
Ref<ui::Button> framedButton(const QString &title, QColor titleColor, QColor frameColor, QRectF frame = {});

ui::View &addArrow(ui::View &host, double right); // Halfway down, ending at that x.

ui::StyledText captioned(const QString &caption, const QString &redAmount, const ui::Font &font);

}
