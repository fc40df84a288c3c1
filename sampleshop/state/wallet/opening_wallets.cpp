/*
 * Fills the wallets from a data file when the world is set up. Times in the file are counted from
 * the present, so the same data gives wallets that look equally fresh whenever it is loaded. A
 * wallet that names a customer goes to that customer; one that names nobody supplies the printed
 * cards and coupons that activate() hands out later.
 */
#include "sampleshop/state/wallet/opening_wallets.h"

#include "sampleshop/data_files.h"
#include "sampleshop/json.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

static Coupon couponFrom(const Json &line, Time now)
{
    // With 7 "days" the coupon began 30 days ago and ends in a week; a negative number gives one
    // that has ended. Without "shop" the seller stays empty, which is not the same as an id of 0.
    return {
        .number = textAt(line, "number"),
        .name = textAt(line, "name"),
        .value = moneyAt(line, "value"),
        .leastSpent = moneyAt(line, "least"),
        .seller = line.contains("shop") ? std::optional(numberAt(line, "shop")) : std::nullopt,
        .begins = now - 30 * Day,
        .ends = now + numberAt(line, "days") * Day,
        .usedFor = numberAt(line, "usedFor"),
        .source = textAt(line, "source", "活动赠送"),
    };
}

static GiftCard giftCardFrom(const Json &line, Time now)
{
    using enum GiftCard::State;
    // The file tells only the days that are left, so the beginning is counted back from the end: a
    // card with 95 days to go began 1000 days ago.
    constexpr Time GoodFor = 3 * 365 * Day;
    const Time ends = now + numberAt(line, "days") * Day;
    // "frozen" outweighs a password, and a card with neither is active from the start.
    return {
        .number = textAt(line, "number"),
        .password = textAt(line, "password"),
        .faceValue = moneyAt(line, "value"),
        .left = moneyAt(line, "value") - moneyAt(line, "spent"),
        .state = flagAt(line, "frozen") ? Frozen
            : line.contains("password") ? NotActivated
                                        : Active,
        .begins = ends - GoodFor,
        .ends = ends,
        .source = textAt(line, "source", "购买"),
    };
}

static YuanbaoTrade yuanbaoTradeFrom(const Json &line, Time now)
{
    // The values go by position and must keep the order of the fields in YuanbaoTrade.
    return { now - numberAt(line, "hours") * Hour, int(numberAt(line, "count")), textAt(line, "words"),
        YuanbaoTrade::Status(numberAt(line, "status", 1)), numberAt(line, "task") };
}

void addWallets(World &world)
{
    const Time now = world.now();
    for (const Json &wallet : dataJson("wallets.json")) {
        Customer *const owner = world.findCustomer(textAt(wallet, "customer"));
        // Yuanbao can't lie about unowned as printed cards do. Stopping here is also what lets the
        // last loop use owner without asking.
        if (!owner && (wallet.contains("customer") || wallet.contains("yuanbao")))
            qFatal("There is a wallet of an unknown customer");
        for (const Json &line : listAt(wallet, "coupons"))
            (owner ? owner->coupons : world.printedCoupons).append(couponFrom(line, now));
        for (const Json &line : listAt(wallet, "gift_cards"))
            (owner ? owner->giftCards : world.printedGiftCards).append(giftCardFrom(line, now));
        for (const Json &line : listAt(wallet, "yuanbao"))
            owner->yuanbao.trades.append(yuanbaoTradeFrom(line, now));
    }
}

}
