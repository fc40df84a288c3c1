/*
 * Works out from the text fields of an order what a screen may offer and show: buttons, icon,
 * points, gifts, prices and receiver. Nothing is stored between calls. List records and detail
 * records have different field names, hence the overloads. Some rules go by the status text and
 * others by the numeric code, so a new state has to be considered in both sets of constants.
 */
#include "features/orders/order_rules.h"

#include "core/support/money.h"
#include "services/trade/coupon_number.h"
#include "shell/screens.h"

namespace {

using enum OrderButton;

namespace Status {
// Compared as whole strings with what the order carries, so a different wording matches none of
// them.
constexpr auto Picked = "已配货";
constexpr auto Shipped = "已发货";
constexpr auto Delivered = "已送达";
constexpr auto Completed = "交易成功";
constexpr auto Failed = "交易未成功";
constexpr auto AwaitingPickUp = "等待自提";
constexpr auto Cancelled = "取消";
}

namespace Code {
// From New to Completed the numbers grow with the progress of the order; canCancel relies on that
// when it tests a range.
enum : int {
    Cancelled = cancelledOrderCode,
    New = 0,
    Picked = 100,
    Shipped = 300,
    Delivered = 400,
    Completed = 1000,
    Failed = 1100
};
}

constexpr int EbookType = 98;
constexpr auto CashOnDeliveryId = "1";
constexpr auto CashOnDeliveryName = "货到付款";

bool isOneOf(const QString &status, const QStringList &statuses)
{
    return statuses.contains(status);
}

bool isMerchant(const QString &shopId)
{
    // An id that reads as 0 stands for our own shop.
    return integerOf(shopId) != 0;
}

// Our own warehouse can stop a parcel until it leaves; a merchant only before work on it has begun.
bool canCancel(qint64 code, const QString &shopId)
{
    // With code 100 an order from shop "0" can still be cancelled, but one from shop "7" can't;
    // with 300 neither can. Codes below 0 are out for both.
    return code >= Code::New && code <= (isMerchant(shopId) ? Code::New : Code::Picked);
}

}

bool isEbook(const VLNormalOrderItem &order)
{
    return integerOf(order.ordertype) == EbookType;
}

bool isCancelled(const VLNormalOrderItem &order)
{
    return integerOf(order.order_status) == Code::Cancelled;
}

bool isClosed(const VLNormalOrderItem &order)
{
    return isOneOf(order.status, { Status::Cancelled, Status::Delivered, Status::Completed });
}

bool showsPayable(const VLNormalOrderItem &order)
{
    // Names the states that rule payment out, so any other code, such as 0 or 100, counts as
    // payable.
    const QList<qint64> settled { Code::Cancelled, Code::Shipped, Code::Delivered, Code::Completed, Code::Failed };
    return !settled.contains(integerOf(order.order_status));
}

QList<OrderButton> buttonsOf(const VLNormalOrderItem &order)
{
    const bool isTracked
        = isOneOf(order.status, { Status::Shipped, Status::Delivered, Status::Completed, Status::Failed });
    // A merchant who collects the cash himself gets no confirmation from the customer while the
    // order is shipped; one awaiting pick-up can still be confirmed.
    const bool merchantCollects = isMerchant(order.shopid) && order.payid == CashOnDeliveryId;
    const bool canConfirm
        = order.status == Status::AwaitingPickUp || (order.status == Status::Shipped && !merchantCollects);

    // The order of appending is the order of the result. A shipped order from our own shop with
    // code 300 gives Track and Confirm; the same as an e-book gives only Reader.
    QList<OrderButton> buttons;
    if (isTracked)
        buttons.append(isEbook(order) ? Reader : Track);
    if (canConfirm && !isEbook(order))
        buttons.append(Confirm);
    if (canCancel(integerOf(order.order_status), order.shopid))
        buttons.append(Cancel);
    return buttons;
}

bool isEbook(const OrderDetailInfo &order)
{
    return integerOf(order.order_type) == EbookType;
}

bool isChangeable(const OrderDetailInfo &order)
{
    return integerOf(order.OrderStatusCode) == Code::New;
}

QList<OrderButton> buttonsOf(const OrderDetailInfo &order)
{
    const qint64 code = integerOf(order.OrderStatusCode);
    const bool hasEnded = isOneOf(order.OrderStatus, { Status::Completed, Status::Failed });
    // The first rule that fits wins, so their order matters. This one must precede the rules for
    // ended and cancelled orders, which would offer BuyAgain for an e-book.
    if (isEbook(order) && (hasEnded || code == Code::Cancelled))
        return {};
    // Before the test of canCancel, which for an unpaid order with code 0 would give Cancel
    // without Pay.
    if (order.OrderStatus == awaitingPaymentStatus)
        return { Cancel, Pay };
    if (order.OrderStatus == Status::AwaitingPickUp)
        return { Confirm };
    if (hasEnded)
        return { Track, BuyAgain };
    if (code == Code::Cancelled)
        return { BuyAgain };
    if (canCancel(code, order.shop_id))
        return { Cancel };

    // Here the way of paying is known by its name, where a list record has an id.
    const bool merchantCollects = isMerchant(order.shop_id) && order.PayTypeName == CashOnDeliveryName;
    if (code == Code::Shipped && !merchantCollects)
        return { Track, Confirm };
    // A shipped order gets here only if the merchant collects the cash.
    if (code == Code::Shipped || code == Code::Delivered)
        return { Track };
    return {};
}

QString stateIconOf(const OrderDetailInfo &order)
{
    if (isOneOf(order.OrderStatus, { Status::Picked, Status::Shipped, Status::Delivered, Status::Completed }))
        return "orderdetails_delivered";
    if (order.OrderStatus == Status::Failed)
        return "orderdetails_stockout";
    // The texts are tried first, and the code decides only when none of them fits. What isn't
    // cancelled either is shown as waiting.
    return integerOf(order.OrderStatusCode) == Code::Cancelled ? "orderdetails_cancel" : "orderdetails_waiting";
}

QString pointsTextOf(const OrderDetailInfo &order)
{
    switch (integerOf(order.OrderStatusCode)) {
    case Code::Completed:
        return QString("此订单获得积分：%1").arg(integerOf(order.ObtainTotalPoints));
    case Code::Failed:
        return "此订单交易未成功，不能获得积分";
    case Code::Cancelled:
        return "此订单已取消，不能获得积分";
    // Covers the codes still on their way, such as 100 or 300, and unknown ones too.
    default:
        return "此订单积分将在交易成功后计入您的账户";
    }
}

QList<Value> giftsOf(const OrderDetailInfo &order)
{
    QList<Value> gifts;
    // Only the first entry of a product is tested; if that is a real gift, all its entries are
    // taken.
    for (const auto &product : order.products) {
        // A product without gifts may still come with one entry, whose id says "none".
        if (!isOneOf(product->gift_list[0]["gift_product_id"].text(), { "0", " " }))
            gifts += product->gift_list.elements();
    }
    return gifts;
}

QString itemsToBuyAgain(const OrderDetailInfo &order)
{
    QStringList items;
    for (const auto &product : order.products) {
        // Anything but "0" counts as buyable, a missing value included. Two products give a text
        // such as "123.2,456.1", each an id with its quantity.
        if (product->is_buyable != "0")
            items.append(product->vl_id + '.' + product->Quantity);
    }
    return items.isEmpty() ? "" : items.join(',');
}

OrderReceiver receiverOf(const OrderDetailInfo &order)
{
    // Splits at the full-width comma: "A，B，C，D，E" gives the area "B,C,D" and the detail "E", and
    // the first part is dropped. Parts that are missing become empty, so "A，B" gives "B,,". With
    // no such comma at all, only the order id is returned.
    const QStringList parts = order.ReceiverAddress.split("，"); // Country, province, city, district, street.
    if (parts.size() < 2)
        return { order.OrderId };
    return {
        .order_id = order.OrderId,
        .name = order.ReceiverName,
        .phone = order.ReceiverMobilePhone,
        .telephone = order.ReceiverFixTel,
        .area = QStringList { parts.value(1), parts.value(2), parts.value(3) }.join(','),
        .address_detail = parts.value(4),
        .zip = order.rcv_zip,
    };
}

QList<PriceRow> priceRowsOf(const OrderDetailInfo &order)
{
    // These two rows are there even when the amount is zero; the deductions below appear only
    // above zero, with a minus sign in front.
    QList<PriceRow> rows { { "商品金额总计", moneyText(order.ProductTotal, Yuan::Spaced) },
        { "运费", moneyText(order.ShippingFee, Yuan::Spaced) } };
    const PriceRow deductions[] = {
        { isGiftCard(order.CouponId) ? "礼品卡冲抵" : "礼券冲抵", order.CouponAmount },
        { "账户余额冲抵", order.CustCreditUsed },
        { "手机下单立减", order.TotalActivityFee },
        { "积分抵现金", order.PointDeductionAmount },
    };
    for (const auto &[title, amount] : deductions) {
        if (realOf(amount) > 0)
            rows.append({ title, "-" + moneyText(amount, Yuan::Spaced) });
    }
    return rows;
}

int reachedStages(const QList<Value> &route)
{
    // Searches from the end for the last stage with a time. If only the second and third of five
    // have one, the result is 3, so a gap before it counts as reached.
    for (int count = route.size(); count > 0; --count) {
        if (!route[count - 1]["time_point"].text().isEmpty())
            return count;
    }
    // When no stage has a time, the whole route counts: four such stages give 4, and an empty
    // route gives 0.
    return route.size();
}

QString withoutNulls(QString text)
{
    // The text was passed by value, so the caller's string stays as it was.
    return text.remove("<null>").remove("(null)");
}
