#pragma once

#include "sampleshop/catalogue/product.h"

namespace sampleshop {

using Products = QList<const Product *>;

// What has all the words in its name, brand, author or category, the best match first. Case and width of letters
// don't matter, and Chinese needs no blanks: "无线耳机" finds "无线蓝牙耳机". No words find everything.
Products findProducts(const QString &keyword);

const Seller *findMerchant(const QString &keyword); // Whose name begins so; or null.

struct Phrase {
    QString text;
    Products found;
};

const QList<Phrase> &popularSearches(); // The most frequent first.
QList<Phrase> searchesAbout(const Products &products, const QString &exceptKeyword = {}); // The closest first.
QList<Phrase> suggestionsFor(const QString &typed); // Each finds something.

}
