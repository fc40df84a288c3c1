/*
 * Counts how a list of products divides by category, brand, attribute and price, so that a client
 * can offer ways to narrow it. Brands and attribute values go through tally, which puts the
 * frequent first; categories keep the order of the catalogue and price bands go upwards.
 */
#include "sampleshop/shapes/products/facets.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/products/category.h"

namespace sampleshop {

// Each different thing with how often it occurs: the most frequent first, equal ones in the order of their coming.
template <typename Thing>
static QList<std::pair<Thing, qsizetype>> tally(QList<Thing> things)
{
    QList<std::pair<Thing, qsizetype>> counts;
    while (!things.isEmpty()) {
        const Thing thing = things.first();
        // removeAll gives the number it removed, which is the count, and shortens the list until
        // the loop ends. The thing is a copy, as its place in the list goes too.
        counts.append({ thing, things.removeAll(thing) });
    }
    // The sort must be stable to keep equal counts in order: A, B, B, C gives B 2, A 1, C 1.
    std::ranges::stable_sort(counts, std::greater(), &std::pair<Thing, qsizetype>::second);
    return counts;
}

Json Facets::categories(const Products &products, const Category *parent)
{
    Json list = Json::array();
    for (const Category *category : catalogue().categoriesIn(parent)) {
        if (const qsizetype count = within(category, products).size())
            list.push_back(categoryShape(*category, count));
    }
    return list;
}

Json Facets::brands(const Products &products)
{
    QList<const Brand *> brands;
    for (const Product *product : products)
        brands.append(product->brand);
    return listOf(tally(brands), [](const auto &brand) { return brandShape(*brand.first, brand.second); });
}

static Json attributeShape(const QString &name, qsizetype count)
{
    return { { "ID", idText(Attribute::idOf(name)) }, { "Name", name }, { "Count", count }, { "Priority", count } };
}

Json Facets::attributes(const Products &products)
{
    constexpr int MostGroups = 4;
    QStringList groups;
    QMap<QString, QStringList> values;
    for (const Product *product : products) {
        for (const auto &[group, value] : attributesOf(*product)) {
            if (!groups.contains(group))
                groups.append(group);
            values[group].append(value);
        }
    }
    // The groups kept are the first four met, not the most frequent. A group counts all its
    // values, repeated ones included.
    return listOf(groups.mid(0, MostGroups), [&](const QString &group) {
        Json shape = attributeShape(group, values[group].size());
        shape["Values"]
            = listOf(tally(values[group]), [](const auto &value) { return attributeShape(value.first, value.second); });
        return shape;
    });
}

Json Facets::priceBands(const Products &products, const Viewer &viewer)
{
    // In fen. A band ends one fen below the next.
    constexpr Fen starts[] = { 0, 50'00, 100'00, 200'00, 500'00, 1000'00, 2000'00, 100'000'00 };
    // The keys point into starts, so the map runs from the lowest band to the highest, and the
    // start after a key is its upper limit.
    std::map<const Fen *, int> counts;
    // The last start is left out of the search, as it just closes the last band. To pay 50.00 is
    // 5000 fen: the first start above is 100'00, the one before it 50'00, hence "50.00" to
    // "99.99".
    for (const Product *product : products)
        ++counts[std::upper_bound(starts, std::end(starts) - 1, viewer.quote(*product).pay()) - 1];
    return listOf(counts, [](const auto &band) {
        const auto [start, count] = band;
        return Json { { "Min", yuanText(start[0]) }, { "Max", yuanText(start[1] - 1) }, { "Count", count } };
    });
}

}
