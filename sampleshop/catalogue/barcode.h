#pragma once

#include <QImage>

namespace sampleshop {

QImage drawBarcode(const QString &thirteenDigits); // As on the back of a book: EAN-13.

}
