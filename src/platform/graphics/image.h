#pragma once

#include <QColor>
#include <QImage>

#include <functional>
#include <memory>

class QPainter;

namespace graphics {

// A picture, or none: pixels, or a drawing that is sharp at every scale. Copies are cheap. Works on any thread.
class Image {
public:
    // Fills the given size, in points from 0, 0. Runs on any thread.
    using Drawing = std::function<void(QPainter &, QSizeF)>;

    // How a drawing meets a size other than its own.
    enum class Growth {
        Scaled, // It is only ever asked for its own size.
        Redrawn, // It is asked for that size, so its corners and lines stay as they are. Needs no caps.
    };

    Image() = default;
    Image(const char *name)
        : Image(QString::fromUtf8(name))
    {
    }
    Image(const QString &name); // A picture of the program, with or without ".png".
    explicit Image(const QImage &pixels, double scale = 1);

    static Image decode(const QByteArray &bytes); // Whatever the format. None if it is broken, cut off or huge.
    // A picture of the customer's own, of any size. One that is larger than a square of that side is read smaller.
    static Image decodePhoto(const QByteArray &bytes, int side, Qt::AspectRatioMode fit = Qt::KeepAspectRatio);
    static Image solid(QColor color, QSizeF size = { 1, 1 });
    static Image drawn(QSizeF size, Drawing drawing, Growth growth = Growth::Scaled);

    // Is asked once for each name that it knows, before the files in "resources/images".
    static void setSource(std::function<Image(const QString &name)> source);

    explicit operator bool() const { return bool(content_); }
    bool operator==(const Image &other) const { return key() == other.key(); }
    size_t key() const; // Equal for copies, and for pictures of one name or colour with the same caps. 0 for none.

    QSizeF size() const; // In points: pixels divided by the scale.
    double scale() const; // 2 for a drawing.
    QImage pixels() const;

    void draw(QPainter &painter, QRectF frame) const; // Fills the frame.

    Image stretching(int left, int top) const; // Only the point behind each cap stretches. 0: no cap that way.
    Image cropped(QRect pixels) const;
    Image resized(QSizeF size) const; // Keeps the scale.
    Image mirrored() const; // Left becomes right.
    Image tinted(QColor color) const; // The colour laid over all that isn't transparent.
    Image blurred(double radius, QColor tint, double saturation) const; // Saturation 1 keeps the colours.

    QByteArray png() const;
    QByteArray jpeg(double quality) const; // 0 to 1. What is transparent becomes white.

private:
    struct Content;

    QImage render(QSizeF size, double scale) const;
    void drawBetweenCaps(QPainter &painter, QRectF frame) const;

    std::shared_ptr<const Content> content_;
    QPoint caps_;
};

}
