#pragma once

#include <QString>

struct ProductV2;

// The values of `show_price_name`.
namespace PriceName {
inline constexpr auto Mobile = "item_mobile_exclusive_price";
inline constexpr auto Promotion = "bd_promo_price";
inline constexpr auto Sale = "sale_price";
}

QString formatPrice(const QString &bound); // Of a range: the larger it is, the fewer decimals it keeps.
QString rangePrice(const QString &min, const QString &max, const QString &singlePrice); // "¥ 12.50 ~ 30.00"

QString mainPriceText(const ProductV2 &product); // What the customer pays.
QString secondPriceText(const ProductV2 &product); // What they would pay without the phone's price.
