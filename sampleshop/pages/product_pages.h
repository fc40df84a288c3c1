#pragma once

#include "sampleshop/catalogue/product.h"

// HTML about a product, for a screen that is 320 points wide. `root` is the shop as the client reaches it.
namespace sampleshop {

QString descriptionPage(const QString &root, const Product &product);
QString picturePage(const QString &root, const Product &product);
QString textPage(const QStringList &paragraphs); // Empty without any.

QStringList blurbOf(const Product &publication, const char *part); // The paragraphs of a part of "blurbs.json".

}
