/*
 * Turns the parameters of a search into a list of products. Selection::of() settles the category,
 * finds products by keyword, drops those that fail fits(), sorts the rest and narrows them to the
 * category. An unknown category or sorting code gives no selection at all, which differs from a
 * selection without products. The table of switches feeds the filter, the accepted parameters and
 * the list of switches on offer; the table of measures feeds the sorting.
 */
#include "sampleshop/search/selection.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

namespace {

constexpr int BestsellerSales = 5000;
constexpr int NewForDays = 60;

enum ShopType { OwnGoods = 1, MerchantsGoods = 2 };

// A filter that a request turns on by its key. Those not on offer still work, but switches()
// leaves them out.
struct Switch {
    const char *key;
    bool (*holds)(const World &, const Product &);
    bool isOnOffer = true;
};

// The older filter screens send the last two; the panel has no titles for them.
constexpr Switch allSwitches[] = {
    { "is_promo", [](const World &world, const Product &product) { return !world.promotionsOf(product).isEmpty(); } },
    { "is_outlets", [](const World &, const Product &product) { return product.isOutlet; } },
    { "is_velorasale", [](const World &, const Product &product) { return product.seller->id == Seller::Own; } },
    { "is_stock", [](const World &world, const Product &product) { return world.stock(product) > 0; } },
    { "is_presale", [](const World &, const Product &product) { return product.isPresale; } },
    { "is_bestsell", [](const World &, const Product &product) { return product.sold >= BestsellerSales; }, false },
    { "is_new", [](const World &, const Product &product) { return product.ageInDays <= NewForDays; }, false },
};

// The client sends bounds as they were typed. What is no number is no bound, and neither is an upper one of 0.
bool fitsPrice(const Call &call, Fen price)
{
    // Both bounds are inclusive and in yuan, while the price is in fen: 1999 becomes 19.99, which
    // a lower bound of 20 shuts out and an upper one of 19.99 lets in.
    bool hasLow = false, hasHigh = false;
    const double low = call.text("lowp").toDouble(&hasLow), high = call.text("highp").toDouble(&hasHigh);
    const double yuan = price / 100.0;
    return !(hasLow && yuan < low) && !(hasHigh && high != 0 && yuan > high);
}

bool fitsShopType(const Call &call, const Product &product)
{
    // Compares with the other kind: the shop's own product fails only for 2, a merchant's only for
    // 1. Any other number, such as 0, admits both.
    return call.number("shop_type") != (product.seller->id == Seller::Own ? MerchantsGoods : OwnGoods);
}

bool hasAttribute(const Product &product, const QString &ids)
{
    return std::ranges::any_of(attributesOf(product), [&](const Attribute &attribute) {
        // The client sends the id of the group and that of the value, as in "3:7".
        return ids == idText(Attribute::idOf(attribute.group)) + ':' + idText(Attribute::idOf(attribute.value));
    });
}

bool fits(const Viewer &viewer, const Call &call, const Product &product)
{
    // A switch that is off is always met. Those that are on must all hold, and so must each
    // attribute, even two values of one group.
    const auto isMet = [&](const Switch &each) { return !call.flag(each.key) || each.holds(viewer.world, product); };
    return (call.id("brandid") == 0 || call.id("brandid") == product.brand->id) && fitsShopType(call, product)
        && std::ranges::all_of(allSwitches, isMet)
        && std::ranges::all_of(call.texts("att[]"), [&](const QString &ids) { return hasAttribute(product, ids); })
        && fitsPrice(call, viewer.quote(product).pay());
}

using Measure = double (*)(const Viewer &, const Product &);

// Direction 0 puts the smallest measure first. "default" gives 0 for what is in stock and 1 for
// what is sold out, so "default_0" moves the latter to the end. Age is negative so that "time_1"
// begins with the newest.
const QMap<QString, Measure> measures {
    { "default",
        [](const Viewer &viewer, const Product &product) -> double { return viewer.world.stock(product) == 0; } },
    { "sales", [](const Viewer &, const Product &product) -> double { return product.sold; } },
    { "score", [](const Viewer &viewer, const Product &product) { return viewer.world.ratings(product).score(); } },
    { "time", [](const Viewer &, const Product &product) -> double { return -product.ageInDays; } },
    { "price", [](const Viewer &viewer, const Product &product) -> double { return viewer.quote(product).pay(); } },
};

}

Id Attribute::idOf(const QString &name)
{
    // An id is the place in this list plus one, so it holds only as long as the catalogue keeps
    // its order. Groups and values share the list, and a name used as both has one id. An unknown
    // name is at -1 and gets 0.
    static const QStringList names = [] {
        QStringList all;
        for (const Product &product : catalogue().products) {
            for (const auto &[group, value] : attributesOf(product))
                all << group << value;
        }
        all.removeDuplicates();
        return all;
    }();
    return names.indexOf(name) + 1;
}

QList<Attribute> attributesOf(const Product &product)
{
    QList<Attribute> attributes;
    for (const QString &value : product.traitValues())
        attributes.append({ product.category->top().trait, value });
    for (const QString &size : product.sizes)
        attributes.append({ product.sizeName, size });
    return attributes;
}

std::optional<const Category *> categoryNamed(const QString &text)
{
    // Three results: a null category means no restriction, a category means that one, and an empty
    // optional means that the text names none.
    if (text.isEmpty() || text == "0" || text == "-1")
        return nullptr;
    if (const Category *category = catalogue().findCategory(text.toLongLong()))
        return category;
    if (const Category *category = catalogue().findCategoryByPath(text))
        return category;
    return {};
}

Products allProducts()
{
    return findProducts({});
}

Products within(const Category *category, Products products)
{
    // A null category keeps everything. The list came by value, so the caller's own stays whole.
    products.removeIf([&](const Product *product) { return category && !product->category->liesIn(category->id); });
    return products;
}

std::optional<Products> sorted(Products products, const QString &code, const Viewer &viewer)
{
    const Measure measure = measures.value(code.section('_', 0, 0));
    // Takes all that follows the first underscore: "price_0" gives "0", but "price_0_1" gives
    // "0_1" and is refused.
    const QString direction = code.section('_', 1);
    if (!measure || (direction != "0" && direction != "1"))
        return {};
    // Each product is measured once, beforehand, and the sorting only looks the numbers up.
    QHash<const Product *, double> places;
    // For "sales_1", 10 and 500 sold become -10 and -500, so the 500 come first.
    for (const Product *product : products)
        places[product] = measure(viewer, *product) * (direction == "1" ? -1 : 1);
    // Stable, so that products with equal measures keep the order in which they were found.
    std::ranges::stable_sort(products, {}, [&](const Product *product) { return places[product]; });
    return products;
}

Parameters Selection::parameters()
{
    // The price bounds are declared without a kind, as fitsPrice() puts up with text that is no
    // number.
    Parameters parameters { optional("keyword"), optional("cid"), optional("page", Kind::Number),
        optional("pagesize", Kind::Number), optional("page_size", Kind::Number), optional("sort_type"),
        optional("lowp"), optional("highp"), optional("brandid", Kind::Id), optional("shop_type", Kind::Number),
        optional("att[]"), optional("city", Kind::Id) };
    for (const Switch &each : allSwitches)
        parameters.append(optional(each.key, Kind::Flag));
    return parameters;
}

QStringList Selection::switches()
{
    QStringList keys;
    for (const Switch &each : allSwitches) {
        if (each.isOnOffer)
            keys.append(each.key);
    }
    return keys;
}

std::optional<Selection> Selection::of(const Viewer &viewer, const Call &call)
{
    const auto category = categoryNamed(call.text("cid"));
    // Asks whether the optional is empty, not whether the category is null: null is a good answer
    // and means all categories.
    if (!category)
        return {};
    Products found = findProducts(call.text("keyword"));
    found.removeIf([&](const Product *product) { return !fits(viewer, call, *product); });
    const auto products = sorted(found, call.has("sort_type") ? call.text("sort_type") : "default_0", viewer);
    if (!products)
        return {};
    // Narrowing comes last, so the selection holds both the products of the category and all that
    // matched, in the same order.
    return Selection { *category, within(*category, *products), *products };
}

}
