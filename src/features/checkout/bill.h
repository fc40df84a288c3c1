#pragma once

#include "services/trade/check_out_service.h"
#include "shell/links/link_data.h"

// Orders that are paid together. An id names an order only within its type: a top-up may have that of a parcel.
struct Bill {
    QList<OrderAmount> orders = {};
    PayOrderType type = PayOrderType::Goods;
    QString shopID = {};

    static Bill fromOrderParams(const QString &orderParams); // The body of its pay request.

    QStringList orderIds() const;
    QMap<QString, QString> amounts() const; // By order id.
    Bill without(const Bill &other) const;
    bool overlaps(const Bill &other) const { return without(other).orders.size() < orders.size(); }
};
