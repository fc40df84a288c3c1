#pragma once

#include <QString>

// Which of a shop's products a list shows, and what it is called. Its texts are plain, never escaped.
struct ShopListing {
    static ShopListing all();
    static ShopListing search(const QString &keyword);
    static ShopListing category(const QString &id, const QString &name);
    static ShopListing forLink(const QString &link); // Of the router, or of a shop's template.
    static ShopListing forPageLink(const QString &link); // Of a web shop.

    QString title = {}; // A reply that names its category replaces it.
    QString keyword = {};
    QString categoryId = {};
    bool isNewArrivals = false; // These have one order only.
};
