#pragma once

#include "sampleshop/state/trade/cart.h"
#include "sampleshop/state/wallet/coupon.h"

namespace sampleshop {

struct CouponOffer;
struct Task;

struct YuanbaoTrade {
    enum class Status { Failed = -1, Pending = 0, Credited = 1 };

    Time time = 0;
    int count = 0; // Below 0 when spent.
    QString words;
    Status status = Status::Credited;
    Id task = 0;
    QString coupon = {}; // The number of the one that was bought.
};

// A customer's bonus currency. All that there is to know follows from the trades.
struct Yuanbao {
    QList<YuanbaoTrade> trades; // The newest first.

    int sum(YuanbaoTrade::Status status) const;
    int total() const { return sum(YuanbaoTrade::Status::Credited); }
    const YuanbaoTrade *earned(Id task, Time day) const; // Null if it wasn't done on that day.
    int signOnReward(Time day) const; // It grows with the days in a row before that one.
};

Objection signOn(Customer &customer, Time now);

// Somebody has been at that target. Gives the task that this has done; null for a guest, and if it was done today.
const Task *doTask(Customer *customer, const QString &target, Time now);

const Coupon &giveCoupon(World &world, Customer &customer, const CouponOffer &offer, const QString &source);
Objection exchange(World &world, Customer &customer, const CouponOffer &offer);

}
