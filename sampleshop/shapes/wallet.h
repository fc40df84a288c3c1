#pragma once

#include "sampleshop/json_fwd.h"
#include "sampleshop/units.h"

namespace sampleshop {

struct Coupon;
struct CouponOffer;
struct GiftCard;
struct Task;

Json ownCouponShape(const Coupon &coupon, Time now); // In the customer's list.
Json usableCouponShape(const Coupon &coupon); // As a settlement offers it.
Json giftCardShape(const GiftCard &card, Time now);
Json couponOfferShape(const CouponOffer &offer, Time now);
Json doneTaskShape(const Task &task); // A "task_result".

}
