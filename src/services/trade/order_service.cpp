/*
 * Sends the requests about placed orders and passes an assembler along where the result has lists
 * or nested data to build. Lookups go through asynRead, while confirming, changing and cancelling
 * an order go through asynGet, and the cancel reason is posted as a form. The methods here keep no
 * state between calls.
 */
#include "services/trade/order_service.h"

static OrderCancelReason assembleCancelReasons(const Value &reply)
{
    OrderCancelReason list;
    list.reasons = textsFrom(reply["order_cancel_reason"]);
    return list;
}

void VLOrderService::listOrderForIPhonePage(int page, int pagesize, Action<const VLNormalOrderInfos &> done)
{
    asynRead({ "list_order", { { "page", page }, { "pagesize", pagesize } } }, done, assembleOrderPage);
}

void VLOrderService::listOrderForIPadPage(int page, int pagesize, Action<const VLNormalOrderInfos &> done)
{
    // The same request as for the iPhone page. Only the assembler differs, and it replaces each
    // header's price with the sum of its sub-orders.
    asynRead({ "list_order", { { "page", page }, { "pagesize", pagesize } } }, done, assembleOrderPageWithSums);
}

void VLOrderService::listTypeOrder(OrdersAwaiting state, Action<const VLNormalOrderInfos &> done)
{
    // The enum's number is what the server gets, 1 for payment and 2 for receipt, so the values
    // can't be renumbered freely. The assembler has to match, since one reads "payment_orders" and
    // the other "confirm_orders".
    asynRead({ "get_type_orders", { { "expand", int(state) } } }, done,
        state == OrdersAwaiting::Payment ? assembleOrdersAwaitingPayment : assembleOrdersAwaitingReceipt);
}

void VLOrderService::getTypeOrder(const QString &orderId, Action<const OrderDetailInfo &> done)
{
    // Fetches a single order. A reply without an order id leaves the assembler with `hasError`
    // set, so check that before using the fields.
    asynRead({ "get_order", { { "order_id", orderId } } }, done, assembleOrderDetail);
}

void VLOrderService::Getorderstypecount(Action<const VLModel &> done)
{
    asynRead({ "get_orders_type_count" }, done);
}

void VLOrderService::checkOrderTask(const QString &orderId, Action<const VLModel &> done)
{
    asynRead({ "order_task", { { "order_id", orderId } } }, done);
}

void VLOrderService::commitReceived(const QString &orderId, Action<const VLModel &> done)
{
    asynGet({ "express_submit", { { "order_id", orderId } } }, done);
}

void VLOrderService::ReceiverupdateOrder(const ReceiverOrder &change, Action<const VLModel &> done)
{
    // Each new value is paired with its old one. To change just the telephone, set `receiver_tel`
    // and `old_receiver_tel` and leave the others null; then only these two go out with the order
    // id.
    const Params params {
        { "order_id", change.order_id },
        { "receiver_name", change.receiver_name },
        { "old_receiver_name", change.old_receiver_name },
        { "receiver_tel", change.receiver_tel },
        { "old_receiver_tel", change.old_receiver_tel },
        { "receiver_mobile_tel", change.receiver_mobile_tel },
        { "old_receiver_mobile_tel", change.old_receiver_mobile_tel },
        { "invoice_title", change.invoice_title },
        { "old_invoice_title", change.old_invoice_title },
        { "invoice_content", change.invoice_content },
        { "old_invoice_content", change.old_invoice_content },
    };
    asynGet({ "update_invoice_receiver", params }, done);
}

void VLOrderService::cancelOrder(const QString &orderId, Action<const VLModel &> done)
{
    asynGet({ "cancel_order", { { "order_id", orderId } } }, done);
}

void VLOrderService::getCancelOrderReasons(Action<const OrderCancelReason &> done)
{
    asynRead({ "get_order_cancel_reason" }, done, assembleCancelReasons);
}

void VLOrderService::submitOrderCancelReasonForID(
    const QString &orderId, const QString &content, Action<const VLModel &> done)
{
    // The id and the text travel in the body, and the request itself names just the action.
    const QByteArray body = formBody({ { "order_id", orderId }, { "content", content } });
    asynPost({ .action = "submit_order_cancel_reason", .body = body }, done);
}
