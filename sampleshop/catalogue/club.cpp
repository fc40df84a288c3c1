/*
 * Reads the coupon offers and the daily tasks from their data file, once, on the first call of
 * club(). Each offer's category and shop are looked up in the catalogue, which is read first if it
 * wasn't yet, and the offer keeps pointers into it. The lookups by id walk the short lists and
 * hand out pointers into that one static club.
 */
#include "sampleshop/catalogue/club.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/data_files.h"
#include "sampleshop/json.h"

namespace sampleshop {

QString CouponOffer::condition() const
{
    // Prices count in hundredths, so a leastSpent of 9900 prints as 99.
    return QString("满%1可用").arg(leastSpent / 100);
}

QString CouponOffer::name() const
{
    return QString("%1满 %2 减 %3")
        .arg(category->name, QString::number(leastSpent / 100), QString::number(value / 100));
}

QList<const Product *> CouponOffer::products() const
{
    QList<const Product *> products = catalogue().productsIn(*category);
    // Sellers are compared by address, so merchant must point into the catalogue. Without a
    // merchant nothing is removed.
    products.removeIf([&](const Product *product) { return merchant && product->seller != merchant; });
    return products;
}

const CouponOffer *Club::findOffer(Id id) const
{
    const auto found = std::ranges::find(offers, id, &CouponOffer::id);
    return found == offers.end() ? nullptr : &*found;
}

const Task *Club::findTask(Id id) const
{
    const auto found = std::ranges::find(tasks, id, &Task::id);
    return found == tasks.end() ? nullptr : &*found;
}

static CouponOffer couponOfferFrom(const Json &line)
{
    const CouponOffer offer {
        .id = numberAt(line, "id"),
        .category = catalogue().findCategory(textAt(line, "in")),
        .merchant = line.contains("shop") ? catalogue().findSeller(numberAt(line, "shop")) : nullptr,
        .value = moneyAt(line, "value"),
        .leastSpent = moneyAt(line, "least"),
        .cost = int(numberAt(line, "cost")),
    };
    // A null merchant means either that no shop was given or that it is unknown. Comparing it with
    // the presence of "shop" lets the first pass and stops the program on the second.
    if (!offer.category || line.contains("shop") != bool(offer.merchant))
        qFatal("The club's offer %lld names an unknown category or shop", offer.id);
    return offer;
}

static Club readClub()
{
    const Json data = dataJson("club.json");
    Club club;
    for (const Json &line : listAt(data, "offers"))
        club.offers.append(couponOfferFrom(line));
    for (const Json &line : listAt(data, "tasks")) {
        // Filled by position, so the order here must stay that of the fields of Task.
        club.tasks.append({ numberAt(line, "id"), textAt(line, "name"), textAt(line, "explanation"),
            textAt(line, "picture"), textAt(line, "target"), int(numberAt(line, "reward")) });
    }
    return club;
}

const Club &club()
{
    static const Club club = readClub();
    return club;
}

}
