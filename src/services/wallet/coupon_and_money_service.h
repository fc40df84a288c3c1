#pragma once

#include "core/request/old_service.h"

// "vlmoney" is the money on gift cards: what the customer holds, and how much of it this order can take.
struct VLmoneyTotal : VLModel {
    TEXT_FIELDS(vlmoney_total, vlmoney_payable)
};

// One that the order in the making can use.
struct VLCoupon {
    TEXT_FIELDS(coupon_num, coupon_money, money, end_date, medium_scope_id, memo, minprice, type, statusCode, apply_id,
        shop_name, shop_id)
};

struct VLValidCoupon : VLModel {
    Records<VLCoupon> coupons;
};

// Paying a part of the order in the making with a coupon, gift cards or the balance; and activating the first two.
// A null text leaves its parameter out.
class VLCouponAndMoneyService : public VLOldService {
public:
    using Done = Action<const VLModel &>;

    void activateCouponMoney(const QString &number, const QString &password, Done done);

    void checkCouponExists(const QString &shopId, Done done);
    void getValidCoupon(const QString &shopId, Action<const VLValidCoupon &> done);
    void useCoupon(const QString &number, const QString &shopId, Done done);
    void useCoupon(const QString &number, const QString &barginTotal, const QString &barginTotalPub,
        const QString &shopId, Done done);
    void cancelCouponMoney(const QString &orderSequenceId, Done done);

    void getMoneyTotal(Action<const VLmoneyTotal &> done);
    void useMoney(const QString &vlmoneyTotal, const QString &vlmoneyUse, const QString &orderSequenceId, Done done);
    void cancelVLMoney(const QString &orderSequenceId, Done done);

    void useMoney(const QString &cash, const QString &orderSequenceId, Done done); // From the balance.
    void cancel_cash_money(const QString &orderSequenceId, Done done);
};
