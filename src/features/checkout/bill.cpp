/*
 * Turns a pay request's body into the orders it names, and compares such bills by type and order
 * id, so that paid orders can be taken out of one.
 */
#include "features/checkout/bill.h"

#include "base/text.h"
#include "core/support/links.h"

Bill Bill::fromOrderParams(const QString &orderParams)
{
    const auto value
        = [&](const char *key) { return unescape(VLFunction::valueForKeyOfRequestBody(key, orderParams)); };
    Bill bill { .type = PayOrderType(integerOf(value("order_type"))), .shopID = value("shop_id") };
    // An order_info of "7,1.50;9,20" gives order 7 at 1.50 and order 9 at 20. All that follows the
    // first comma is the amount.
    for (const QString &item : value("order_info").split(';', Qt::SkipEmptyParts))
        bill.orders.append({ item.section(',', 0, 0), item.section(',', 1) });
    return bill;
}

QStringList Bill::orderIds() const
{
    QStringList ids;
    for (const OrderAmount &order : orders)
        ids.append(order.orderId);
    return ids;
}

QMap<QString, QString> Bill::amounts() const
{
    QMap<QString, QString> amounts;
    // An id that comes twice keeps its last amount.
    for (const auto &[orderId, amount] : orders)
        amounts[orderId] = amount;
    return amounts;
}

Bill Bill::without(const Bill &other) const
{
    Bill rest = *this;
    if (type == other.type)
        rest.orders.removeIf(
            [ids = other.orderIds()](const OrderAmount &order) { return ids.contains(order.orderId); });
    return rest;
}
