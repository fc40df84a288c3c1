/*
 * Reads the promotions and answers what they cover, when they run and what they save. Their dates
 * are relative to the opening of a shop, so readPromotions takes that time and gives a new list at
 * each call instead of sharing one.
 */
#include "sampleshop/catalogue/promotion.h"

#include "sampleshop/data_files.h"
#include "sampleshop/json.h"

namespace sampleshop {

bool Promotion::covers(const Product &product) const
{
    const bool isInCategory = category == product.category->key || category == product.category->top().key;
    // A product listed by id is covered whoever sells it, even an e-book. The seller and e-book
    // conditions hold only for coverage by category, which may be the product's own or the top one
    // above it.
    return products.contains(product.id) || (isInCategory && product.seller->id == seller && !product.isEbook());
}

bool Promotion::runsAt(Time time) const
{
    // The first second counts, the last doesn't, so one sale can begin when another ends without
    // both running.
    return type != Type::TimedSale || (time >= begins && time < ends);
}

Fen Promotion::savingOn(Fen spent) const
{
    Fen saving = 0;
    // The last tier reached wins and tiers don't add up, which is why they must rise. With 100
    // saving 10 and 200 saving 30, spending 250 saves 30, and spending 99 saves nothing.
    for (const Tier &tier : tiers) {
        if (spent >= tier.spend)
            saving = tier.save;
    }
    return saving;
}

static Promotion promotionFrom(const Json &line, Time opening)
{
    // "begins" and "ends" count minutes from the opening, so 60 is an hour after it. Left out,
    // they give a span from 7 days before to 30 days after.
    Promotion promotion {
        .id = numberAt(line, "id"),
        .type = Promotion::Type(numberAt(line, "type")),
        .name = textAt(line, "name"),
        .words = textAt(line, "words"),
        .begins = opening + numberAt(line, "begins", -7 * Day / Minute) * Minute,
        .ends = opening + numberAt(line, "ends", 30 * Day / Minute) * Minute,
        .products = idsAt(line, "products"),
        .category = textAt(line, "in"),
        .seller = numberAt(line, "shop"),
        .gifts = idsAt(line, "gifts"),
        .giftPrice = moneyAt(line, "giftPrice"),
        .least = int(numberAt(line, "least")),
        .most = int(numberAt(line, "most")),
    };
    for (const Json &tier : listAt(line, "tiers"))
        promotion.tiers.append({ fenOf(tier.at(0)), fenOf(tier.at(1)) });
    // A price also puts its product on the list, so covers() finds it without a separate entry
    // under "products".
    for (const Json &offer : listAt(line, "prices")) {
        promotion.products.append(offer.at(0).get<Id>());
        promotion.prices[promotion.products.last()] = fenOf(offer.at(1));
    }
    return promotion;
}

QList<Promotion> readPromotions(Time opening)
{
    QList<Promotion> promotions;
    for (const Json &line : dataJson("promotions.json"))
        promotions.append(promotionFrom(line, opening));
    return promotions;
}

}
