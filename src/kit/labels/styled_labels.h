#pragma once

#include "kit/palette.h"
#include "ui/views/label.h"

// The shop's standard labels, and the room that a text needs.
namespace UIFactory {

Ref<ui::Label> commonUILabelWithTitle(const QString &title, QRectF frame, QColor textColor = Palette::ink,
    Qt::Alignment alignment = Qt::AlignLeft, const ui::Font &font = 17);
// Spare. Its text begins at the top.
Ref<ui::Label> getVerticallyAlignedLabelWithTitle(
    const QString &title, QRectF frame, int numberOfLines, const ui::Font &font);

// Of a text with the margins that a field of many lines keeps around it. 0 without a text.
double GetTextViewHeightForString(const QString &text, const ui::Font &font, double width);

}
