#pragma once

#include "kit/view_parts.h"
#include "ui/controls/button.h"

// What the settlement's screens are made of.
namespace SettlementStyle {

inline constexpr double ScreenWidth = 320;
inline constexpr QColor Vermilion { 255, 30, 0 }; // The red of the settlement screen itself.
inline constexpr QColor NoticeGround { 255, 253, 228 };
inline constexpr QColor PressedShade = Palette::grey(0, 51);

ui::StyledText marked(const QString &text, const QString &part, QColor color); // The part's first occurrence.
ui::StyledText markedWithin(const QString &before, const QString &part, const QString &after, QColor color);

ui::Label &addStyledLabel(ui::View &host, QRectF frame, const ui::StyledText &text, const ui::Font &font, QColor color,
    Qt::Alignment alignment = Qt::AlignLeft);

// As many lines as it needs, and just as high.
double paragraphHeight(const QString &text, const ui::Font &font, double width);
ui::Label &addParagraph(
    ui::View &host, QPointF origin, double width, const ui::StyledText &text, const ui::Font &font, QColor color);

void addArrow(ui::View &host, double left = 301); // Halfway down.

// A white strip with an arrow, which opens something.
ui::Button &addLinkStrip(ui::View &host, QRectF frame, Action<> tapped, QColor pressed = PressedShade);

}
