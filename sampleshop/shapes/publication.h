#pragma once

#include "sampleshop/json_fwd.h"
#include "sampleshop/shapes/viewer.h"

// What the page of a book, a recording or a film has beyond that of other products.
namespace sampleshop {

Json publicationShape(const Viewer &viewer, const Product &product); // Its data, rank and other edition.
Json blurbsShape(const Viewer &viewer, const Product &product);

}
