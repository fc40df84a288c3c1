/*
 * Turns a product's prices into the texts of the price rows. The two public texts differ in which
 * single price and which pair of variant bounds they pick; both end in rangePrice(), which prefers
 * a true range to the single price.
 */
#include "features/product/rows/price_texts.h"

#include "core/support/money.h"
#include "services/product/product_page.h"

QString formatPrice(const QString &bound)
{
    // Decimals are cut, not rounded: "999" gives "999.00", "12.5" gives "12.50", "1234.56" gives
    // "1234.5", "1234.06" gives "1234" and "12345.6" gives "12345".
    const double value = realOf(bound);
    const qsizetype point = bound.indexOf('.');
    if (point < 0)
        return value < 1000 && !bound.isEmpty() ? bound + ".00" : bound;

    const QString decimals = bound.mid(point + 1);
    if (value < 1000)
        return decimals.size() == 1 ? bound + '0' : bound;
    const bool keepsTenths = value < 10000 && !decimals.isEmpty() && !decimals.startsWith('0');
    return bound.left(keepsTenths ? point + 2 : point);
}

QString rangePrice(const QString &min, const QString &max, const QString &singlePrice)
{
    // Equal bounds fall through to the single price, and a minimum above the maximum gives an
    // empty text. Without a minimum, the bounds are skipped if there is a single price.
    if (!min.isEmpty() || singlePrice.isEmpty()) {
        if (realOf(min) < realOf(max))
            return QString("¥ %1 ~ %2").arg(min, max);
        if (realOf(min) > realOf(max))
            return {};
    }
    return moneyText(Money::fromYuan(singlePrice), Yuan::Spaced);
}

static QString overVariants(const ProductV2 &product, const char *minKey, const char *maxKey, const QString &price)
{
    const Value &bounds = product.productAttr->mainproduct;
    return rangePrice(formatPrice(bounds[minKey].text()), formatPrice(bounds[maxKey].text()), price);
}

static QString shownPrice(const ProductInfoNewV2 &info)
{
    if (info.show_price_name == PriceName::Mobile)
        return info.item_mobile_exclusive_price;
    if (info.show_price_name == PriceName::Promotion)
        return info.bd_promo_price;
    // Any name other than the three known ones leads to the original price.
    return info.show_price_name == PriceName::Sale ? info.sale_price : info.original_price;
}

QString mainPriceText(const ProductV2 &product)
{
    return overVariants(product, "min_show_price", "max_show_price", shownPrice(*product.productInfoNew));
}

QString secondPriceText(const ProductV2 &product)
{
    const ProductInfoNewV2 &info = *product.productInfoNew;
    if (!info.bd_promo_price.isEmpty())
        return overVariants(product, "minPromoPrice", "maxPromoPrice", info.bd_promo_price);
    if (!info.sale_price.isEmpty())
        return overVariants(product, "minVeloraSalePrice", "maxVeloraSalePrice", info.sale_price);
    return rangePrice({}, {}, info.original_price);
}
