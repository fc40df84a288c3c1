/*
 * Sends the requests for settling and paying. The helpers at the top build what several methods
 * share, so that most twins differ only in naming a pending order by bySequence() or a shop by
 * byShop(), and in whether `done` gets a new order flow or a bare VLModel. Paying takes two steps:
 * getPayInfo() stores the form it sends, and verifyAlixpayResult() appends such a form to the
 * wallet's result. Replies that mean "ordered" or "paid" pass through assembleConfirmation(),
 * which turns a list into an error.
 */
#include "services/trade/check_out_service.h"

#include "base/debug.h"
#include "base/text.h"
#include "base/user_defaults.h"

constexpr int AlipayId = 79;

static Param bySequence(const QString &sequenceId)
{
    return { "order_sequence_id", sequenceId };
}

static Param byShop(const QString &shopId)
{
    return { "shop_id", shopId };
}

// Both steps of a payment use this script and action. Verifying is marked by "op" in the body,
// which getPayInfo() doesn't send.
static ServiceCall payCenterCall(const QByteArray &body)
{
    return { .action = "paycenter", .script = "paycenter.php", .body = body };
}

// Shared by submitOrderFlow() and submitOrderFlow2(), which thus send the same request and differ
// only in the form of the reply.
static ServiceCall submitCall(const QString &shopId, const QString &payWord)
{
    return { "submit_order_flow", { byShop(shopId), { "payment_psd", unlessEmpty(payWord) } } };
}

static ServiceCall deliveryCall(const DeliveryChoice &choice, const Param &order)
{
    Params params { { "ship_date_type", choice.dateType }, order, { "ship_type", choice.shipType } };
    // Null decides, not empty: a town id of "" would still send both fields. The pick-up id isn't
    // looked at by itself, so it is lost without a town.
    if (!choice.townId.isNull())
        params += Params { { "town_id", choice.townId }, { "pick_up_id", choice.pickUpId } };
    return { "submit_ship_date_type", params };
}

static ServiceCall paymentCall(const QString &payType, const QString &payId, const Param &order)
{
    return { "save_payment", { { "pay_type", payType }, { "pay_id", payId }, order } };
}

static ServiceCall invoiceCall(const Param &order, const QString &title, const QString &content)
{
    return { "submit_invoice", { order, { "invoice_title", title }, { "invoice_content", content } } };
}

static ServiceCall messageCall(const QString &message, const Param &order)
{
    // A null message becomes an empty one, so that either removes the note.
    return { .action = "submit_ship_msg",
        .body = formBody({ { "ship_msg", message.isNull() ? "" : message }, order }) };
}

static GetPayResult assemblePayCenterResult(const Value &reply)
{
    GetPayResult result;
    // Anything but text leaves `pay_url` empty, and then isPayPage() says no for a reply without
    // an error.
    if (reply["pay_url"].isText())
        result.pay_url = reply["pay_url"].text();
    return result;
}

// A list carries no error code, and so would pass for a "yes". Where that means "ordered" or "paid", it is unreadable.
template <class Reply, Reply (*assemble)(const Value &)>
static Reply assembleConfirmation(const Value &reply)
{
    // `assemble` is a template argument, so that each instance is a plain function and can be
    // passed on like the other assembling functions.
    Reply confirmation;
    if (reply.isList()) {
        // Set by hand, because a list would otherwise leave `confirmation` looking like a success.
        // `done` finds the failure where it finds others, in `hasError`.
        confirmation.hasError = true;
        confirmation.errorCode = ErrorCode::Unreadable;
    } else {
        confirmation = assemble(reply);
    }
    return confirmation;
}

// Nothing is taken from the reply, as only success or failure matters. The function exists because
// assembleConfirmation() needs something to call for a reply that isn't a list.
static VLModel assembleVerifyResult(const Value &)
{
    return {};
}

void VLCheckOutService::getPayInfo(
    const QMap<QString, QString> &amounts, const QString &shopId, PayOrderType type, Action<const GetPayResult &> done)
{
    QStringList orders;
    // Two orders give "11,20.00;12,5.50", sorted by order id because QMap keeps its keys in order.
    for (const auto &[orderId, amount] : amounts.asKeyValueRange())
        orders.append(orderId + ',' + amount);
    const QByteArray body = formBody({ { "order_info", orders.isEmpty() ? "" : orders.join(';') },
        { "order_type", int(type) }, byShop(unlessEmpty(shopId)) });
    debugLine("支付请求"); // Without the body: payments stay out of logs.

    // The program may be ended while the customer is in the wallet.
    UserDefaults::set(lastPayOrderParamsKey, QString::fromLatin1(body));
    // The form is set before the request goes out, so it is there by the time `done` can open the
    // wallet. Writing it out may take a while and is left to another thread, for which nothing
    // here waits.
    onWorkerThread(UserDefaults::flush);
    asynPost(payCenterCall(body), done, assemblePayCenterResult);
}

void VLCheckOutService::verifyAlixpayResult(
    const QString &result, const QString &orderParams, Action<const VLModel &> done)
{
    // `done` is never called in this case, so the caller must not wait for it. An empty result
    // that isn't null is still sent.
    if (result.isNull())
        return;
    QByteArray body = formBody({ { "op", "verify" }, { "type", "sdk" }, { "pay_id", AlipayId } });
    body += "&sign_data=" + escapeValue(result).toLatin1(); // Wholly: some servers also split a form at ";".
    // `orderParams` is expected as getPayInfo() stored it, already escaped and joined. Escaping it
    // again would turn its "&" and "=" into part of a value.
    if (!orderParams.isEmpty())
        body += '&' + orderParams.toUtf8();
    debugLine("支付宝结果串验证请求");
    asynPost(payCenterCall(body), done, assembleConfirmation<VLModel, assembleVerifyResult>);
}

void VLCheckOutService::getOrderFlow(const QString &shopId, Action<const OrderFlow &> done)
{
    asynGet({ "get_order_flow", { byShop(shopId) } }, done, assembleOrderFlow);
}

void VLCheckOutService::getOrderFlowV2(const QString &shopId, const QString &payWord, Action<const OrderFlowN &> done)
{
    // The pay word goes in as it is given, whereas submitCall() passes it through unlessEmpty().
    asynGet({ "get_order_flow", { byShop(shopId), { "payment_psd", payWord } } }, done, assembleOrderFlowV2);
}

void VLCheckOutService::submitOrderFlow(const QString &shopId, const QString &payWord, Action<const OrderFlowN &> done)
{
    // Each call submits the orders, so use either this or submitOrderFlow2() for a settlement, not
    // one after the other.
    asynGet(submitCall(shopId, payWord), done, assembleConfirmation<OrderFlowN, assembleOrderFlowV2>);
}

void VLCheckOutService::submitOrderFlow2(const QString &shopId, const QString &payWord, Action<const OrderFlow &> done)
{
    asynGet(submitCall(shopId, payWord), done, assembleConfirmation<OrderFlow, assembleOrderFlow>);
}

void VLCheckOutService::listShopFare(
    const QString &shopId, const QString &cityId, const QString &templateId, Action<const ShopFare &> done)
{
    const Params params { byShop(shopId), { "city_id", cityId }, { "template_id", templateId } };
    asynRead({ "list_shop_fare", params }, done, assembleShopFare);
}

void VLCheckOutService::saveAddress(
    const QString &addressId, const QString &sequenceId, const QString &orderItemsType, Action<const OrderFlowN &> done)
{
    const Params params { { "address_id", addressId }, bySequence(sequenceId), { "order_items_type", orderItemsType } };
    // The reply is read as a whole OrderFlowN, like that of getOrderFlowV2(), so `done` gets more
    // than a confirmation. The other methods here that change a pending order and take such an
    // action work alike.
    asynGet({ "save_address", params }, done, assembleOrderFlowV2);
}

void VLCheckOutService::getShipmentOptionsForShopID(
    const QString &sequenceId, const QString &shopId, Action<const ShipmentOptions &> done)
{
    // The only request here that names both the shop and the pending order.
    asynRead({ "get_shipment_options", { byShop(shopId), bySequence(sequenceId) } }, done, assembleShipmentOptions);
}

void VLCheckOutService::listShipDateType(Action<const VLModel &> done)
{
    asynRead({ "list_ship_date_type_new" }, done);
}

// Sends the date alone, without "ship_type". Mind the second argument when switching between the
// overloads: it is a shop id here and a sequence id beside a DeliveryChoice, and both are plain
// texts to the compiler.
void VLCheckOutService::submitShipDateType(const QString &dateType, const QString &shopId, Action<const VLModel &> done)
{
    asynGet({ "submit_ship_date_type", { { "ship_date_type", dateType }, byShop(shopId) } }, done);
}

void VLCheckOutService::submitShipDateType(
    const DeliveryChoice &choice, const QString &sequenceId, Action<const OrderFlowN &> done)
{
    asynGet(deliveryCall(choice, bySequence(sequenceId)), done, assembleOrderFlowV2);
}

void VLCheckOutService::submitShipDateType2(
    const DeliveryChoice &choice, const QString &shopId, Action<const VLModel &> done)
{
    // The same fields as for a pending order, pick-up point included, but `done` gets a bare
    // VLModel. Whoever shows the settlement has to fetch it anew.
    asynGet(deliveryCall(choice, byShop(shopId)), done);
}

void VLCheckOutService::submit_package_type(
    const QString &sequenceId, const QString &shipType, const QString &packageType, Action<const OrderFlowN &> done)
{
    const Params params { bySequence(sequenceId), { "ship_type", shipType }, { "package_type", packageType } };
    asynGet({ "submit_package_type", params }, done, assembleOrderFlowV2);
}

void VLCheckOutService::getpayTypeList(const QString &sequenceId, Action<const PayTypeList &> done)
{
    asynRead({ "list_payment_type", { bySequence(sequenceId) } }, done, assemblePayTypeList);
}

void VLCheckOutService::getpayTypeList2(const QString &shopId, Action<const PayTypeList &> done)
{
    asynRead({ "list_payment_type", { byShop(shopId) } }, done, assemblePayTypeList);
}

void VLCheckOutService::savePayment(const QString &payType, const QString &shopId, Action<const VLModel &> done)
{
    // This form has no pay id to give and passes a null one. savePaymentType2() is the same
    // request with an id.
    asynGet(paymentCall(payType, {}, byShop(shopId)), done);
}

void VLCheckOutService::savePaymentType(
    const QString &payType, const QString &payId, const QString &sequenceId, Action<const OrderFlowN &> done)
{
    asynGet(paymentCall(payType, payId, bySequence(sequenceId)), done, assembleOrderFlowV2);
}

void VLCheckOutService::savePaymentType2(
    const QString &payType, const QString &payId, const QString &shopId, Action<const VLModel &> done)
{
    asynGet(paymentCall(payType, payId, byShop(shopId)), done);
}

void VLCheckOutService::listInvoiceType(const QString &sequenceId, Action<const InvoiceType &> done)
{
    asynRead({ "list_invoice_type", { bySequence(sequenceId) } }, done, assembleInvoiceType);
}

void VLCheckOutService::listInvoiceByShop(const QString &sequenceId, Action<const VLInvoiceList &> done)
{
    // Despite the method's name the list is asked for by the pending order, not by a shop.
    asynRead({ "list_invoice", { bySequence(sequenceId) } }, done, assembleInvoiceList);
}

void VLCheckOutService::submitInvoice(
    const QString &sequenceId, const QString &title, const QString &content, Action<const OrderFlowN &> done)
{
    asynGet(invoiceCall(bySequence(sequenceId), title, content), done, assembleOrderFlowV2);
}

void VLCheckOutService::submitInvoice2(
    const QString &shopId, const QString &title, const QString &content, Action<const VLModel &> done)
{
    // Title and content go out unchanged, as in submitInvoice(); only the way the order is named
    // and the reply differ.
    asynGet(invoiceCall(byShop(shopId), title, content), done);
}

void VLCheckOutService::addInvoiceTitle(
    const QString &title, const QString &content, const QString &sequenceId, Action<const VLModel &> done)
{
    const Params params { { "invoice_title", title }, { "invoice_content", content }, bySequence(sequenceId) };
    // The action is that of submitInvoice(), but the fields travel in the body of a POST and
    // `done` gets no order flow.
    asynPost({ .action = "submit_invoice", .body = formBody(params) }, done);
}

void VLCheckOutService::cancelInvoice(const QString &sequenceId, Action<const VLModel &> done)
{
    asynGet({ "cancel_invoice", { bySequence(sequenceId) } }, done);
}

void VLCheckOutService::delInvoiceByID(
    const QString &invoiceId, const QString &sequenceId, Action<const VLModel &> done)
{
    asynGet({ "del_invoice", { { "invoice_id", invoiceId }, bySequence(sequenceId) } }, done);
}

void VLCheckOutService::leaveMessage(const QString &message, const QString &sequenceId, Action<const OrderFlowN &> done)
{
    // The note is free text and goes in the body, together with the id, rather than among the
    // request's parameters.
    asynPost(messageCall(message, bySequence(sequenceId)), done, assembleOrderFlowV2);
}

void VLCheckOutService::leaveMessage2(const QString &message, const QString &shopId, Action<const VLModel &> done)
{
    asynPost(messageCall(message, byShop(shopId)), done);
}
