/*
 * Keeps the orders that can still be paid and drops those the shop no longer reports as awaiting
 * payment. A notice only marks the list as outdated; checkIfOutdated then asks about each order,
 * and a removal ends in didShrink_.
 */
#include "features/settlement/open_bill.h"

#include "base/notices.h"
#include "features/checkout/pay_center_view_controller.h"

OpenBill::OpenBill(const QList<OrderAmount> &orders, Action<> didShrink)
    : orders_(orders)
    , didShrink_(std::move(didShrink))
{
    observe(unpaidOrdersChangeNotice, { this, [this] { isOutdated_ = true; } });
}

void OpenBill::checkIfOutdated()
{
    if (!std::exchange(isOutdated_, false))
        return;
    for (const auto &order : std::as_const(orders_))
        check(order.orderId);
}

// After a failure the order stays: the shop doesn't take money for it twice.
void OpenBill::check(const QString &orderId)
{
    // A second reply for the same order removes nothing, so it is neither counted nor reported
    // again.
    const auto didLoad = [this, orderId](const OrderDetailInfo &reply) {
        if (reply.hasError || reply.OrderStatus == awaitingPaymentStatus
            || !orders_.removeIf([&](const OrderAmount &order) { return order.orderId == orderId; }))
            return;
        cancelledCount_ += integerOf(reply.OrderStatusCode) == cancelledOrderCode;
        didShrink_();
    };
    orderService_.getTypeOrder(orderId, { this, didLoad });
}
