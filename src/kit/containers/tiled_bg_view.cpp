/*
 * Paints the bounds with a brush made from the picture.
 */
#include "kit/containers/tiled_bg_view.h"

#include <QPainter>

void VLTiledBgView::setTiledImg(const ui::Image &image)
{
    tiledImg_ = image;
    requestPaint();
}

void VLTiledBgView::paint(QPainter &painter, QSizeF size)
{
    if (!tiledImg_)
        return;
    QImage pixels = tiledImg_.pixels();
    // The brush then counts in raw pixels and the transform alone applies the scale: 40 pixels at
    // scale 2 repeat every 20 units.
    pixels.setDevicePixelRatio(1);
    QBrush pattern(pixels);
    pattern.setTransform(QTransform::fromScale(1 / tiledImg_.scale(), 1 / tiledImg_.scale()));
    painter.fillRect(QRectF({}, size), pattern);
}
