#pragma once

#include <QColor>
#include <QImage>

namespace graphics {

// Nearly a Gaussian blur whose standard deviation is `radius` pixels. The edge pixels count as going on outside.
QImage blur(const QImage &pixels, double radius);

// As behind frosted glass: blurred, saturated (1 keeps the colours), and covered with the tint if it is valid.
QImage frosted(const QImage &pixels, double radius, QColor tint, double saturation);

}
