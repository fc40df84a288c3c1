/*
 * Turns boxes, borders and shadows into items for the flat list. Straight edges become plain
 * fills; rounded and soft ones become pictures from KeptPictures, with the look as the slot, so
 * that equal shapes share one. Radii are first limited to the whole box, then long boxes are
 * shortened around the clip, and the look is made from the result.
 */
#include "ui/views/parts/shapes.h"

#include "ui/views/parts/kept_pictures.h"

#include <QPainter>
#include <QPainterPath>

#include <cmath>

namespace ui::Shapes {

namespace {

enum Kind { RoundedFill, RoundedBorder, Shadow };

// A box of 100 by 20 allows a radius of at most 10.
double fitting(double radius, QSize size)
{
    return std::min(radius, std::min(size.width(), size.height()) / 2.0);
}

// Only the ends of a long box differ from its middle, so a shorter one looks the same inside the clip. `end` is how far
// an end makes itself felt. The length stays the same while the box scrolls, and so does its picture.
QRect shortened(QRect box, QRect clip, double end)
{
    constexpr int LongEnough = 2048;
    const int spare = int(std::ceil(end));
    const QRect needed = clip.adjusted(-spare, -spare, spare, spare);
    const QSize size = box.size().boundedTo(needed.size().expandedTo({ LongEnough, LongEnough }));
    // A box 10000 wide under a clip of 800 gets a picture 2048 wide. It is clamped into the box,
    // so a real end shows where the box ends, while a false one lies beyond the clip by at least
    // `end`.
    return { std::clamp(needed.x(), box.x(), box.x() + box.width() - size.width()),
        std::clamp(needed.y(), box.y(), box.y() + box.height() - size.height()), size.width(), size.height() };
}

// `look` has to cover size, colour and radius, as the kept picture is found by it alone.
QImage roundedFill(quint64 look, QSize size, QColor color, double radius)
{
    return KeptPictures::get(look, look, size, [&](QPainter &painter) {
        QPainterPath path;
        path.addRoundedRect(QRectF(QPointF(), size), radius, radius);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.fillPath(path, color);
    });
}

// The alpha of a blurred rounded box follows from the distance to its edge: no blurring needed.
QImage shadowPixels(QSize box, int margin, double radius)
{
    QImage pixels(box.grownBy({ margin, margin, margin, margin }), QImage::Format_Alpha8);
    for (int y = 0; y < pixels.height(); ++y) {
        uchar *line = pixels.scanLine(y);
        // Measured from the centre of the corner's circle, positive towards the edge. Only where
        // both directions are positive does the distance run round the corner.
        const double down = std::abs(y + 0.5 - pixels.height() / 2.0) - box.height() / 2.0 + radius;
        for (int x = 0; x < pixels.width(); ++x) {
            const double across = std::abs(x + 0.5 - pixels.width() / 2.0) - box.width() / 2.0 + radius;
            const double outside
                = (across > 0 && down > 0 ? std::hypot(across, down) : std::max(across, down)) - radius;
            // Falls from 1 at `margin` inside the edge through 0.5 on it to 0 at `margin` outside.
            // The next line smooths both ends: 0.75 becomes 0.84, an alpha of 215.
            const double cover = std::clamp(0.5 - outside / (2 * margin), 0.0, 1.0);
            line[x] = uchar(255 * cover * cover * (3 - 2 * cover));
        }
    }
    return pixels;
}

}

void addFill(Items &items, QRect clip, QRect box, QColor color, double radius)
{
    const QRect visible = box & clip;
    if (color.alpha() == 0 || visible.isEmpty())
        return;
    if (radius <= 0)
        return items.push_back({ visible, color.rgba() });

    radius = fitting(radius, box.size());
    box = shortened(box, clip, radius);
    const quint64 look = Key(int(RoundedFill), box.size(), color.rgba(), radius);
    items.push_back({ visible, 0, roundedFill(look, box.size(), color, radius), box.topLeft(), look });
}

void addBorder(Items &items, QRect clip, QRect box, QColor color, int width, double radius)
{
    const QRect inner = box.adjusted(width, width, -width, -width);
    // The border meets itself, as with a width of 3 on a box 6 wide, so all of it is filled.
    if (inner.isEmpty())
        return addFill(items, clip, box, color, radius);
    if (radius <= 0) {
        // Top and bottom take the full width and the sides only the height between, so no corner
        // is painted twice, which would show in a translucent colour.
        addFill(items, clip, { box.x(), box.y(), box.width(), width }, color);
        addFill(items, clip, { box.x(), inner.bottom() + 1, box.width(), width }, color);
        addFill(items, clip, { box.x(), inner.y(), width, inner.height() }, color);
        addFill(items, clip, { inner.right() + 1, inner.y(), width, inner.height() }, color);
        return;
    }
    if (!box.intersects(clip))
        return;

    radius = fitting(radius, box.size());
    box = shortened(box, clip, radius + width);
    const quint64 look = Key(int(RoundedBorder), box.size(), color.rgba(), width, radius);
    const QImage picture = KeptPictures::get(look, look, box.size(), [&](QPainter &painter) {
        const double innerRadius = std::max(0.0, radius - width);
        QPainterPath ring;
        // Under the path's default odd-even rule the second outline cuts the inside out of the
        // first. Its smaller radius keeps the ring equally thick round the corners.
        ring.addRoundedRect(QRectF(QPointF(), box.size()), radius, radius);
        ring.addRoundedRect(
            QRect(QPoint(), box.size()).adjusted(width, width, -width, -width), innerRadius, innerRadius);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.fillPath(ring, color);
    });
    items.push_back({ box & clip, 0, picture, box.topLeft(), look });
}

void addShadow(Items &items, QRect clip, QRect box, double opacity, double blur, double radius)
{
    // At least 1, because shadowPixels() divides by it.
    const int margin = std::max(1, qRound(2 * blur));
    const QMargins rim(margin, margin, margin, margin);
    if (box.isEmpty() || !(box + rim).intersects(clip))
        return;

    radius = fitting(std::max(radius, blur), box.size());
    box = shortened(box, clip, radius + margin);
    const QRect reach = box + rim;
    // Opacity isn't part of the look: it goes into the item's alpha, so a shadow that fades needs
    // no new picture.
    const quint64 look = Key(int(Shadow), box.size(), margin, radius);
    const QImage picture = KeptPictures::get(look, look, reach.size(),
        [&](QPainter &painter) { painter.drawImage(0, 0, shadowPixels(box.size(), margin, radius)); });
    items.push_back({ reach & clip, 0, picture, reach.topLeft(), look, qRound(255 * std::min(opacity, 1.0)) });
}

void cutCorners(QPainter &painter, QRect box, double radius)
{
    radius = fitting(radius, box.size());
    // Whole pixels, and at most half the box, so that the four squares never overlap.
    const int side = std::min({ int(std::ceil(radius)), box.width() / 2, box.height() / 2 });
    if (side == 0)
        return;
    const QSize size(2 * side, 2 * side);
    const QColor keep = Qt::black;
    const QImage mask = roundedFill(Key(int(RoundedFill), size, keep.rgba(), radius), size, keep, radius);

    // Multiplies what is already painted by the mask's alpha, so the mask's colour doesn't matter.
    // Both settings stay on the painter afterwards.
    painter.setOpacity(1);
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    for (const int right : { 0, 1 }) {
        for (const int lower : { 0, 1 }) {
            // With a side of 8 in a box 100 wide, the squares start at 0 and 92 and take the left
            // and right halves of a mask 16 wide. Pixels outside them stay untouched.
            const QPoint corner(right * (box.width() - side), lower * (box.height() - side));
            painter.drawImage(box.topLeft() + corner, mask, { right * side, lower * side, side, side });
        }
    }
}

}
