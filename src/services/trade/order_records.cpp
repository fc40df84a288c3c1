/*
 * Builds order lists and order details from replies. In a list, each parent order becomes a group
 * whose first row is a header and whose other rows are sub-orders. The list assemblers share that
 * grouping and differ in the reply key they read, in whether the header's price is a sum, and in
 * whether amounts to pay are collected. A detail is one order with its products and trade-ups in a
 * single flat list.
 */
#include "services/trade/order_records.h"

#include "core/support/money.h"

using OrderGroup = Records<VLNormalOrderItem>;

// The row starts with the parent's fields and the sub-order is laid over them. The other way
// round, the parent's values would cover the sub-order's own.
static Shared<VLNormalOrderItem> subOrderFrom(const Value &parent, const Value &subOrder, int index)
{
    const auto shared = recordFrom<VLNormalOrderItem>(parent);
    VLNormalOrderItem &row = shared.edit();
    Utilities::setValueForModel(row, subOrder);
    row.index = index;
    row.order_items = recordsFrom<VLOrderProductItem>(subOrder["order_items"]);
    row.productCount = row.order_items.size();
    row.product_img = row.order_items.value(0)->product_img;
    return shared;
}

static OrderGroup groupFrom(const Value &parent)
{
    OrderGroup group { recordFrom<VLNormalOrderItem>(parent) };
    VLNormalOrderItem &header = group.first().edit();
    // The header goes by the parent's id, which is also the key that `payableDict` uses later.
    header.order_id = header.parent_id;
    header.orderdate = parent["order_info"][0]["orderdate"].text();
    for (const Value &subOrder : parent["order_info"].elements()) {
        if (!subOrder.isDictionary())
            continue;
        // The size is taken before the row is added. With the header in place the first sub-order
        // gets 1, and a skipped entry leaves no gap: a dictionary, a null and a dictionary get 1,
        // none and 2.
        group.append(subOrderFrom(parent, subOrder, group.size()));
        // One unpaid sub-order is enough to make the whole parent order count as unpaid.
        if (group.last()->status == awaitingPaymentStatus)
            header.status = awaitingPaymentStatus;
    }
    return group;
}

static VLNormalOrderInfos ordersFrom(const Value &parents)
{
    VLNormalOrderInfos orders;
    for (const Value &parent : parents.elements()) {
        // A parent without a list is dropped, while one with an empty list still gives a group
        // with just its header.
        if (parent["order_info"].isList())
            orders.orderList.append(groupFrom(parent));
    }
    return orders;
}

static VLNormalOrderInfos ordersWithSumsFrom(const Value &parents)
{
    VLNormalOrderInfos orders = ordersFrom(parents);
    for (const OrderGroup &group : std::as_const(orders.orderList)) {
        Money sum;
        // Starts after the header, whose own price must not be counted. Sub-orders of 30 and 12.5
        // yuan give the header 42.5.
        for (const auto &subOrder : group.mid(1))
            sum += Money::fromYuan(subOrder->price);
        group.first().edit().price = sum.yuan();
    }
    return orders;
}

VLNormalOrderInfos assembleOrderPage(const Value &reply)
{
    VLNormalOrderInfos orders = ordersFrom(reply["order_list"]);
    Utilities::setValueForModel(orders, reply);
    return orders;
}

VLNormalOrderInfos assembleOrderPageWithSums(const Value &reply)
{
    VLNormalOrderInfos orders = ordersWithSumsFrom(reply["order_list"]);
    Utilities::setValueForModel(orders, reply);
    return orders;
}

VLNormalOrderInfos assembleOrdersAwaitingPayment(const Value &reply)
{
    VLNormalOrderInfos orders = ordersWithSumsFrom(reply["payment_orders"]);
    for (const OrderGroup &group : std::as_const(orders.orderList)) {
        const VLNormalOrderItem &header = *group.first();
        // Relies on the status and id that groupFrom gave the header. An id that comes twice keeps
        // the later amount.
        if (header.status == awaitingPaymentStatus && !header.order_id.isNull() && !header.total_payable.isNull())
            orders.payableDict.insert(header.order_id, header.total_payable);
    }
    return orders;
}

VLNormalOrderInfos assembleOrdersAwaitingReceipt(const Value &reply)
{
    return ordersWithSumsFrom(reply["confirm_orders"]);
}

static Shared<CommonProduct> orderedProductFrom(const Value &entry)
{
    const auto product = recordFrom<CommonProduct>(entry);
    // Only a missing value becomes "1"; one that the server sent, even "0", stays.
    if (product->is_buyable.isNull())
        product.edit().is_buyable = "1";
    if (entry["gift_list"].isList())
        product.edit().gift_list = entry["gift_list"];
    return product;
}

static Shared<CommonProduct> tradeUpOf(const CommonProduct &product)
{
    const QString &name = product.exchange_product_name;
    CommonProduct line;
    line.vl_id = product.exchange_product_id;
    // Marks the line as a trade-up unless its name says so already: "毛巾" becomes "【换购】毛巾", but
    // "换购毛巾" stays as it is.
    line.name = name.contains("换购") ? name : "【换购】" + name;
    line.is_buyable = "0";
    line.bargin_price = product.exchange_product_sale_price;
    line.Quantity = product.exchange_product_quantity;
    line.productpoints = "";
    line.img_url = product.exchange_img_path;
    return Shared<CommonProduct>::create(line);
}

OrderDetailInfo assembleOrderDetail(const Value &reply)
{
    OrderDetailInfo order;
    Utilities::setValueForModel(order, reply);
    for (const auto &product : recordsFrom(reply["products"], orderedProductFrom)) {
        order.products.append(product);
        if (product->exchange_product_id.size() > 1) // "0" and " " stand for none.
            order.products.append(tradeUpOf(*product));
    }
    order.promo_model = reply["promo_model"].elements();
    order.route_info = reply["route_info"].elements();
    if (order.OrderId.isEmpty()) { // It would pass for an unpaid one, with buttons that act on nothing.
        order.hasError = true;
        order.errorCode = ErrorCode::Unreadable;
    }
    return order;
}
