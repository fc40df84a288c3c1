#pragma once

#include "sampleshop/catalogue/promotion.h"

namespace sampleshop {

// What one piece costs one customer at one moment. List, page, cart and order all take their prices from a quote.
struct Quote {
    Fen list = 0;
    Fen sale = 0; // For everybody; a running timed sale is in it.
    Fen member = 0; // For this customer; never above the sale price.
    Fen phone = 0; // 0 unless it is the lowest.
    Id timedSale = 0; // The promotion behind the sale price.

    Fen pay() const { return phone ? phone : member; }
    int points() const { return int(pay() / 100); } // Earned once the order is completed.
    double discount() const { return 10.0 * pay() / list; } // In 折: 7 is 30 % off.
};

namespace Pricing {

// A product with variants is quoted without any surcharge. The promotions are those of the product that run.
Quote quote(const Item &item, int memberLevel, const QList<const Promotion *> &promotions);

}

}
