/*
 * Chooses products to show beside a search, a category or a product, and counts the clicks on
 * those that are advertised. Both actions draw on productsWhere, which filters and orders the
 * catalogue, then cut out a page and shape it in listReply. No list of adverts is stored:
 * isAdvertised decides from the product's id, when choosing and again when shaping. The click
 * address that listReply writes leads to countClick, which adds to a tally in the world.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/catalogue/dice.h"
#include "sampleshop/json.h"
#include "sampleshop/routes.h"
#include "sampleshop/search/words.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/shapes/products/product.h"
#include "sampleshop/state/guarded_world.h"

// Paid placements of products, and what others have bought with one.

namespace sampleshop {

constexpr int Search = 200;
constexpr int Recommended = 209;
constexpr int AdvertsInAList = 2; // For each page. Clients ask for more, but then the list would be half adverts.
constexpr int AlsoBoughtCount = 12;
constexpr Id FirstAdvertId = 700'000;

// The answer must be the same at each call for a product, or an advert that was chosen would lose
// its advert fields in listReply.
static bool isAdvertised(const Product &product)
{
    return Dice(product.id, "advertised").between(0, 2) == 0;
}

// Those that can be bought, in an order that mixes the categories.
static Products productsWhere(const World &world, const std::function<bool(const Product &)> &fits)
{
    Products products;
    for (const Product &product : catalogue().products) {
        if (!product.isEbook() && fits(product) && world.stock(product) > 0)
            products.append(&product);
    }
    // The rank hangs on the id alone, not on the call, so that one page follows on from another.
    // Equal ranks keep the catalogue's order.
    std::ranges::stable_sort(products, {}, [](const Product *each) { return Dice(each->id, "rank").between(0, 999); });
    return products;
}

// Adverts never repeat what the customer looks at. Those from the same top category come first.
static Products advertsBeside(const World &world, const std::function<bool(const Product &)> &isShown)
{
    const auto shown = std::ranges::find_if(catalogue().products, isShown);
    // With nothing shown there is no top category to prefer, so an unknown keyword or category
    // gets no adverts at all.
    if (shown == catalogue().products.end())
        return {};
    Products adverts = productsWhere(world, [&](const Product &each) { return isAdvertised(each) && !isShown(each); });
    // Only the first product shown, in catalogue order, decides the preferred category. The
    // partition is stable, so both halves stay in order of rank.
    std::ranges::stable_partition(
        adverts, [&](const Product *each) { return each->category->liesIn(shown->category->top().id); });
    return adverts;
}

static Products advertsFor(const World &world, const Call &call)
{
    if (call.number("position") == Recommended)
        return productsWhere(world, isAdvertised);
    if (call.number("position") == Search) {
        const Products found = findProducts(call.text("keyword"));
        return advertsBeside(world, [&](const Product &each) { return found.contains(&each); });
    }
    // For other positions a known product goes before "extra", which is read as a category only
    // when no product is found.
    if (const auto item = catalogue().findItem(call.id("product_id")))
        return advertsBeside(world, [&](const Product &each) { return &each == item->product; });
    return advertsBeside(world, [&](const Product &each) { return each.category->liesIn(call.id("extra")); });
}

static Reply listReply(World &world, const Call &call, const Products &products)
{
    const Viewer viewer(world, call);
    const auto shape = [&](const Product *product) {
        Json entry = productShape(viewer, *product);
        if (isAdvertised(*product)) {
            // Product 25 gets advert id 700025. Products that aren't advertised, which
            // getAlsoBought can also return, go without these fields.
            const QString id = idText(FirstAdvertId + product->id);
            entry.update({ { "ad_id", id }, { "callback_url", viewer.root + "/ad/click?ad_id=" + id },
                { "label_recommend", 1 } });
        }
        return entry;
    };
    return Reply::ok({ { "ad_style", "1" }, { "logUrl", "" }, { "products", listOf(products, shape) },
        { "products_t", Json::array() }, { "products_b", Json::array() } });
}

static Reply getAdverts(World &world, const Call &call)
{
    const Products adverts = advertsFor(world, call);
    const bool isInAList = call.text("refer") == "appSearch" || call.text("refer") == "appCategory";
    // In the two lists the client's page size is ignored.
    const Paging paging(adverts.size(), call.number("page"), isInAList ? AdvertsInAList : call.number("pagesize"));
    return listReply(world, call, paging.of(adverts));
}

static Reply getAlsoBought(World &world, const Call &call)
{
    const auto item = catalogue().findItem(call.id("product_id"));
    if (!item)
        return Reply::refuse("该商品不存在或已下架");
    // No orders are consulted: what counts as bought together is any other product in stock from
    // the same top category.
    const Products related = productsWhere(world, [&](const Product &each) {
        return &each != item->product && each.category->liesIn(item->product->category->top().id);
    });
    const Paging paging(related.size(), call.number("page"), call.number("pagesize", AlsoBoughtCount));
    return listReply(world, call, paging.of(related));
}

static Reply countClick(const Visit &visit)
{
    // A route gets no World of its own, so it borrows one through with. The tally's key is the
    // advert's id as sent, 700025 rather than 25.
    visit.world.with([&](World &world) { ++world.advertClicks[visit.request.value("ad_id").toLongLong()]; });
    return Reply::ok();
}

static const Route clicks("/ad/click", countClick, { required("ad_id", Kind::Id) });

static const Parameters pagingParameters { optional("page", Kind::Number), optional("pagesize", Kind::Number) };

static const Area adverts {
    { "ad_cpc", Method::Get,
        Parameters { required("position", Kind::Number), required("refer"), optional("keyword"), optional("extra"),
            optional("product_id", Kind::Id) }
            + pagingParameters,
        Login::Optional, getAdverts },
    { "get_product_alsobuy_and_adlist", Method::Get, Parameters { required("product_id", Kind::Id) } + pagingParameters,
        Login::Optional, getAlsoBought },
};

}
