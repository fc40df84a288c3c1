/*
 * Builds the listing of top categories with their subcategories, and the page of one chosen
 * category. The listing shapes each top category in turn, and iconOf picks a product picture for
 * each subcategory while a shared set remembers the colour families already shown. The page sorts
 * the category's products once and derives the search words, the brands and the first products
 * from that one list. Both read the catalogue and leave it as it is.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/facets.h"
#include "sampleshop/shapes/product.h"

// The tree of categories, and the pages of its second and third level.

namespace sampleshop {

// Limits each row of word tiles as well as the products on a category's page.
constexpr int MostTiles = 6;

static QString linkTo(const Category &category)
{
    return "category://cid=" + idText(category.id);
}

// A product stands for its category. Neighbours differ in colour as long as they can.
static QString iconOf(const Category &category, const Viewer &viewer, QSet<QString> &usedFamilies)
{
    Products products = catalogue().productsIn(category);
    // Has to come before first(), which needs a product. A category without products gets an empty
    // icon path and uses up no family.
    if (products.isEmpty())
        return "";
    // Products of unused families move to the front, and both groups keep their order. With
    // families red and blue and red already used, the blue product is taken; if both are used, the
    // original first product is taken again. The list is a local one, so the reordering stays
    // here.
    std::ranges::stable_partition(products, [&](const Product *each) { return !usedFamilies.contains(each->family); });
    usedFamilies.insert(products.first()->family);
    return viewer.picture(*products.first());
}

static Json topCategoryShape(const Category &top, const Viewer &viewer)
{
    // One set serves all subcategories of this top category, so an icon depends on those before
    // it. The next top category starts afresh and may show the same families again.
    QSet<QString> usedFamilies;
    QStringList names;
    Json subcategories = Json::array();
    for (const Category *category : catalogue().categoriesIn(&top)) {
        names.append(category->name);
        subcategories.push_back({
            { "cid", idText(category->id) },
            { "title", category->name },
            { "desc", QString("%1 件商品").arg(catalogue().productsIn(*category).size()) },
            { "icon_path", iconOf(*category, viewer, usedFamilies) },
            { "linker", linkTo(*category) },
        });
    }
    // The description names up to three subcategories; mid() copes with fewer. The icon is that of
    // the first subcategory, so a top category must have at least one.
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
    return Reply::ok({ { "show_1st", listOf(catalogue().categoriesIn(nullptr), shape) } });
}

static Json wordTiles(QStringList words)
{
    // Duplicates go before the cut, so that a repeated brand takes no second tile: A, A, B gives A
    // and B. The first occurrence stays, which keeps the callers' order. The list is passed by
    // value, so the caller's own is untouched.
    words.removeDuplicates();
    const auto tile = [](const QString &word) {
        return Json { { "hot_word", word }, { "link_url", "search://key=" + word } };
    };
    return { { "value", listOf(words.mid(0, MostTiles), tile) } };
}

// The second level reads the banner and the subcategories only.
static Reply listCategoryPage(World &world, const Call &call)
{
    const Category *category = catalogue().findCategory(call.id("cid"));
    if (!category)
        return Reply::refuse("没有这个分类");
    const Viewer viewer(world, call);
    // The order matters beyond the products themselves: brands are collected along this list, so
    // the tiles show the brands met first in it.
    const Products products = *sorted(catalogue().productsIn(*category), "sales_1", viewer);

    Json banners = Json::array();
    // The picture belongs to the top category, however deep the requested one lies, but the link
    // leads to the requested one.
    if (const QString &banner = category->top().banner; !banner.isEmpty())
        banners.push_back({ { "img_url", viewer.picture(banner) }, { "link_url", linkTo(*category) } });
    QStringList hotWords, brands;
    for (const Phrase &phrase : searchesAbout(products))
        hotWords.append(phrase.text);
    for (const Product *product : products)
        brands.append(product->brand->name);

    return Reply::ok({
        { "advertisement", { { "value", banners } } },
        { "categories", Facets::categories(products, category) },
        { "cms_keywords", wordTiles(hotWords) },
        { "hot_brands", wordTiles(brands) },
        { "products", productShapes(viewer, products.mid(0, MostTiles)) },
    });
}

// The second and third level share a handler, since it works from the category's id and does not
// ask for its level.
static const Area categories {
    { "list_category_1st", Method::Get, {}, Login::Optional, listCategory1st },
    { "list_category_2st", Method::Get, { required("cid", Kind::Id) }, Login::Optional, listCategoryPage },
    { "list_category_3st", Method::Get, { required("cid", Kind::Id) }, Login::Optional, listCategoryPage },
};

}
