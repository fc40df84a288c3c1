#pragma once

#include <QImage>

#include <functional>

// Pictures that are costly to draw: texts, controls, rounded boxes, scaled images, groups. The oldest go first.
namespace ui::KeptPictures {

// The picture in `slot` if it has that look; else one that `draw` paints on transparent ground.
// Pictures that many views share use their look as their slot.
QImage get(quint64 slot, quint64 look, QSize size, const std::function<void(QPainter &)> &draw);

void drop(quint64 slot);
void clear();

}
