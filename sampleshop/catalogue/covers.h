#pragma once

#include "sampleshop/catalogue/product.h"

class QImage;

// Where the shop's pictures are found, and how they are drawn.
namespace sampleshop::Covers {

constexpr int ViewCount = 4; // Of each product; they count from 1.

// Paths. The size is a letter that clients send as "img_size"; any other text gives the usual one.
QString pathOf(const Item &item, const QString &size, int view = 1); // "/img/1042_1_b.jpg"
QString widePathOf(const Item &item); // Twice as wide as high.
QString pathOf(const QString &name); // Of any picture of the art table.
QString posterPathOf(const Product &product); // 300 by 150 points, with its name.

QByteArray jpegOf(const QImage &image); // On white.

}
