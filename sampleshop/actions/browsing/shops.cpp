/*
 * Answers requests about a single seller's shop: whether it has a web home, its front page, its
 * banners and a search in its products. A request enters through aboutSeller, which looks up the
 * seller and hands it to the handler given as template argument together with a Viewer. The
 * handlers take the seller's products, put them in order and shape them as JSON for that viewer.
 * The front page and the search share shopPage, so their product entries and paging look alike.
 * Nothing here changes the world.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/catalogue/club.h"
#include "sampleshop/json.h"
#include "sampleshop/search/selection.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/shapes/products/product.h"
#include "sampleshop/shapes/products/seller.h"
#include "sampleshop/shapes/viewer.h"
#include "sampleshop/shapes/wallet.h"
#include "sampleshop/state/world.h"

// The shops of the sellers. Their categories are those of the catalogue in which they sell something.

namespace sampleshop {

namespace {

// The handler is a template argument, so each instance is a plain function of World and Call, as
// the table below needs. Handlers get the seller by reference and need no check for null, because
// an unknown shop_id is refused here.
template <Reply (*answer)(const Viewer &, const Call &, const Seller &)>
Reply aboutSeller(World &world, const Call &call)
{
    const Seller *seller = catalogue().findSeller(call.id("shop_id"));
    return seller ? answer(Viewer(world, call), call, *seller) : Reply::refuse("该店铺不存在");
}

// Each key has one direction. Nothing for an unknown one.
std::optional<Products> inShopOrder(Products products, const QString &key, const Viewer &viewer)
{
    // An empty key orders like "sale". A key that is not in the table gives an empty code, and it
    // is then up to sorted() to reject it.
    static const QMap<QString, QString> codes { { "", "sales_1" }, { "sale", "sales_1" }, { "price", "price_0" },
        { "rank", "score_1" }, { "time", "time_1" } };
    if (key != "discount")
        return sorted(products, codes.value(key), viewer);
    // The discount comes from the viewer's own quote, so two viewers may see different orders.
    // Small values come first, and the stable sort leaves products of equal discount in the order
    // in which they came.
    std::ranges::stable_sort(products, {}, [&](const Product *product) { return viewer.quote(*product).discount(); });
    return products;
}

// Products are cut to the page before they are shaped, so the cost of shaping follows the page
// size and not the size of the shop.
Json shopPage(const Viewer &viewer, const Products &products, int number, int size)
{
    const Paging paging(products.size(), number, size);
    const auto shape = [&](const Product *product) {
        Json entry = productShape(viewer, *product);
        // The shop's client reads other names for the id and the name than productShape gives. The
        // values are taken over before the old keys are erased.
        entry["product_id"] = entry["id"];
        entry["product_name"] = entry["name"];
        entry.erase("id");
        entry.erase("name");
        return entry;
    };
    return { { "page",
                 { { "total", paging.total }, { "pagecount", paging.pageCount() }, { "pageindex", paging.page } } },
        { "products", listOf(paging.of(products), shape) } };
}

// A category with a single subcategory gives way to it.
Json shopCategories(const Seller &seller, const Products &products, const Category *parent = nullptr)
{
    // Starts as an array, so that a category without subcategories gets an empty list as "sub_cat"
    // and not null.
    Json list = Json::array();
    for (const Category *category : catalogue().categoriesIn(parent)) {
        // The full product list goes down the recursion unchanged, so this test has to be made
        // anew at each level.
        if (within(category, products).isEmpty())
            continue;
        const Json below = shopCategories(seller, products, category);
        const Json own { { "Category", idText(category->id) }, { "Name", category->name },
            { "shopID", idText(seller.id) }, { "sub_cat", below } };
        // The single entry has already been reduced by its own call, so whole chains collapse:
        // with A > B > C and nothing beside them, B returns as C, and A then returns as C too.
        // With two entries below it, A stays and lists both.
        list.push_back(below.size() == 1 ? below[0] : own);
    }
    return list;
}

Json shopCoupons(const Seller &seller, Time now)
{
    Json coupons = Json::array();
    for (const CouponOffer &offer : club().offers) {
        // Sellers are compared by address. The seller must therefore be the catalogue's own
        // object, as aboutSeller passes it, and not a copy.
        if (offer.merchant == &seller)
            coupons.push_back(couponOfferShape(offer, now));
    }
    return coupons;
}

Reply getShowType(const Viewer &, const Call &, const Seller &seller)
{
    // The flag is inverted: 1 for a seller without a web home, 0 for one that has it.
    return Reply::ok({ { "show_type", int(!seller.hasWebHome) } });
}

Reply getShopHome(const Viewer &viewer, const Call &, const Seller &seller)
{
    constexpr int Recommended = 6;
    // Taking the value without a check relies on "sale" being a key that inShopOrder knows. The
    // categories below are built from this full list, though the page shows just its first
    // products.
    const Products products = *inShopOrder(productsOf(seller), "sale", viewer);
    Json home = shopPage(viewer, products, 1, Recommended);
    home["shop_name"] = seller.name;
    home["shop_info"] = sellerShape(viewer, seller);
    home["categories"] = shopCategories(seller, products);
    home["coupon"]["coupon_list"] = shopCoupons(seller, viewer.world.now());
    return Reply::ok(home);
}

// The banners of the top categories in which it sells.
Reply getShopBanners(const Viewer &viewer, const Call &, const Seller &seller)
{
    const Products products = productsOf(seller);
    Json banners = Json::array();
    for (const Category *top : catalogue().categoriesIn(nullptr)) {
        // A top category needs both a banner and something of this seller; otherwise it is passed
        // over, and the list may end up empty.
        if (top->banner.isEmpty() || within(top, products).isEmpty())
            continue;
        banners.push_back({ { "img_url", viewer.picture(top->banner) },
            { "link_url", QString("shop_category://id=%1&cid=%2").arg(idText(seller.id), idText(top->id)) } });
    }
    return Reply::ok({ { "banners", banners } });
}

Reply searchShop(const Viewer &viewer, const Call &call, const Seller &seller)
{
    // Two kinds of "none" must be kept apart: a result without a value is refused below, while a
    // null category is accepted, goes on to within() and leaves "current_category" an empty
    // object.
    const auto category = categoryNamed(call.text("category_id"));
    const auto products = inShopOrder(productsOf(seller, call.text("keyword")), call.text("sort_type"), viewer);
    if (!category || !products)
        return Reply::refuse("没有这个分类或排序方式");

    // The category narrows the products before they are paged, so total and page count describe
    // the narrowed result.
    Json page = shopPage(viewer, within(*category, *products), call.number("page_no"), call.number("page_size"));
    page["current_category"] = *category ? Json { { "categoryName", (*category)->name } } : Json::object();
    return Reply::ok(page);
}

// Globals of one source file are initialised in the order of their definition, so this has to stay
// above the table that uses it.
const Parameter visitedShop = required("shop_id", Kind::Id);

const Area shops {
    { "get_mixshop_show_type", Method::Get, { visitedShop, required("type", Kind::Number) }, Login::Optional,
        aboutSeller<getShowType> },
    { "shop_main", Method::Get, { visitedShop }, Login::Optional, aboutSeller<getShopHome> },
    { "shop_scroll", Method::Get, { visitedShop }, Login::Optional, aboutSeller<getShopBanners> },
    { "shop_search", Method::Get,
        { visitedShop, optional("page_no", Kind::Number), optional("page_size", Kind::Number),
            optional("category_id", Kind::Id), optional("keyword"), optional("sort_type") },
        Login::Optional, aboutSeller<searchShop> },
};

}

}
