#pragma once

#include "ui/views/parts/item.h"

// The parts of a view's box, as items. All lengths are pixels; equal shapes share one kept picture.
namespace ui::Shapes {

void addFill(Items &items, QRect clip, QRect box, QColor color, double radius = 0);
void addBorder(Items &items, QRect clip, QRect box, QColor color, int width, double radius);
void addShadow(Items &items, QRect clip, QRect box, double opacity, double blur, double radius);

void cutCorners(QPainter &painter, QRect box, double radius); // Erases what lies outside the rounding.

}
