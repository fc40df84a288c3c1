#pragma once

#include <QBrush>

namespace artwork {

QColor colorFrom(const QString &word, const QString &family); // "red", "#ffe0a0", "$a", each also with "/40".
QBrush fillFrom(const QString &word, const QString &family, QRectF shape); // A colour, "a>b", "a~b" or "-".

}
