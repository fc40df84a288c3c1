#pragma once

#include <QImage>

#include <bit>
#include <vector>

namespace ui {

// Mixes numbers into a key of 64 bits: so many that two looks never meet by chance.
class Key {
public:
    template <class... Parts>
    explicit Key(const Parts &...parts)
    {
        (add(parts), ...);
    }

    Key &add(std::integral auto number)
    {
        value_ = (value_ ^ quint64(number)) * 0x9e3779b97f4a7c15;
        value_ = (value_ ^ value_ >> 32) * 0xd6e8feb86659fd93;
        value_ ^= value_ >> 29;
        return *this;
    }
    Key &add(double number) { return add(std::bit_cast<quint64>(number)); }
    Key &add(QSize size) { return add(quint64(uint(size.width())) << 32 | uint(size.height())); }
    Key &add(QRect rect) { return add(QSize(rect.x(), rect.y())).add(rect.size()); }

    operator quint64() const { return value_; }

private:
    quint64 value_ = 0x243f6a8885a308d3;
};

// One entry of the flat list that a view tree becomes: a plain fill, or a copy of a picture. In whole pixels.
struct Item {
    QRect visible;
    QRgb color = 0; // Of a fill.
    QImage picture = {};
    QPoint place = {}; // Of the picture's top left corner.
    quint64 look = 0; // Equal for equal pictures.
    int alpha = 255;

    bool isOpaqueFill() const { return qAlpha(color) == 255 && alpha == 255; }

    // Equal for items that put the same pixels at the same distance from `origin`.
    quint64 signature(QPoint origin = {}) const
    {
        const QPoint crop = look ? visible.topLeft() - place : QPoint();
        return Key(visible.translated(-origin), quint64(color) << 8 | alpha, look, QSize(crop.x(), crop.y()));
    }
};

using Items = std::vector<Item>; // From the bottom up.

// Replaces what `area` held by the items.
void paintItems(QPainter &painter, const Items &items, QRect area);

}
