#pragma once

#include "kit/palette.h"
#include "ui/label.h"

// The plain parts of a view, each made and added in one step.

// The part takes all of the host's room, from now on.
void fillWith(ui::View &host, const Ref<ui::View> &part);

ui::Label &addLabel(ui::View &host, QRectF frame, const QString &text, const ui::Font &font,
    QColor color = Palette::ink, Qt::Alignment alignment = Qt::AlignLeft);

// A line, a bar or a dot. It takes no touches.
ui::View &addBox(ui::View &host, QRectF frame, QColor color);
