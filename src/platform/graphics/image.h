#pragma once

#include <QColor>
#include <QImage>

namespace graphics {

// A picture, or none. Copies share their pixels. Works on any thread.
class Image {
public:
    Image() = default;
    Image(const char *name)
        : Image(QString::fromUtf8(name))
    {
    }
    Image(const QString &name); // A picture of the program, with or without ".png".
    explicit Image(const QImage &pixels, double scale = 1);

    static Image decode(const QByteArray &bytes); // Whatever the format.
    static Image solid(QColor color, QSizeF size = { 1, 1 });

    explicit operator bool() const;
    QSizeF size() const; // In points: pixels divided by the scale.
    double scale() const;
    QImage pixels() const;

    Image stretching(int left, int top) const; // Only the point behind each cap stretches.
    Image cropped(QRect pixels) const;
    Image resized(QSizeF size) const;
    Image mirrored() const;
    Image blurred(double radius, QColor tint, double saturation) const;

    QByteArray png() const;
    QByteArray jpeg(double quality) const; // 0 to 1.
};

}
