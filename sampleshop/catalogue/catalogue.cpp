/*
 * Loads categories, shops and products from JSON data files and answers lookups on them. The
 * constructor reads the files in that order because products point to categories and sellers;
 * variants, sales history and brands are made along the way. Records refer to each other by
 * address, so the containers must not move their elements. Other code gets the one shared
 * instance, as const, from catalogue().
 */
#include "sampleshop/catalogue/catalogue.h"

#include "sampleshop/catalogue/dice.h"
#include "sampleshop/data_files.h"
#include "sampleshop/json.h"

namespace sampleshop {

// A linear search that returns the first match, or null. The pointer stays good while the deque
// grows at its end, which is why records can keep it.
template <typename Thing, typename Key>
static const Thing *findIn(const std::deque<Thing> &things, Key Thing::*field, const Key &key)
{
    const auto found = std::ranges::find(things, key, field);
    return found == things.end() ? nullptr : &*found;
}

static QString familyOfColour(const QString &colour)
{
    // The first that fits: 薄荷绿 is mint, though it is a green.
    static const std::pair<QString, QString> signs[] = { { "薄湖", "mint" }, { "藏蓝", "sky" }, { "红", "coral" },
        { "黄金橙棕", "amber" }, { "紫", "violet" }, { "粉", "rose" }, { "绿", "leaf" } };
    // The letters of the colour lead and the signs follow, so the earliest letter with a family
    // wins: 粉红 is rose because 粉 comes before 红, and 浅蓝 is sky because 浅 has no family.
    for (const QChar letter : colour) {
        for (const auto &[letters, family] : signs) {
            if (letters.contains(letter))
                return family;
        }
    }
    return "stone";
}

// Makes one variant for each pair of colour and size. A product with neither gets none and is sold
// under its own id.
static void addVariants(Product &product, const Json &line)
{
    product.colours = wordsAt(line, "colours");
    const QStringList sizes = wordsAt(line, "sizes");
    if (product.colours.isEmpty() && sizes.isEmpty())
        return;
    // A size may carry a surcharge in yuan after a plus sign: "XL+10" is shown as "XL" and costs
    // 10 yuan more. Without the plus sign the second part is empty and counts as 0.
    for (const QString &size : sizes)
        product.sizes.append(size.section('+', 0, 0));
    product.sizeName = textAt(line, "sizeName", "尺码");

    const QStringList gone = wordsAt(line, "gone");
    // One blank word keeps the nested loops running when only colours or only sizes are given.
    const auto orBlank = [](const QStringList &words) { return words.isEmpty() ? QStringList("") : words; };
    for (const QString &colour : orBlank(product.colours)) {
        for (const QString &size : orBlank(sizes)) {
            const QString name = size.section('+', 0, 0);
            product.variants.append({
                .id = product.id * Variant::PerProduct + product.variants.size() + 1,
                .colour = colour,
                .size = name,
                .family = colour.isEmpty() ? product.family : familyOfColour(colour),
                .surcharge = fenOf(size.section('+', 1).toDouble()),
                .openingStock = gone.contains(colour + '/' + name) ? 0 : product.openingStock,
            });
        }
    }
}

static void addHistory(Product &product)
{
    Dice dice(product.id, "history");
    product.wished = dice.between(20, 3000);
    // A presale product has wishes but no reviews, sales or age yet.
    if (product.isPresale)
        return;
    const int reviews = dice.between(4, 60) * dice.between(3, 50);
    product.ratings.bad = reviews * dice.between(0, 5) / 100;
    product.ratings.middling = reviews * dice.between(1, 16) / 100;
    // Good ratings take the remainder, so the three add up in spite of rounding: 200 reviews with
    // rolls of 3 and 10 give 6 bad, 20 middling and 174 good.
    product.ratings.good = reviews - product.ratings.bad - product.ratings.middling;
    product.sold = reviews * dice.between(3, 9);
    product.ageInDays = dice.between(3, 400);
}

Catalogue::Catalogue()
{
    for (const Json &line : dataJson("categories.json"))
        addCategory(line);
    for (const Json &line : dataJson("shops.json")) {
        sellers.push_back({ numberAt(line, "id"), textAt(line, "name"), textAt(line, "city"), textAt(line, "about"),
            textAt(line, "logo"), textAt(line, "banner"), flagAt(line, "web") });
    }
    for (const Json &line : dataJson("products.json"))
        addProduct(line);
    // Linked in a second pass, since a paper book may be listed before its ebook. An id that is
    // not in the catalogue yields null and is passed over.
    for (const Product &book : products) {
        if (Product *ebook = productsById_.value(book.ebook))
            ebook->paperBook = book.id;
    }
}

// The parent is searched among the categories loaded so far, so it must come earlier in the file;
// otherwise the category ends up without one.
void Catalogue::addCategory(const Json &line)
{
    categories.push_back({
        .id = numberAt(line, "id"),
        .key = textAt(line, "key"),
        .name = textAt(line, "name"),
        .path = textAt(line, "path"),
        .parent = findCategory(textAt(line, "in")),
        .trait = textAt(line, "trait"),
        .traitValues = wordsAt(line, "values"),
        .banner = textAt(line, "banner"),
    });
}

void Catalogue::addProduct(const Json &line)
{
    const Id id = numberAt(line, "id");
    const QString name = textAt(line, "name");
    const QString art = textAt(line, "art");
    // The art text holds two parts: "book:leaf" gives the drawing "goods-book" and the family
    // "leaf". Without a publisher, the first word of the name serves as the brand.
    Product &product = products.emplace_back(Product {
        .id = id,
        .name = name,
        .category = findCategory(textAt(line, "in")),
        .brand = &brandNamed(textAt(line, "publisher", name.section(' ', 0, 0))),
        .seller = findSeller(numberAt(line, "shop")),
        .drawing = "goods-" + art.section(':', 0, 0),
        .family = art.section(':', 1),
        .listPrice = moneyAt(line, "list"),
        .price = moneyAt(line, "price"),
        .phonePrice = moneyAt(line, "phone"),
        .hasMemberPrice = flagAt(line, "member"),
        .openingStock = int(numberAt(line, "stock", Dice(id, "stock").between(30, 300))),
        .isPresale = flagAt(line, "presale"),
        .isOutlet = flagAt(line, "outlet"),
        .author = textAt(line, "author"),
        .ebook = numberAt(line, "ebook"),
    });
    // This has to come before the id is entered below, or each product would find itself and count
    // as a duplicate. Bad data stops the program at startup.
    if (!product.category || !product.seller || productsById_.contains(id))
        qFatal("Product %lld: its category or shop is unknown, or its id is taken", id);
    // Needs the family and opening stock set above, which variants take over.
    addVariants(product, line);
    addHistory(product);
    productsById_[id] = &product;
}

// Creates the brand on first use, with ids counting up from 1. Products keep the address of the
// result.
const Brand &Catalogue::brandNamed(const QString &name)
{
    const Brand *known = findIn(brands, &Brand::name, name);
    return known ? *known : brands.emplace_back(Brand { Id(brands.size() + 1), name });
}

// Accepts a product's own id or a variant's. The product is tried first, so a product id equal to
// some variant id would hide that variant.
std::optional<Item> Catalogue::findItem(Id id) const
{
    if (const Product *product = productsById_.value(id))
        return Item(*product);
    const Product *product = productsById_.value(id / Variant::PerProduct);
    // The remainder counts from 1 and the list from 0. A remainder of 0 gives -1, which names no
    // variant.
    const Id place = id % Variant::PerProduct - 1;
    if (!product || place < 0 || place >= product->variants.size())
        return {};
    return Item(*product, &product->variants[place]);
}

// For ids that are expected to exist; findItem is the choice where a missing one is an ordinary
// case.
Item Catalogue::item(Id id) const
{
    if (const auto found = findItem(id))
        return *found;
    throw std::out_of_range("there is no product " + std::to_string(id));
}

const Category *Catalogue::findCategory(Id id) const
{
    return findIn(categories, &Category::id, id);
}

const Category *Catalogue::findCategory(const QString &key) const
{
    return findIn(categories, &Category::key, key);
}

const Category *Catalogue::findCategoryByPath(QString path) const
{
    while (path.endsWith(".00"))
        path.chop(3);
    return findIn(categories, &Category::path, path);
}

const Seller *Catalogue::findSeller(Id id) const
{
    return findIn(sellers, &Seller::id, id);
}

// Direct children, in file order. Null as the parent gives the top categories.
QList<const Category *> Catalogue::categoriesIn(const Category *parent) const
{
    QList<const Category *> found;
    for (const Category &category : categories) {
        if (category.parent == parent)
            found.append(&category);
    }
    return found;
}

QList<const Product *> Catalogue::productsIn(const Category &category) const
{
    QList<const Product *> found;
    for (const Product &product : products) {
        // The category is never null here, as addProduct stops the program otherwise.
        if (product.category->liesIn(category.id))
            found.append(&product);
    }
    return found;
}

// Built on the first call and kept until the program ends, so pointers into it can be held.
const Catalogue &catalogue()
{
    static const Catalogue catalogue;
    return catalogue;
}

}
