#pragma once

#include "core/request/old_service.h"
#include "services/trade/order_records.h"

enum class OrdersAwaiting { Payment = 1, Receipt = 2 };

struct OrderCancelReason : VLModel {
    QStringList reasons;
};

// A change of receiver or invoice. Null fields aren't sent, empty ones are.
struct ReceiverOrder {
    QString order_id;
    QString receiver_name, old_receiver_name;
    QString receiver_tel, old_receiver_tel;
    QString receiver_mobile_tel, old_receiver_mobile_tel;
    QString invoice_title, old_invoice_title;
    QString invoice_content, old_invoice_content;
};

// The orders that the customer has placed.
class VLOrderService : public VLOldService {
public:
    void listOrderForIPhonePage(int page, int pagesize, Action<const VLNormalOrderInfos &> done);
    void listOrderForIPadPage(int page, int pagesize, Action<const VLNormalOrderInfos &> done); // Headers have sums.
    void listTypeOrder(OrdersAwaiting state, Action<const VLNormalOrderInfos &> done);
    void getTypeOrder(const QString &orderId, Action<const OrderDetailInfo &> done);

    // The reply's "counts" has "onlinepay_orders_count", "confirm_orders_count" and "comment_orders_count".
    void Getorderstypecount(Action<const VLModel &> done);
    void checkOrderTask(const QString &orderId, Action<const VLModel &> done); // The reward is in "task_result".

    void commitReceived(const QString &orderId, Action<const VLModel &> done);
    void ReceiverupdateOrder(const ReceiverOrder &change, Action<const VLModel &> done);

    // The reason is asked for once the order is cancelled.
    void cancelOrder(const QString &orderId, Action<const VLModel &> done);
    void getCancelOrderReasons(Action<const OrderCancelReason &> done);
    void submitOrderCancelReasonForID(const QString &orderId, const QString &content, Action<const VLModel &> done);
};
