/*
 * Holds the order as it stood when the panel opened, the coupons last loaded and the choice made
 * so far, from which the table is redrawn after a tap.
 */
#pragma once

#include "features/settlement/panels/order_change.h"
#include "kit/tables/fixed_table.h"
#include "services/trade/order_flow.h"
#include "services/wallet/coupon_and_money_service.h"

// The panel in which one tap applies a coupon to the settlement, or takes it off.
class MyCouponController : public ui::ViewController {
public:
    MyCouponController(const QString &shopId, const OrderFlowN &moneyTotal, Action<> updata);

private:
    void viewDidLoad() override;
    void update();
    void getCouponDataLoad(const VLValidCoupon &reply);

    void showCoupons();
    void addAmounts();
    void addCoupon(const VLCoupon &coupon);
    void toggleNoCoupon();
    void choose(const QString &number);
    void useSelected();

    const QString shopId_;
    const OrderFlowN moneyTotal_;
    Records<VLCoupon> coupons_;
    // Starts empty when the order came with no coupon or with a gift card.
    QString selectedCouponNum_;
    // While set, it overrides selectedCouponNum_ without clearing it.
    bool wantsNone_ = false;

    VLCouponAndMoneyService couponService_;
    Loader loader_ { this, &MyCouponController::update };
    OrderChange change_;
    const Ref<FixedTable> table_ = make<FixedTable>();
};
