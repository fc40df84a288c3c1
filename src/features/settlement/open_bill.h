#pragma once

#include "services/trade/order_service.h"
#include "shell/links/link_data.h"

// What a settlement's last page offers to pay. Once the customer has been to the pay centre, the shop is asked which of
// these orders still need it.
class OpenBill : public Object {
public:
    OpenBill(const QList<OrderAmount> &orders, Action<> didShrink);

    const QList<OrderAmount> &orders() const { return orders_; }
    bool isEmpty() const { return orders_.isEmpty(); }
    int cancelledCount() const { return cancelledCount_; } // Of those that have left it without being paid.
    void checkIfOutdated(); // For a page that comes back into sight.

private:
    void check(const QString &orderId);

    QList<OrderAmount> orders_;
    const Action<> didShrink_;
    VLOrderService orderService_;
    int cancelledCount_ = 0;
    bool isOutdated_ = false;
};
