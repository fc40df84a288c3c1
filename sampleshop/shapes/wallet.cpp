/*
 * Describes coupons, gift cards, coupon offers and finished tasks for clients. couponBasicsShape
 * makes the part that a customer's own coupons share with those usable for an order, and the two
 * public functions add their fields to it. States such as expired or usable aren't read as ready
 * texts but worked out from the time that the caller passes.
 */
#include "sampleshop/shapes/wallet.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/catalogue/club.h"
#include "sampleshop/json.h"
#include "sampleshop/state/wallet/coupon.h"
#include "sampleshop/state/wallet/gift_card.h"

namespace sampleshop {

static QString periodText(Time begins, Time ends)
{
    return dateText(begins) + "至" + dateText(ends);
}

// Whole amounts lose their decimals: "5.00" becomes "5", while "5.50" stays as it is.
static QString faceValueText(Fen value)
{
    return yuanText(value).remove(".00");
}

// What both forms of a customer's coupon have. Type 0 is good for all products.
static Json couponBasicsShape(const Coupon &coupon)
{
    // A coupon that isn't tied to a seller goes out with the shop id 0 and an empty shop name.
    const Seller *seller = coupon.seller ? catalogue().findSeller(*coupon.seller) : nullptr;
    // A used coupon is worth 0 in money; ownCouponShape still shows its value as face_value.
    return {
        { "apply_id", idText(coupon.offer) },
        { "type", coupon.category == 0 ? "0" : "1" },
        { "memo", coupon.name },
        { "money", yuanText(coupon.usedFor ? 0 : coupon.value) },
        { "minprice", yuanText(coupon.leastSpent) },
        { "shop_id", idText(seller ? seller->id : 0) },
        { "shop_name", seller ? seller->name : "" },
    };
}

static QString flagOf(const Coupon &coupon, Time now)
{
    constexpr Time Soon = 5 * Day;
    // Being used is tested first, so a used coupon reads as used even after its end. One that is
    // neither used nor still to begin counts as expired.
    if (!coupon.isUsableAt(now))
        return coupon.usedFor ? "已使用" : now < coupon.begins ? "未生效" : "已过期";
    // A coupon with exactly five days left already counts as ending soon.
    return coupon.ends - now <= Soon ? "即将到期" : "可用";
}

Json ownCouponShape(const Coupon &coupon, Time now)
{
    Json shape = couponBasicsShape(coupon);
    shape.update({
        { "name", coupon.number },
        { "remark", coupon.name },
        { "face_value", faceValueText(coupon.value) },
        { "flag", flagOf(coupon, now) },
        { "start_date", dateTimeText(coupon.begins) },
        { "end_date", dateTimeText(coupon.ends) },
        { "valid_date", periodText(coupon.begins, coupon.ends) },
        { "use_platform", "网站、手机客户端" },
        { "source", coupon.source },
        { "order_id", coupon.usedFor ? idText(coupon.usedFor) : "" },
    });
    return shape;
}

Json usableCouponShape(const Coupon &coupon)
{
    Json shape = couponBasicsShape(coupon);
    shape.update({ { "coupon_num", coupon.number }, { "coupon_money", yuanText(coupon.value) },
        { "end_date", dateText(coupon.ends) } });
    return shape;
}

static QString statusOf(const GiftCard &card, Time now)
{
    // The order of these tests decides: an empty card reads as used up even if it has also
    // expired, and an expired one isn't shown as frozen. The moment of ends itself is already too
    // late.
    if (card.left == 0)
        return "已用完";
    if (now >= card.ends)
        return "已过期";
    // What is left here is neither frozen nor usable, and is shown as not yet activated.
    return card.state == GiftCard::State::Frozen ? "冻结" : card.isUsableAt(now) ? "可用" : "未激活";
}

// Unlike all other amounts, those of a card come with their sign.
Json giftCardShape(const GiftCard &card, Time now)
{
    return {
        { "money_id", card.number },
        { "face_value", "￥" + faceValueText(card.faceValue) },
        { "remain_value", "￥" + yuanText(card.left) },
        { "status", statusOf(card, now) },
        { "deadline", dateText(card.ends) },
        { "valid_date", periodText(card.begins, card.ends) },
        { "source", card.source },
    };
}

Json couponOfferShape(const CouponOffer &offer, Time now)
{
    // An offer without a merchant takes its shop name from the category, so one of the two must be
    // set. The dates are those of a coupon that starts now, and so move with each call.
    return {
        { "apply_id", idText(offer.id) },
        { "coupon_name", offer.name() },
        { "description", offer.name() },
        { "coupon_money", yuanText(offer.value) },
        { "consume_yb", offer.cost },
        { "coupon_type", "1" },
        { "coupon_type_msg", offer.condition() },
        { "shop_id", idText(offer.merchant ? offer.merchant->id : 0) },
        { "shop_name", offer.merchant ? offer.merchant->name : offer.category->name },
        { "begin_date", dateTimeText(now) },
        { "end_date", dateTimeText(now + CouponOffer::GoodFor) },
    };
}

Json doneTaskShape(const Task &task)
{
    const QString reward = QString("%1元宝").arg(task.reward);
    return { { "errorMsg", "您获得了" + reward + "，" }, { "task_reward", reward } };
}

}
