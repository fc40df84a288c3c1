/*
 * Turns the server's settlement replies into the two settlement forms. Both assemblers take their
 * cart lines and packages from the builders in settlement_items, and both end up in
 * readCouponMoney for gift money and coupons. The first form keeps most of its data in a nested
 * detail record, while the second fills itself and hangs a list of pending orders below.
 */
#include "services/trade/order_flow.h"

// Leaves `giftMoney` as it was unless "vlmoney" is a dictionary, but replaces `coupons` in either
// case.
static void readCouponMoney(const Value &settlement, QString &giftMoney, QList<Value> &coupons)
{
    const Value offer = settlement["coupon_money"];
    if (offer["vlmoney"].isDictionary())
        giftMoney = offer["vlmoney"]["payable"].text();
    coupons = offer["coupons"].elements();
}

static Shared<OrderFlowDetail> detailFrom(const Value &flow)
{
    const auto shared = recordFrom<OrderFlowDetail>(flow);
    // The reference reaches into the record that `shared` holds, so what is set through it is what
    // the caller gets.
    OrderFlowDetail &detail = shared.edit();
    detail.cartItems = assembleCartItemsArray(flow["cart_items"]);
    detail.collectionDeductInfo = recordsFrom(flow["collection_deduct_info"], recordOrBlank<CollectionDeductinfo>);
    detail.colletionPromoInfo = recordsFrom(flow["colletion_promo_info"], recordOrBlank<CollectionPromoInfo>);
    detail.partOrderItems = assemblePartOrderItemsArray(flow["part_order_items"]);
    detail.prodsLack = recordsFrom(flow["prods_lack"], recordOrBlank<ProdsLack>);
    // Has to follow recordFrom: `coupon_money` is also a text field of the record, and the nested
    // payable amount must have the last word.
    readCouponMoney(flow, detail.coupon_money, detail.coupons);
    return shared;
}

OrderFlow assembleOrderFlow(const Value &reply)
{
    using Utilities::checkString;
    OrderFlow flow;
    flow.ship_types = recordsFrom(reply["ship_types"], recordOrBlank<ShipType>);
    flow.orderFlow = detailFrom(reply["order_flow"]);
    flow.part_order_items = assemblePartOrderItemsArray(reply["part_order_items"]);
    flow.send_time = checkString(reply, "send_time");
    flow.total = checkString(reply, "total");
    flow.order_id = checkString(reply, "order_id");
    flow.payable = checkString(reply, "payable");
    flow.payment_id = checkString(reply, "payment_id");
    flow.payment_server_address = checkString(reply, "payment_server_address");
    flow.control_vlmoney = checkString(reply, "control_vlmoney");
    flow.control_coupon = checkString(reply, "control_coupon");
    return flow;
}

static Shared<OrderFlowDetailN> pendingOrderFrom(const Value &entry)
{
    const auto order = recordOrBlank<OrderFlowDetailN>(entry);
    order.edit().package_list = assemblePartOrderItemsArray(entry["package_list"]);
    order.edit().cart_items = assembleCartItemsArray(entry["cart_items"]);
    return order;
}

OrderFlowN assembleOrderFlowV2(const Value &reply)
{
    OrderFlowN flow;
    // Comes first, so that the nested gift money read below isn't overwritten by a plain "vlmoney"
    // of the reply.
    Utilities::setValueForModel(flow, reply);
    flow.order_list = recordsFrom(reply["order_list"], pendingOrderFrom);
    readCouponMoney(reply, flow.vlmoney, flow.coupons);
    return flow;
}
