#pragma once

#include "core/request/old_service.h"
#include "services/trade/order_flow.h"
#include "services/trade/settlement_options.h"

#include <QMap>

// The key in the user defaults of what the last getPayInfo() sent. Verifying a payment repeats it.
inline constexpr auto lastPayOrderParamsKey = "the key for last paycenter order params";

enum class PayOrderType { Goods = 0, TopUp = 1, Lottery = 2 };

// The server may send the pay page itself instead. That arrives as ErrorCode::Unreadable, in `rawDataString`.
struct GetPayResult : VLModel {
    QString pay_url;

    bool isPayPage() const { return !(hasError ? rawDataString : pay_url).isEmpty(); }
};

struct DeliveryChoice {
    QString dateType = {};
    QString shipType = {};
    QString townId = {}; // Of a pick-up point; null for delivery to the door.
    QString pickUpId = {};
};

// Settling and paying. Many requests come twice: by `sequenceId`, the `order_sequence_id` of a pending order in a
// settlement of all shops, and by `shopId`, for the settlement of one shop.
class VLCheckOutService : public VLOldService {
public:
    // Paying. `amounts` are by order id. The wallet's result goes in as it came, not escaped; null sends nothing.
    void getPayInfo(const QMap<QString, QString> &amounts, const QString &shopId, PayOrderType type,
        Action<const GetPayResult &> done);
    void verifyAlixpayResult(const QString &result, const QString &orderParams, Action<const VLModel &> done);

    // Beginning a settlement, and placing its orders.
    void getOrderFlow(const QString &shopId, Action<const OrderFlow &> done);
    void getOrderFlowV2(const QString &shopId, const QString &payWord, Action<const OrderFlowN &> done);
    void submitOrderFlow(const QString &shopId, const QString &payWord, Action<const OrderFlowN &> done);
    void submitOrderFlow2(const QString &shopId, const QString &payWord, Action<const OrderFlow &> done);

    // Delivery.
    void listShopFare(
        const QString &shopId, const QString &cityId, const QString &templateId, Action<const ShopFare &> done);
    void saveAddress(const QString &addressId, const QString &sequenceId, const QString &orderItemsType,
        Action<const OrderFlowN &> done);
    void getShipmentOptionsForShopID(
        const QString &sequenceId, const QString &shopId, Action<const ShipmentOptions &> done);
    void listShipDateType(Action<const VLModel &> done);
    void submitShipDateType(const QString &dateType, const QString &shopId, Action<const VLModel &> done);
    void submitShipDateType(const DeliveryChoice &choice, const QString &sequenceId, Action<const OrderFlowN &> done);
    void submitShipDateType2(const DeliveryChoice &choice, const QString &shopId, Action<const VLModel &> done);
    void submit_package_type(const QString &sequenceId, const QString &shipType, const QString &packageType,
        Action<const OrderFlowN &> done);

    // The way to pay.
    void getpayTypeList(const QString &sequenceId, Action<const PayTypeList &> done);
    void getpayTypeList2(const QString &shopId, Action<const PayTypeList &> done);
    void savePayment(const QString &payType, const QString &shopId, Action<const VLModel &> done);
    void savePaymentType(
        const QString &payType, const QString &payId, const QString &sequenceId, Action<const OrderFlowN &> done);
    void savePaymentType2(
        const QString &payType, const QString &payId, const QString &shopId, Action<const VLModel &> done);

    // Invoices.
    void listInvoiceType(const QString &sequenceId, Action<const InvoiceType &> done);
    void listInvoiceByShop(const QString &sequenceId, Action<const VLInvoiceList &> done);
    void submitInvoice(
        const QString &sequenceId, const QString &title, const QString &content, Action<const OrderFlowN &> done);
    void submitInvoice2(
        const QString &shopId, const QString &title, const QString &content, Action<const VLModel &> done);
    void addInvoiceTitle(
        const QString &title, const QString &content, const QString &sequenceId, Action<const VLModel &> done);
    void cancelInvoice(const QString &sequenceId, Action<const VLModel &> done);
    void delInvoiceByID(const QString &invoiceId, const QString &sequenceId, Action<const VLModel &> done);

    // A note to the shop. An empty one removes it.
    void leaveMessage(const QString &message, const QString &sequenceId, Action<const OrderFlowN &> done);
    void leaveMessage2(const QString &message, const QString &shopId, Action<const VLModel &> done);
};
