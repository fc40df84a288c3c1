/*
 * Keeps yuanbao as a list of trades in which earning counts up and exchanging counts down. No
 * separate mark says that a task is done: earned() looks for a trade of that task on the day, and
 * both the limit of once a day and the sign-on streak rest on it. New trades are put in front.
 */
#include "sampleshop/state/wallet/yuanbao.h"

#include "sampleshop/catalogue/club.h"
#include "sampleshop/checks/identity.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

int Yuanbao::sum(YuanbaoTrade::Status status) const
{
    int sum = 0;
    for (const YuanbaoTrade &trade : trades)
        sum += trade.status == status ? trade.count : 0;
    return sum;
}

const YuanbaoTrade *Yuanbao::earned(Id task, Time day) const
{
    // Compares calendar dates, not 24 hours: a task done just before midnight can be done again
    // just after it.
    const auto found = std::ranges::find_if(
        trades, [&](const YuanbaoTrade &trade) { return trade.task == task && dateText(trade.time) == dateText(day); });
    return found == trades.end() ? nullptr : &*found;
}

int Yuanbao::signOnReward(Time day) const
{
    constexpr int MostExtra = 5;
    int extra = 0;
    // Counts back from the day before and stops at the first gap. Three days signed on in a row
    // add 3 to the reward, and eight add 5. The day itself isn't looked at, so the result is the
    // same before and after signing on.
    while (extra < MostExtra && earned(Task::SignOn, day - (extra + 1) * Day))
        ++extra;
    return club().findTask(Task::SignOn)->reward + extra;
}

static bool earn(Yuanbao &yuanbao, const Task &task, int reward, Time now)
{
    if (yuanbao.earned(task.id, now))
        return false;
    yuanbao.trades.prepend({ .time = now, .count = reward, .words = task.name, .task = task.id });
    return true;
}

Objection signOn(Customer &customer, Time now)
{
    const int reward = customer.yuanbao.signOnReward(now);
    return earn(customer.yuanbao, *club().findTask(Task::SignOn), reward, now) ? Objection() : "今天已经签到过了";
}

const Task *doTask(Customer *customer, const QString &target, Time now)
{
    const auto task = std::ranges::find(club().tasks, target, &Task::target);
    // Null also if the customer is null, the target is unknown or the task has been done today, so
    // callers such as placeOrder() needn't check first.
    return customer && task != club().tasks.end() && earn(customer->yuanbao, *task, task->reward, now) ? &*task
                                                                                                       : nullptr;
}

const Coupon &giveCoupon(World &world, Customer &customer, const CouponOffer &offer, const QString &source)
{
    // A merchant's number is lengthened by a hash, as clients tell it by its length.
    const QString number = "q" + idText(world.newId());
    // The reference points into the customer's list and may dangle once another coupon is added.
    return customer.coupons.emplace_back(Coupon {
        .number = offer.merchant ? number + md5(number).toLower() : number,
        .name = offer.name(),
        .value = offer.value,
        .leastSpent = offer.leastSpent,
        .seller = offer.merchant ? std::optional(offer.merchant->id) : std::nullopt,
        .begins = world.now(),
        .ends = world.now() + CouponOffer::GoodFor,
        .category = offer.category->id,
        .offer = offer.id,
        .source = source,
    });
}

Objection exchange(World &world, Customer &customer, const CouponOffer &offer)
{
    if (customer.yuanbao.total() < offer.cost)
        return "您的元宝不够了，做任务赚一些吧";
    // The coupon has to exist first, because the trade records its name and number.
    const Coupon &coupon = giveCoupon(world, customer, offer, "元宝兑换");
    customer.yuanbao.trades.prepend(
        { .time = world.now(), .count = -offer.cost, .words = "兑换礼券：" + coupon.name, .coupon = coupon.number });
    return {};
}

}
