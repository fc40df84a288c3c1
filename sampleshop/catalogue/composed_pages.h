#pragma once

#include "sampleshop/json_fwd.h"
#include "sampleshop/units.h"

#include <QList>

namespace sampleshop {

// The pages that the shop composes of components, as the data files have them. "data/pages.json" explains the fields.
QList<Id> composedPageIds();
const Json *findComposedPage(Id id); // Null if there is none.

}
