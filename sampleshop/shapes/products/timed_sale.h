#pragma once

#include "sampleshop/json_fwd.h"
#include "sampleshop/shapes/viewer.h"

// A timed sale as one tab of a page.

namespace sampleshop {

const Promotion &timedSaleNamed(const World &world, Id id); // Throws if the data files name none.

Json slotConfShape(const Viewer &viewer, const Promotion &sale);
// At the sale's prices, also before it has begun and after its end. The banner may be null.
Json slotOfferShapes(const Viewer &viewer, const Promotion &sale, const QList<Id> &products, const QString &banner);

}
