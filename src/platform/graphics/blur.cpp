/*
 * Blurs by averaging each pixel with its neighbours along the rows, three times in each direction,
 * which comes close to a Gaussian. Every pass also swaps rows and columns, so the same code serves
 * both directions. The frosted look does this on a shrunken picture, then adds saturation and tint
 * before enlarging it again.
 */
#include "graphics/blur.h"

#include <QPainter>

#include <algorithm>
#include <cmath>

namespace graphics {

namespace {

// A pixel with 16 bits for each channel, so that one addition sums all four.
quint64 spread(QRgb pixel)
{
    // From the lowest bits up: blue, red, green, alpha. average() puts them back in order.
    return (pixel & 0x00ff00ff) | quint64(pixel & 0xff00ff00) << 24;
}

QRgb average(quint64 sum, quint32 reciprocal)
{
    // Multiplies by 2^23 / count instead of dividing; 0x400000 is one half, for rounding. For
    // three pixels of 255, 765 * 2796202 gives 255 again.
    const auto channel = [&](int shift) { return ((quint32(sum >> shift) & 0xffff) * reciprocal + 0x400000) >> 23; };
    return channel(0) | channel(32) << 8 | channel(16) << 16 | channel(48) << 24;
}

// Averages along the rows and writes them as columns: two calls blur both ways and restore the shape.
QImage averageRowsIntoColumns(const QImage &source, int reach)
{
    QImage result(source.height(), source.width(), source.format());
    auto *const out = reinterpret_cast<QRgb *>(result.bits());
    const int width = source.width();
    const int height = source.height();
    const quint32 reciprocal = (1 << 23) / (2 * reach + 1);
    for (int y = 0; y < height; ++y) {
        const auto *const row = reinterpret_cast<const QRgb *>(source.constScanLine(y));
        const auto at = [&](int x) { return spread(row[std::clamp(x, 0, width - 1)]); };
        quint64 sum = 0;
        for (int x = -reach; x <= reach; ++x)
            sum += at(x);
        for (int x = 0; x < width; ++x) {
            out[qsizetype(x) * height + y] = average(sum, reciprocal);
            // The window slides by one pixel, so the cost doesn't grow with the reach. A
            // difference that wraps below zero comes right in the sum.
            sum += at(x + reach + 1) - at(x - reach);
        }
    }
    return result;
}

void saturate(QImage &image, double saturation)
{
    auto *const pixels = reinterpret_cast<QRgb *>(image.bits());
    std::transform(pixels, pixels + qsizetype(image.width()) * image.height(), pixels, [&](QRgb pixel) {
        const int grey = qGray(pixel);
        // Capped at alpha, as premultiplied colours must be. At saturation 1.5, a red of 200 on a
        // grey of 100 becomes 250.
        const auto channel
            = [&](int value) { return std::clamp(grey + int((value - grey) * saturation), 0, qAlpha(pixel)); };
        return qRgba(channel(qRed(pixel)), channel(qGreen(pixel)), channel(qBlue(pixel)), qAlpha(pixel));
    });
}

}

QImage blur(const QImage &pixels, double radius)
{
    constexpr int Passes = 3;
    constexpr double MostReach = 127; // More would overflow the sums.
    // Three averages over 2r + 1 pixels have a variance of r * r + r, which is solved here for r:
    // radius 10 gives 9.51, so 10. The widest window sums 255 * 255 = 65025, which still fits 16
    // bits.
    const int reach = qRound(std::min(std::sqrt(radius * radius + 0.25) - 0.5, MostReach));
    QImage image = pixels.convertToFormat(QImage::Format_ARGB32_Premultiplied);
    for (int pass = 0; pass < 2 * Passes && reach > 0 && !image.isNull(); ++pass)
        image = averageRowsIntoColumns(image, reach);
    return image;
}

QImage frosted(const QImage &pixels, double radius, QColor tint, double saturation)
{
    // A wide blur leaves no detail that a smaller picture couldn't hold.
    const int shrinking = std::clamp(int(radius / 2), 1, 4);
    const auto scaled = [](const QImage &image, QSize size) {
        return image.scaled(size.expandedTo({ 1, 1 }), Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    };
    // Radius 20 shrinks the picture to a quarter and blurs that by 5.
    QImage small = blur(scaled(pixels, pixels.size() / shrinking), radius / shrinking);
    if (saturation != 1)
        saturate(small, saturation);
    if (tint.isValid())
        QPainter(&small).fillRect(small.rect(), tint);
    return scaled(small, pixels.size());
}

}
