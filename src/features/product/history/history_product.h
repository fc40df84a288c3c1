#pragma once

#include "base/action.h"

#include <QList>
#include <QString>

struct ProductV2;

// A product whose page the customer has opened, as it was the first time. The last 50 are kept, on the device only.
// The file is read once, on a worker; what is asked meanwhile waits, in order.
struct HistoryProduct {
    static void addProductToHistory(const ProductV2 &product); // One that is there becomes the newest.
    static void findAll(Action<const QList<HistoryProduct> &> done); // The oldest first. May answer at once.
    static void remove(const QString &productId);
    static void removeAll();
    static QString getHistoryFileURL();

    QString product_id;
    QString product_name;
    QString product_price;
    QString img_url;
    int full_stars = 0;
    bool half_star = false;
    int points = 0; // The number of reviews.
    QString min_sale_price; // Both or none.
    QString max_sale_price;
};
