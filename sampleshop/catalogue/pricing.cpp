/*
 * Builds a quote step by step: the surcharge goes on each price, the lowest running promotion sets
 * the sale price, the member price follows from that, and the phone price counts only if it beats
 * them all.
 */
#include "sampleshop/catalogue/pricing.h"

namespace sampleshop {

// Indexed by the member level, which must be 0 to 3.
constexpr int PercentOffByLevel[] = { 0, 3, 4, 2 }; // Ordinary, gold, diamond, silver.

Quote Pricing::quote(const Item &item, int memberLevel, const QList<const Promotion *> &promotions)
{
    const Product &product = *item.product;
    const Fen surcharge = item.variant ? item.variant->surcharge : 0;
    Quote quote { .list = product.listPrice + surcharge, .sale = product.price + surcharge };

    for (const Promotion *promotion : promotions) {
        // A promotion without a price for this product falls back to the normal price and so
        // changes nothing. Of equal prices the first promotion keeps its place.
        if (const Fen price = promotion->prices.value(product.id, product.price) + surcharge; price < quote.sale) {
            quote.sale = price;
            quote.timedSale = promotion->id;
        }
    }

    // A timed sale rules out the member discount. The discount is rounded down: 3 % of 9999 is
    // 299, which leaves 9700.
    const int percentOff = product.hasMemberPrice && !quote.timedSale ? PercentOffByLevel[memberLevel] : 0;
    quote.member = quote.sale - quote.sale * percentOff / 100;
    if (product.phonePrice && product.phonePrice + surcharge < quote.member)
        quote.phone = product.phonePrice + surcharge;
    return quote;
}

}
