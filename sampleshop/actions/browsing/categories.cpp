/*
 * Builds the category tree and the page that opens for a category below the top. The tree is made
 * of one shape for each top category, holding its subcategories. The page sorts the category's
 * products once and derives the rest from that list: facets, search words, brands and the first
 * few products. Tiles of both get their pictures from a TilePictures, which remembers the families
 * it has used, so each group of tiles needs its own and must ask in the order of display.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/products/facets.h"
#include "sampleshop/shapes/products/product.h"

// The tree of categories, and the pages of its second and third level.

namespace sampleshop {

constexpr int MostTiles = 6;

static QString linkTo(const Category &category)
{
    return "category://cid=" + idText(category.id);
}

// Picks a product to stand for each tile of a group. Neighbours differ in colour as long as they can.
class TilePictures {
public:
    explicit TilePictures(const Viewer &viewer)
        : viewer_(viewer)
    {
    }

    // Takes the list by value because it reorders it. Families not yet used move to the front:
    // after A was used, A, A, B gives B. When all are used nothing moves, and the first product
    // repeats its family.
    QString next(Products products)
    {
        // The partition below may leave any order, but first() needs at least one product.
        if (products.isEmpty())
            return "";
        std::ranges::stable_partition(products, [&](const Product *each) { return !families_.contains(each->family); });
        families_.insert(products.first()->family);
        return viewer_.picture(*products.first());
    }

private:
    // Only a reference, so the viewer must outlive this object.
    const Viewer &viewer_;
    QSet<QString> families_;
};

static Json topCategoryShape(const Category &top, const Viewer &viewer)
{
    TilePictures pictures(viewer);
    QStringList names;
    Json subcategories = Json::array();
    for (const Category *category : catalogue().categoriesIn(&top)) {
        names.append(category->name);
        subcategories.push_back({
            { "cid", idText(category->id) },
            { "title", category->name },
            { "desc", QString("%1 件商品").arg(catalogue().productsIn(*category).size()) },
            { "icon_path", pictures.next(catalogue().productsIn(*category)) },
            { "linker", linkTo(*category) },
        });
    }
    // The top category borrows the icon of its first subcategory, and so must have one.
    return {
        { "key", idText(top.id) },
        { "row", top.name },
        { "desc", names.mid(0, 3).join(" / ") },
        { "icon_path", subcategories.at(0).at("icon_path") },
        { "url", linkTo(top) },
        { "linker", linkTo(top) },
        { "sub_category", subcategories },
    };
}

static Reply listCategory1st(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    const auto shape = [&](const Category *top) { return topCategoryShape(*top, viewer); };
    // A null parent asks for the top level.
    return Reply::ok({ { "show_1st", listOf(catalogue().categoriesIn(nullptr), shape) } });
}

static Json wordTiles(const QList<Phrase> &phrases, const Category &category, const Viewer &viewer)
{
    TilePictures pictures(viewer);
    const auto tile = [&](const Phrase &phrase) {
        // The picture comes from the phrase's products within this category only. Both values go
        // into a single arg call, so a phrase that contains "%2" isn't filled in by the second.
        return Json { { "hot_word", phrase.text }, { "img_url", pictures.next(within(&category, phrase.found)) },
            { "link_url", QString("search://key=%1&cid=%2").arg(phrase.text, idText(category.id)) } };
    };
    return { { "value", listOf(phrases.mid(0, MostTiles), tile) } };
}

// The subcategories take turns. Their own names have tiles already.
static QList<Phrase> hotWordsIn(const Category &category, const Products &products)
{
    QList<Phrase> phrases = popularSearches();
    const auto subcategories = catalogue().categoriesIn(&category);
    // A phrase stays only if more than half of its products are in the list: 4 of 6 stays, 3 of 6
    // goes. One that finds nothing goes too, as 0 <= 0, which is what makes first() safe to call
    // below.
    phrases.removeIf([&](const Phrase &phrase) {
        const auto shared = std::ranges::count_if(phrase.found, [&](auto *each) { return products.contains(each); });
        return 2 * shared <= phrase.found.size()
            || std::ranges::any_of(subcategories, [&](const Category *each) { return each->name == phrase.text; });
    });
    QHash<const Category *, int> wordsSoFar;
    QHash<QString, int> turns;
    // Numbers the phrases within the category of their first product. Phrases a1, a2, b1 from
    // categories A, A, B get turns 0, 1, 0, and the stable sort makes that a1, b1, a2.
    for (const Phrase &phrase : phrases)
        turns[phrase.text] = wordsSoFar[phrase.found.first()->category]++;
    std::ranges::stable_sort(phrases, {}, [&](const Phrase &phrase) { return turns[phrase.text]; });
    return phrases;
}

// Brands are borrowed into the form of phrases so that wordTiles can draw them. They come in the
// order in which the products first name them.
static QList<Phrase> brandsOf(const Products &products)
{
    QList<Phrase> brands;
    for (const Product *product : products) {
        const auto known = std::ranges::find(brands, product->brand->name, &Phrase::text);
        if (known == brands.end())
            brands.append({ product->brand->name, { product } });
        else
            known->found.append(product);
    }
    return brands;
}

// The second level reads the banner and the subcategories only.
static Reply listCategoryPage(World &world, const Call &call)
{
    const Category *category = catalogue().findCategory(call.id("cid"));
    if (!category)
        return Reply::refuse("没有这个分类");
    const Viewer viewer(world, call);
    // This order carries over to the brands and to the products shown, so both lists begin with
    // the front of the sort.
    const Products products = *sorted(catalogue().productsIn(*category), "sales_1", viewer);

    Json banners = Json::array();
    // The banner belongs to the top category, but its link leads to the category that was asked
    // for.
    if (const QString &banner = category->top().banner; !banner.isEmpty())
        banners.push_back({ { "img_url", viewer.picture(banner) }, { "link_url", linkTo(*category) } });

    return Reply::ok({
        { "advertisement", { { "value", banners } } },
        { "categories", Facets::categories(products, category) },
        { "cms_keywords", wordTiles(hotWordsIn(*category, products), *category, viewer) },
        { "hot_brands", wordTiles(brandsOf(products), *category, viewer) },
        { "products", productShapes(viewer, products.mid(0, MostTiles)) },
    });
}

// Both levels share one function, so what only one of them reads is sent to the other as well.
static const Area categories {
    { "list_category_1st", Method::Get, {}, Login::Optional, listCategory1st },
    { "list_category_2st", Method::Get, { required("cid", Kind::Id) }, Login::Optional, listCategoryPage },
    { "list_category_3st", Method::Get, { required("cid", Kind::Id) }, Login::Optional, listCategoryPage },
};

}
