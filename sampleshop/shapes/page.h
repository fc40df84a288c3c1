#pragma once

#include "sampleshop/json_fwd.h"
#include "sampleshop/shapes/viewer.h"

namespace sampleshop {

// Replaces {picture:NAME}, {price:ID} and {root} in a text of the data files.
QString filledIn(const Viewer &viewer, const QString &text);
Json filledIn(const Viewer &viewer, const Json &data); // In all its texts.

// The "ret" of an entry of "pages.json". A size of 0 leaves each component its own.
Json componentsShape(const Viewer &viewer, const Json &page, int pageNumber, int pageSize);

}
