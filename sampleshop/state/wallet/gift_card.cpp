/*
 * Adds up, charges and refunds the money on gift cards, and puts new cards and printed coupons
 * into a customer's hands. chargeGiftCards() tells how much it took from each card, and
 * refundGiftCards() needs that map to undo it.
 */
#include "sampleshop/state/wallet/gift_card.h"

#include "sampleshop/state/world.h"

namespace sampleshop {

Fen giftMoneyOf(const Customer &customer, Time now)
{
    Fen sum = 0;
    for (const GiftCard &card : customer.giftCards)
        sum += card.isUsableAt(now) ? card.left : 0;
    return sum;
}

QMap<QString, Fen> chargeGiftCards(Customer &customer, Fen amount, Time now)
{
    QMap<QString, Fen> charges;
    // This reorders the customer's own list for good; cards that end together keep their order.
    std::ranges::stable_sort(customer.giftCards, {}, &GiftCard::ends);
    for (GiftCard &card : customer.giftCards) {
        if (amount == 0 || !card.isUsableAt(now))
            continue;
        // With 30 and 50 yuan on two cards, a charge of 60 empties the first and leaves 20 on the
        // second.
        const Fen charge = std::min(amount, card.left);
        charges[card.number] = charge;
        card.left -= charge;
        amount -= charge;
    }
    // Release builds drop this check, so callers have to cap the amount by giftMoneyOf() for the
    // same time.
    Q_ASSERT(amount == 0);
    return charges;
}

void refundGiftCards(Customer &customer, const QMap<QString, Fen> &charges)
{
    // Cards that paid nothing aren't in the map and get 0.
    for (GiftCard &card : customer.giftCards)
        card.left += charges.value(card.number);
}

Objection activate(World &world, Customer &customer, const QString &number, const QString &password)
{
    const auto opens = [&](const GiftCard &card) {
        return card.number == number && card.password == password && card.state == GiftCard::State::NotActivated;
    };
    if (const auto printed = std::ranges::find_if(world.printedGiftCards, opens);
        printed != world.printedGiftCards.end()) {
        // Once moved, the card is found by the search below, which activates both kinds.
        customer.giftCards.append(*printed);
        world.printedGiftCards.erase(printed);
    }
    if (const auto card = std::ranges::find_if(customer.giftCards, opens); card != customer.giftCards.end()) {
        card->state = GiftCard::State::Active;
        return {};
    }

    const auto coupon = std::ranges::find(world.printedCoupons, number, &Coupon::number);
    // Printed coupons have no password, so typing one rules them out.
    if (coupon == world.printedCoupons.end() || !password.isEmpty())
        return "卡号或密码不正确，或该卡已被激活";
    customer.coupons.append(*coupon);
    world.printedCoupons.erase(coupon);
    return {};
}

}
