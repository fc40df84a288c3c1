/*
 * Keeps the wish list free of duplicates: a product already wished for keeps its place and date.
 */
#include "sampleshop/state/account/customer.h"

namespace sampleshop {

bool Customer::wishesFor(Id product) const
{
    return std::ranges::count(wishes, product, &Wish::product) > 0;
}

void Customer::addWish(Id product, Time now)
{
    if (!wishesFor(product))
        wishes.prepend({ product, now });
}

}
