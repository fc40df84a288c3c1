#pragma once

#include <QPainterPath>

namespace artwork {

// The outlines of a line of text or an icon. The origin is its left end, at the height of its middle.
struct Lettering {
    QPainterPath outline;
    double width;
};

Lettering textLettering(const QString &words, double size, bool isBold);
Lettering iconLettering(const QString &glyph, double size);

}
