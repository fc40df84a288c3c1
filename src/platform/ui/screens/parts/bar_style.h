#pragma once

#include <QColor>

// What the navigation bar, the tab bar and the status bar have in common.
namespace ui::BarStyle {

inline constexpr QColor Ground { 250, 250, 250 };
inline constexpr QColor Line { 200, 200, 200 };
inline constexpr QColor Ink { 50, 50, 50 };
inline constexpr double LineWidth = 0.5;
inline constexpr double FontSize = 16;

}
