/*
 * Writes either a single price through moneyText() or, if a range is given, its two ends
 * unchanged, each after a yuan sign.
 */
#include "kit/products/price_text.h"

#include "core/support/money.h"

QString priceText(const QString &price, const Shared<RangePrice> &range)
{
    return range ? QString("¥%1~¥%2").arg(range->minSalePrice, range->maxSalePrice) : moneyText(price, Yuan::Tight);
}

QString spacedPriceText(const QString &price, const Shared<RangePrice> &range)
{
    return range ? QString("¥%1 ~ ¥%2").arg(range->minSalePrice, range->maxSalePrice) : moneyText(price, Yuan::Spaced);
}
