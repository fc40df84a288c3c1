#pragma once

#include "base/action.h"
#include "graphics/image.h"

namespace device {

// Looks for the barcode of a product or a book (EAN, UPC), on a worker. Gives its digits, or a null text.
void readBarcode(const graphics::Image &picture, Action<const QString &> done);

}
