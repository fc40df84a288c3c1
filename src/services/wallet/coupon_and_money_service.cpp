/*
 * Turns each payment step into a named request with its parameters and hands the reply to the
 * caller's callback. Steps that activate, use or cancel something go through asynGet(), lookups
 * through asynRead(). Using a coupon names the coupon and the shop; cancelling it, and using or
 * cancelling gift card money and the balance, goes by order sequence id.
 */
#include "services/wallet/coupon_and_money_service.h"

static VLValidCoupon assembleValidCoupons(const Value &reply)
{
    VLValidCoupon valid;
    valid.coupons = recordsFrom<VLCoupon>(reply["coupons"]);
    return valid;
}

void VLCouponAndMoneyService::activateCouponMoney(const QString &number, const QString &password, Done done)
{
    // A null text would drop its parameter, so a missing password becomes an empty one and "pwd"
    // is still sent.
    asynGet(
        { "activate_coupon_vlmoney", { { "number", number }, { "pwd", password.isNull() ? "" : password } } }, done);
}

void VLCouponAndMoneyService::checkCouponExists(const QString &shopId, Done done)
{
    asynRead({ "check_coupon_exists", { { "shop_id", shopId } } }, done);
}

void VLCouponAndMoneyService::getValidCoupon(const QString &shopId, Action<const VLValidCoupon &> done)
{
    asynRead({ "get_valid_coupon", { { "shop_id", shopId } } }, done, assembleValidCoupons);
}

void VLCouponAndMoneyService::useCoupon(const QString &number, const QString &shopId, Done done)
{
    // The two empty braces make null texts, so neither bargain total is sent: the request carries
    // just the shop and the number.
    useCoupon(number, {}, {}, shopId, done);
}

void VLCouponAndMoneyService::useCoupon(
    const QString &number, const QString &barginTotal, const QString &barginTotalPub, const QString &shopId, Done done)
{
    const Params params { { "shop_id", shopId }, { "coupon_number", number }, { "bargin_total", barginTotal },
        { "bargin_total_pub", barginTotalPub } };
    asynGet({ "use_coupon", params }, done);
}

void VLCouponAndMoneyService::cancelCouponMoney(const QString &orderSequenceId, Done done)
{
    asynGet({ "cancel_coupon_money", { { "order_sequence_id", orderSequenceId } } }, done);
}

void VLCouponAndMoneyService::getMoneyTotal(Action<const VLmoneyTotal &> done)
{
    asynRead({ "get_vlmoney_total" }, done);
}

// The count of texts picks the overload: three spend gift card money, two spend the balance.
// Dropping an argument here still compiles and pays from the other source.
void VLCouponAndMoneyService::useMoney(
    const QString &vlmoneyTotal, const QString &vlmoneyUse, const QString &orderSequenceId, Done done)
{
    const Params params { { "order_sequence_id", orderSequenceId }, { "vlmoney_total", vlmoneyTotal },
        { "vlmoney_use", vlmoneyUse } };
    asynGet({ "use_vlmoney", params }, done);
}

void VLCouponAndMoneyService::cancelVLMoney(const QString &orderSequenceId, Done done)
{
    asynGet({ "cancel_velora_money", { { "order_sequence_id", orderSequenceId } } }, done);
}

void VLCouponAndMoneyService::useMoney(const QString &cash, const QString &orderSequenceId, Done done)
{
    asynGet({ "use_cash_money", { { "order_sequence_id", orderSequenceId }, { "money", cash } } }, done);
}

void VLCouponAndMoneyService::cancel_cash_money(const QString &orderSequenceId, Done done)
{
    asynGet({ "cancel_cash_money", { { "order_sequence_id", orderSequenceId } } }, done);
}
