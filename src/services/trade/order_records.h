#pragma once

#include "core/request/model.h"
#include "services/product/common_product.h"

#include <QMap>

// What the customer ordered at once is a parent order. It travels as one or more sub-orders, each with its own state.

// The status text of a sub-order that is still to be paid, and the code of one that is cancelled.
inline constexpr auto awaitingPaymentStatus = "等待到款";
inline constexpr int cancelledOrderCode = -100;

struct VLOrderProductItem {
    TEXT_FIELDS(bargin_price, order_quantity, product_id, product_name, product_img)
};

// A row of an order list: the header of a parent order, or one of its sub-orders.
struct VLNormalOrderItem {
    TEXT_FIELDS(order_id, order_ids, parent_id, total_payable, orderdate, status, price, product_img, is_unread,
        message_type_id, msg_id, payableprice, order_status, shopid, payid, ordertype)

    int index = 0; // 0 on a header; sub-orders count from 1.
    int productCount = 0; // Lines, not pieces.
    Records<VLOrderProductItem> order_items;
};

struct VLNormalOrderInfos : VLModel {
    TEXT_FIELDS(record_count)

    QList<Records<VLNormalOrderItem>> orderList; // For each parent order: its header, then its sub-orders.
    QMap<QString, QString> payableDict; // Amounts by parent order. Only in the list of those awaiting payment.
};

struct OrderDetailInfo : VLModel {
    TEXT_FIELDS(OrderId, OrderCreationDate, OrderSendDate, OrderStatus, OrderStatusCode, PayTypeName, payment_id,
        payment_server_address, PayOrNot, payable, ProductTotal, ShippingFee, TotalActivityFee, TotalBarginPrice,
        PointDeductionAmount, ObtainTotalPoints, CouponAmount, CouponId, CustCreditUsed, ReceiverName, ReceiverAddress,
        ReceiverTel, ReceiverFixTel, ReceiverMobilePhone, rcv_zip, InvoiceTitle, InvoiceContent, ShipType, SendCompany,
        SendCompanyTel, Warehouse, ShopName, shop_id, order_type, isConfirm)

    Records<CommonProduct> products; // A trade-up follows its product as a line of its own.
    QList<Value> promo_model;
    QList<Value> route_info; // Stages: "desc", and "time_point" once it is reached.
};

VLNormalOrderInfos assembleOrderPage(const Value &reply);
VLNormalOrderInfos assembleOrderPageWithSums(const Value &reply);
VLNormalOrderInfos assembleOrdersAwaitingPayment(const Value &reply);
VLNormalOrderInfos assembleOrdersAwaitingReceipt(const Value &reply);
OrderDetailInfo assembleOrderDetail(const Value &reply);
