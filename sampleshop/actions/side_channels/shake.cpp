/*
 * Runs the shake game: tells a device its remaining chances, draws prizes and turns a won coupon
 * code into a customer's coupon. The device's Shaking record holds the times of its draws and the
 * codes not yet bound. The times serve twice: those of today give the chances left, and their
 * total number decides the next prize. A coupon takes two steps, since waggle_draw puts a code on
 * the device and waggle_bind_coupon, which needs a login, exchanges it.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/pages/page.h"
#include "sampleshop/routes.h"
#include "sampleshop/shapes/viewer.h"
#include "sampleshop/state/world.h"

// Shake to win. Chances belong to a device, and the prizes come in turn: a coupon, a product, a red envelope.

namespace sampleshop {

constexpr int DailyShakes = 6;
constexpr Id ShakeCouponOffer = 4801;

static int shakesLeft(const World &world, const Shaking &shaking)
{
    // Today's date is worked out once, when the lambda is made. Days are compared and not spans of
    // 24 hours, so all chances return when the date changes. Of eight draws with two today, four
    // chances are left.
    const auto isToday = [today = dateText(world.now())](Time draw) { return dateText(draw) == today; };
    return DailyShakes - int(std::ranges::count_if(shaking.draws, isToday));
}

static Json chancesShape(int left)
{
    return { { "left_times", left }, { "total_times", DailyShakes },
        { "message", left > 0 ? QString("今天还可以摇 %1 次").arg(left) : QString("今天的机会用完了，明天再来") } };
}

static Json couponPrize(World &world, Shaking &shaking)
{
    // The new id makes the code unique. It stays with the device until bindWonCoupon takes it out.
    shaking.unboundCoupons += "w" + idText(world.newId());
    return { { "prize_type", "coupon" }, { "title", "恭喜，摇到 20 元礼券一张" },
        { "apply_id", idText(ShakeCouponOffer) }, { "captcha", shaking.unboundCoupons.last() } };
}

static Json productPrize(const Viewer &viewer, qsizetype round)
{
    constexpr Id Products[] = { 1651, 1516, 1207, 1401 };
    // The remainder makes the row of products start over: rounds 0 to 3 go through it once, and
    // round 4 gives the first again.
    const Item item = catalogue().item(Products[round % std::size(Products)]);
    return { { "prize_type", "product" }, { "title", "为你摇到好物：" + item.product->name },
        { "img_url", viewer.picture(item) }, { "product_id", item.id() } };
}

static Json envelopePrize(const QString &root)
{
    return { { "prize_type", "red_envelope" }, { "message_red", "摇到 10 个红包" },
        { "message_red_wrap", "分享给朋友，大家一起领" }, { "share_link", root + "/m/envelope.html" },
        { "share_link_title", "我在 Velora 摇到了红包，分你一个" } };
}

static Reply getShakeConfig(World &world, const Call &call)
{
    return Reply::ok(chancesShape(shakesLeft(world, world.devices[call.udid()].shaking)));
}

static Reply drawPrize(World &world, const Call &call)
{
    constexpr int Kinds = 3;
    Shaking &shaking = world.devices[call.udid()].shaking;
    if (shakesLeft(world, shaking) <= 0)
        return Reply::refuse("今天的机会用完了");
    // Counts the draws of all days, so the turn of prizes goes on the next day. It must be read
    // before this draw is added, and removing old draws from the list would shift the turn.
    const qsizetype turn = shaking.draws.size();
    shaking.draws += world.now();

    // Turn 0 gives a coupon, turn 1 a product and turn 2 an envelope; turn 4 is a product again,
    // of round 4 / 3 = 1.
    Json reply = turn % Kinds == 0 ? couponPrize(world, shaking)
        : turn % Kinds == 1        ? productPrize(Viewer(world, call), turn / Kinds)
                                   : envelopePrize(call.root());
    // The draw is already recorded, so the first of a day reports five left. The two sets of keys
    // do not overlap, so no part of the prize is overwritten.
    reply.update(chancesShape(shakesLeft(world, shaking)));
    return Reply::ok(reply);
}

static Reply bindWonCoupon(World &world, const Call &call)
{
    QStringList &unbound = world.devices[call.udid()].shaking.unboundCoupons;
    // removeOne both checks the code and uses it up, so a code works once. The offer is tested
    // first; a wrong one leaves the code in place. The code must have been won on the device that
    // now binds it.
    if (call.id("apply_id") != ShakeCouponOffer || !unbound.removeOne(call.text("captcha")))
        return Reply::refuse("这张礼券已经领取过了");
    // Amounts are in hundredths: 2000 is 20 off from 9900, that is 99, as the name says. The seven
    // days run from the binding and not from the draw.
    world.customer(call).coupons.prepend({ .number = call.text("captcha"),
        .name = "摇一摇满 99 减 20",
        .value = 2000,
        .leastSpent = 9900,
        .begins = world.now(),
        .ends = world.now() + 7 * Day,
        .source = "摇一摇" });
    // Code 0 with a text: the client gets a success that carries a message.
    return Reply::error(0, "领取成功");
}

static const Route sharedEnvelope("/m/envelope.html", [](const Visit &) {
    return pageReply({ "红包", Html::from("red_envelope") });
});

static const Area shake {
    { "waggle_get_config", Method::Get, {}, Login::Optional, getShakeConfig },
    { "waggle_draw", Method::Get, {}, Login::Optional, drawPrize },
    { "waggle_bind_coupon", Method::Get, { required("apply_id", Kind::Id), required("captcha") }, Login::Needed,
        bindWonCoupon },
};

}
