#pragma once

#include "sampleshop/catalogue/catalogue.h"
#include "support/customer.h"
#include "ui/scrolling/scroll_view.h"

#include <QMap>

// The names of the sample shop's products in a list with one in a row, from its top to its end. One that stands there
// twice comes twice.
inline QStringList productsDown(ui::ScrollView &list)
{
    QStringList known;
    for (const sampleshop::Product &product : sampleshop::catalogue().products)
        known.append(product.name);

    QMap<int, QString> byPlace;
    for (double y = 0; y < list.contentSize().height(); y += 100) {
        list.setContentOffset({ 0, y });
        for (const QString &text : ui::Customer::texts()) {
            if (known.contains(text))
                byPlace[qRound(ui::Customer::viewReading(text)->convert(QPointF(), &list).y())] = text;
        }
    }
    list.setContentOffset({});
    return byPlace.values();
}
