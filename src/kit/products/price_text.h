#pragma once

#include "services/product/common_product.h"

// How lists write a price. Where the variants of a product differ in price, the range stands in its place.
QString priceText(const QString &price, const Shared<RangePrice> &range = {}); // "¥59.00", "¥59.00~¥79.00"
QString spacedPriceText(const QString &price, const Shared<RangePrice> &range = {}); // "¥ 59.00", "¥59.00 ~ ¥79.00"
