/*
 * Fills the templates of a seller's page: name, logo and banner, links to categories, and three
 * short rows of products at the viewer's own prices. webShopPage() finds the seller and does all
 * the rendering inside one call to the world. An unknown seller and an address that fails a check
 * end at the same closed page.
 */
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/http/call.h"
#include "sampleshop/json.h"
#include "sampleshop/pages/page.h"
#include "sampleshop/routes.h"
#include "sampleshop/search/selection.h"
#include "sampleshop/shapes/products/seller.h"
#include "sampleshop/shapes/viewer.h"
#include "sampleshop/state/guarded_world.h"

// A merchant's shop as a web page. Which of its activities is meant stands in the fragment, which no server sees: the
// page holds them all, and its script shows one.

namespace sampleshop {

// The default argument lets webShopPage() call this without a refusal, while the function still
// fits SignedAs::refused.
static Reply closedShopPage(const Refusal & = {})
{
    return pageReply({ "店铺", Html::from("shop/closed"), "back://" });
}

static Html shopTiles(const Viewer &viewer, const Products &products)
{
    Html tiles;
    for (const Product *product : products) {
        tiles += Html::from("shop/product",
            { { "id", idText(product->id) }, { "picture", viewer.picture(*product) }, { "name", product->name },
                { "price", yuanText(viewer.quote(*product).pay()) } });
    }
    return tiles;
}

static Html shopCategoryLinks(const Products &products)
{
    Html links;
    for (const Category &category : catalogue().categories) {
        // Leaves out the top categories, which have no parent, and those in which this seller has
        // nothing.
        if (category.parent && !within(&category, products).isEmpty())
            links += Html::from("shop/category", { { "id", idText(category.id) }, { "name", category.name } });
    }
    return links;
}

static Html shopHome(const Viewer &viewer, const Seller &seller)
{
    constexpr int Featured = 4;
    const Products products = productsOf(seller);
    // sorted() gives nothing for a code it does not know, and the arrow does not ask. The codes
    // used below must therefore stay among its measures, with "_0" or "_1" behind them. A seller
    // with fewer than four products gets a shorter row.
    const auto first
        = [&](const char *order) { return shopTiles(viewer, sorted(products, order, viewer)->mid(0, Featured)); };
    const Json shape = sellerShape(viewer, seller);
    return Html::from("shop/home",
        { { "name", seller.name }, { "about", seller.about }, { "logo", shape["shop_logo"].get<QString>() },
            { "banner", shape["shop_banner"].get<QString>() }, { "categories", shopCategoryLinks(products) },
            { "popular", first("sales_1") }, { "newest", first("time_1") }, { "cheapest", first("price_0") } });
}

static Reply webShopPage(const Visit &visit)
{
    const Call call(visit.request);
    return visit.world.with([&](World &world) {
        const Seller *seller = catalogue().findSeller(call.id("shop_id"));
        if (!seller)
            return closedShopPage();

        Viewer viewer(world, call);
        viewer.pictureSize = "b";
        return pageReply({ seller->name, shopHome(viewer, *seller), "back://" });
    });
}

// This constructor also demands time_code, union_id and the client's parameters, so a bare address
// with only a shop_id gets the closed page.
static const Route webShop("/m/shop.php", webShopPage, { required("shop_id", Kind::Id) },
    SignedAs { .action = "", .refused = closedShopPage });

}
