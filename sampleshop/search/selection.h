#pragma once

#include "sampleshop/checks/parameters.h"
#include "sampleshop/search/words.h"
#include "sampleshop/shapes/viewer.h"

#include <optional>

namespace sampleshop {

// One value of one thing that products can be filtered by: 面料 is 纯棉. A name has the same id everywhere.
struct Attribute {
    QString group;
    QString value;

    static Id idOf(const QString &name);
};
QList<Attribute> attributesOf(const Product &product);

// By id, or by a path such as "01.02" or "01.00.00.00". Null for all categories: "", "0" or "-1".
// Nothing for one that doesn't exist.
std::optional<const Category *> categoryNamed(const QString &text);

Products allProducts();
Products within(const Category *category, Products products);

// By "default", "sales", "score", "time" or "price", with "_0" for rising and "_1" for falling. Equal ones keep their
// order, so no page repeats a product. Nothing for another code.
std::optional<Products> sorted(Products products, const QString &code, const Viewer &viewer);

// The products that a request for a list or its filters means, in their order.
struct Selection {
    static Parameters parameters();
    static QStringList switches(); // Those on offer.
    static std::optional<Selection> of(
        const Viewer &viewer, const Call &call); // Nothing if category or order is unknown.

    const Category *category; // Null for all.
    Products products;
    Products inAllCategories; // What the request would mean without its category.
};

}
