/*
 * Turns the text fields of orders, carts and replies into decisions, and shows two alerts. Amounts
 * are compared as Money rather than as text, and codes as integers. No state is kept here, so the
 * functions can be called in any order.
 */
#include "features/settlement/settlement_rules.h"

#include "core/support/data.h"
#include "kit/dialogs/alert_view.h"

namespace SettlementRules {

Step stepOf(const OrderFlowDetailN &order)
{
    // Steps 2 and 3 both count as payment; any other number outside 0 to 3, a negative one too,
    // ends as Done.
    const qint64 step = integerOf(order.cur_edit_step);
    return step == 0 ? Step::Address : step == 1 ? Step::Delivery : step == 2 || step == 3 ? Step::Payment : Step::Done;
}

Money giftMoneyUsedBy(const OrderFlowDetailN &order)
{
    return isGiftCard(order.coupon_number) ? Money::fromYuan(order.coupon_amount) : Money();
}

bool needsPaymentPassword(const OrderFlowN &flow)
{
    // A gift card with an amount of zero pays nothing, so by itself it calls for no password.
    const bool usesGiftCard = isGiftCard(flow.coupon_number) && !isZero(flow.coupon_amount);
    return integerOf(flow.is_set_payment_password) == 1 && integerOf(flow.payment_password_enabled) == 1
        && (usesGiftCard || !isZero(flow.cust_cash_used));
}

bool goesByShop(const QString &key)
{
    return integerOf(key) == 6666;
}

QStringList goodsOf(const Records<CartItem> &items)
{
    QStringList goods;
    for (const auto &item : items) {
        // Product 12 with a count of 3 becomes "12*3". The sort below makes carts with the same
        // goods equal, whatever their order.
        if (integerOf(item->is_gift_product) == 0)
            goods += item->product_id + '*' + item->product_count;
    }
    goods.sort();
    return goods;
}

Things orderOf(const QStringList &goods)
{
    QStringList ids = goods;
    // "12*3" becomes "12", so the same products in another quantity still name the same order.
    for (QString &id : ids)
        id = id.section('*', 0, 0);
    return Things("order", ids);
}

bool endsSettlement(const VLModel &reply)
{
    return reply.errorCode == ErrorCode::LoginNeeded || reply.errorCode == NothingToSettle
        || reply.errorCode == OrderHasChanged;
}

void tellSubmissionFailed(const VLModel &refusal)
{
    if (refusal.errorCode != ErrorCode::LoginNeeded) // The login itself says so, and would cover the alert.
        VLAlertView::callAlertWhenFree("提交订单失败！", refusal.getErrorMsg(), { "确定" });
}

void tellOrderHasChanged()
{
    VLAlertView::callAlertWhenFree({}, "订单内容有变化，请核对后再提交", { "确定" });
}

QString realText(const QString &text)
{
    return VLFunction::checkStringValid(text) ? text : QString();
}

QString twoDecimals(const QString &amount)
{
    return Money::fromYuan(amount).yuan();
}

bool isZero(const QString &amount)
{
    return Money::fromYuan(amount) == Money();
}

}
