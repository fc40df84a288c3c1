/*
 * Shows a customer's coupons, gift cards and cash, and activates new cards. The listing handlers
 * read the customer from World and shape each entry against the world's clock, while activateCard
 * hands the change itself to activate.
 */
#include "sampleshop/shapes/wallet.h"

#include "sampleshop/actions/action.h"
#include "sampleshop/json.h"
#include "sampleshop/state/world.h"

// The coupons, gift cards and cash that a customer holds. Using them is a part of the settlement.

namespace sampleshop {

// The code with which both lists report that there is nothing to show: an empty wallet is answered
// as an error, not as an empty list.
static constexpr int HoldsNone = 100;

static Reply listOwnCoupons(World &world, const Call &call)
{
    const QList<Coupon> &coupons = world.customer(call).coupons;
    if (coupons.isEmpty())
        return Reply::error(HoldsNone, "您暂时没有礼券");
    const auto shape = [&](const Coupon &coupon) { return ownCouponShape(coupon, world.now()); };
    return Reply::ok({ { "coupon_list", listOf(coupons, shape) } });
}

static Reply listGiftCards(World &world, const Call &call)
{
    const Customer &customer = world.customer(call);
    if (customer.giftCards.isEmpty())
        return Reply::error(HoldsNone, "您暂时没有礼品卡");
    // The cards and their sum are both worked out for the world's current time, not the system's.
    const auto shape = [&](const GiftCard &card) { return giftCardShape(card, world.now()); };
    return Reply::ok(
        { { "cust_id", idText(customer.id) }, { "sum_remain_value", yuanText(giftMoneyOf(customer, world.now())) },
            { "vlmoney_list", listOf(customer.giftCards, shape) } });
}

static Reply getAccount(World &world, const Call &call)
{
    return Reply::ok({ { "cust_cash", yuanText(world.customer(call).cash) } });
}

// The result of activate decides between success and an error. The password may be missing, as the
// table requires only the number.
static Reply activateCard(World &world, const Call &call)
{
    return Reply::okUnless(activate(world, world.customer(call), call.text("number"), call.text("pwd")));
}

static const Area wallet {
    { "get_cust_coupon", Method::Get, {}, Login::Needed, listOwnCoupons },
    { "get_cust_vlmoney", Method::Get, {}, Login::Needed, listGiftCards },
    { "get_cust_account", Method::Get, {}, Login::Needed, getAccount },
    { "activate_coupon_vlmoney", Method::Get, { required("number"), optional("pwd") }, Login::Needed, activateCard },
};

}
