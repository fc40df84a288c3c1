#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/shapes/products/category.h"
#include "sampleshop/shapes/products/facets.h"
#include "sampleshop/shapes/products/product.h"

// Product lists and their filters, suggestions, and the search by barcode and voice.
// All provinces get the same goods, so "city" narrows nothing.

namespace sampleshop {

constexpr int MostSuggestedCategories = 2;

static Reply refuseSelection()
{
    return Reply::refuse("没有这个分类或排序方式");
}

// From the top down to the category itself. Its counts are those of the request without its category.
static Json pathTo(const Category *category, const Products &found)
{
    Json path = category && category->parent ? pathTo(category->parent, found) : Json::array();
    if (category)
        path.push_back(categoryShape(*category, within(category, found).size()));
    return path;
}

static Json listPage(const Viewer &viewer, const Call &call, const Selection &selection)
{
    const Products &products = selection.products;
    const Paging paging(products.size(), call.number("page"), call.number("page_size", call.number("pagesize")));
    Json page {
        { "page", paging.shapeA() },
        { "products", productShapes(viewer, paging.of(products)) },
        { "cms_products", Json::array() },
        { "categories", Facets::categories(products, selection.category) },
        { "brands", Facets::brands(products) },
        // The older sort bar has five places, and needs the last for the brands.
        { "sort_type", { "default_0", "sales_1", "score_1", "price_0" } },
        { "is_filter", int(!products.isEmpty()) },
    };
    if (Json path = pathTo(selection.category, selection.inAllCategories); !path.empty()) {
        page["current_cat"] = path.back();
        path.erase(path.size() - 1);
        page["parrent_cat"] = path;
    }
    return page;
}

static Json leadingCategories(const Products &found)
{
    Json categories = Facets::categories(found, nullptr);
    auto &list = categories.get_ref<Json::array_t &>();
    std::ranges::stable_sort(list, std::greater(), [](const Json &category) { return int(category["Count"]); });
    list.resize(std::min<size_t>(list.size(), MostSuggestedCategories));
    return categories;
}

static Reply allSearch(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    const auto selection = Selection::of(viewer, call);
    if (!selection)
        return refuseSelection();
    const QString keyword = call.text("keyword");
    Json page = listPage(viewer, call, *selection);
    page["search_relate_keywords"]
        = listOf(searchesAbout(selection->products, keyword), [](const Phrase &phrase) { return phrase.text; });
    page["search_relate_categories"] = leadingCategories(selection->products);
    if (const Seller *seller = findMerchant(keyword)) {
        page["shop"] = { { "shop_id", idText(seller->id) }, { "shop_name", seller->name },
            { "shop_logo", viewer.picture(seller->logo) }, { "shop_desc", seller->about } };
    }
    return Reply::ok(page);
}

static Reply listCategory(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    const auto selection = Selection::of(viewer, call);
    if (!selection)
        return refuseSelection();
    Json page = listPage(viewer, call, *selection);
    page["category_hot_keywords"] = listOf(searchesAbout(selection->products), [](const Phrase &phrase) {
        return Json { { "keywords", phrase.text }, { "count", phrase.found.size() } };
    });
    return Reply::ok(page);
}

static Reply listFilter(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    const auto selection = Selection::of(viewer, call);
    if (!selection)
        return refuseSelection();
    const Products &products = selection->products;
    return Reply::ok({
        { "category_path", pathTo(selection->category, selection->inAllCategories) },
        { "categories", Facets::categories(products, selection->category) },
        { "brands", Facets::brands(products) },
        { "priceint", Facets::priceBands(products, viewer) },
        { "att", Facets::attributes(products) },
        { "checkbox", listOf(Selection::switches(), std::identity()) },
        { "shop_type", { 0, 1, 2 } },
    });
}

static Reply suggest(World &, const Call &call)
{
    const QString typed = call.text("key").trimmed();
    const auto shape = [](const Phrase &phrase) {
        return Json { { "key", phrase.text }, { "count", phrase.found.size() } };
    };
    return Reply::ok({
        { "word", listOf(suggestionsFor(typed), shape) },
        { "category", leadingCategories(typed.isEmpty() ? Products() : findProducts(typed)) },
    });
}

static Reply listIsbnProduct(World &world, const Call &call)
{
    const QString isbn = call.text("isbn").remove('-');
    Products found = allProducts();
    found.removeIf([&](const Product *product) { return !product->isPublication() || product->isbn() != isbn; });
    return Reply::ok({ { "product", productShapes(Viewer(world, call), found) } });
}

// Takes the words as they are, or as the "text" of a JSON object.
static Reply voiceSearch(World &world, const Call &call)
{
    const Json heard = Json::parse(call.text("voice_content").toStdString(), nullptr, /* allow_exceptions */ false);
    const bool hasText = heard.contains("text") && heard["text"].is_string();
    const QString words = hasText ? heard["text"].get<QString>() : call.text("voice_content");

    const Viewer viewer(world, call);
    const Products found = findProducts(words);
    const Paging paging(found.size(), call.number("page"), call.number("pagesize"));
    Json products = productShapes(viewer, paging.of(found));
    for (Json &product : products)
        product.emplace("product_id", Json(product["id"]));
    return Reply::ok({ { "products", products }, { "pageinfo", paging.shapeA() }, { "voice", { { "text", words } } } });
}

static const Area search {
    { "all_search", Method::Get, Selection::parameters(), Login::Optional, allSearch },
    { "list_category", Method::Get, Selection::parameters(), Login::Optional, listCategory },
    { "list_filter", Method::Get, Selection::parameters(), Login::Optional, listFilter },
    { "list_search_filter", Method::Get, Selection::parameters(), Login::Optional, listFilter },
    { "suggest", Method::Get, { optional("key") }, Login::Optional, suggest },
    { "list_isbn_product", Method::Get, { required("isbn") }, Login::Optional, listIsbnProduct },
    { "voice_search", Method::Post,
        { required("voice_content", Kind::Text, Place::Body), optional("page", Kind::Number),
            optional("pagesize", Kind::Number) },
        Login::Optional, voiceSearch },
};

}
