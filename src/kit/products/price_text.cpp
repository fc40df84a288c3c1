#include "kit/products/price_text.h"

QString priceText(const QString &price, const Shared<RangePrice> &range)
{
    return range ? QString("¥%1~¥%2").arg(range->minSalePrice, range->maxSalePrice) : "¥" + price;
}

QString spacedPriceText(const QString &price, const Shared<RangePrice> &range)
{
    return range ? QString("¥%1 ~ ¥%2").arg(range->minSalePrice, range->maxSalePrice) : "¥ " + price;
}
