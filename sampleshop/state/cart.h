#pragma once

#include "sampleshop/units.h"

#include <QList>

namespace sampleshop {

struct CartLine {
    Id item = 0; // A variant, or a product that has none.
    int count = 1;
    Id gift = 0; // The chosen gift or trade-up.
    bool isTicked = true;
    Fen priceWhenAdded = 0;
};

struct Cart {
    QList<CartLine> lines;
};

}
