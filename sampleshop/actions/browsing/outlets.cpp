/*
 * Answers the three steps into the outlet channel: top categories, the sales in one of them, and
 * the products of one sale. Each step hands out the ids that the next one takes: category_id from
 * the first, then shop_id, brand_id and active_id from the second. Sales aren't stored anywhere.
 * Each action works them out anew from the products marked as outlet, grouping them by brand and
 * seller.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/search/selection.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/shapes/products/product.h"
#include "sampleshop/state/world.h"

// The outlet channel. A sale is what one seller sells off of one brand; all belong to one event.

namespace sampleshop {

namespace {

constexpr Id OutletEvent = 1;

// All three actions start here, so a category or sale is listed only if it has an outlet product.
// Stock plays no part: what is sold out still counts.
Products outletProducts()
{
    Products products = allProducts();
    products.removeIf([](const Product *product) { return !product->isOutlet; });
    return products;
}

Reply getOutletCategories(World &, const Call &)
{
    QList<const Category *> categories;
    for (const Product *product : outletProducts()) {
        // Categories are compared by address, which works because products of one top category
        // refer to the same object.
        if (!categories.contains(&product->category->top()))
            categories.append(&product->category->top());
    }
    const auto shape = [](const Category *category) {
        return Json { { "category_id", idText(category->id) }, { "title", category->name } };
    };
    return Reply::ok({ { "categories", listOf(categories, shape) } });
}

Reply getOutletBrands(World &world, const Call &call)
{
    // One product stands for each sale and lends it its picture. Brand 5 at sellers 1 and 2 makes
    // two sales; two products of brand 5 at seller 1 make one.
    Products firstOfEachSale;
    for (const Product *product : outletProducts()) {
        const auto isSameSale
            = [&](const Product *other) { return other->brand == product->brand && other->seller == product->seller; };
        // The category is checked first, so a sale that spans two top categories appears in both,
        // each time with a product from the category asked for.
        if (product->category->liesIn(call.id("category_id")) && std::ranges::none_of(firstOfEachSale, isSameSale))
            firstOfEachSale.append(product);
    }
    const Viewer viewer(world, call);
    const auto shape = [&](const Product *product) {
        return Json { { "is_display", 1 }, { "brand_id", idText(product->brand->id) },
            { "shop_id", idText(product->seller->id) }, { "active_id", idText(OutletEvent) },
            { "img_url", viewer.picture(*product) }, { "img_alt", product->brand->name } };
    };
    const Paging paging(firstOfEachSale.size(), call.number("page"), call.number("page_size"));
    return Reply::ok({ { "brands", listOf(paging.of(firstOfEachSale), shape) }, { "pageinfo", paging.shapeB() } });
}

Reply getOutletProducts(World &world, const Call &call)
{
    // A call without active_id passes, since there is only one event.
    if (call.has("active_id") && call.id("active_id") != OutletEvent)
        return Reply::refuse("该活动已结束");
    Products products = outletProducts();
    // Without brand_id, all outlet products of the seller remain. A seller who has none, or
    // doesn't exist, gives an empty list and not a refusal.
    products.removeIf([&](const Product *product) {
        return product->seller->id != call.id("shop_id")
            || (call.has("brand_id") && product->brand->id != call.id("brand_id"));
    });
    const Viewer viewer(world, call);
    const auto shape = [&](const Product *product) {
        const Quote quote = viewer.quote(*product);
        return Json { { "id", idText(product->id) }, { "name", product->name }, { "price", yuanText(quote.pay()) },
            { "original_price", yuanText(quote.list) }, { "stock", world.stock(*product) },
            { "img_url", viewer.picture(*product) }, { "discount", discountText(quote) } };
    };
    // Pages are counted after the filtering, so that pageinfo matches the list.
    const Paging paging(products.size(), call.number("page"), call.number("page_size"));
    return Reply::ok({ { "title", "品牌特卖" }, { "products", listOf(paging.of(products), shape) },
        { "pageinfo", paging.shapeB() } });
}

const Area outlets {
    { "get_outlets_categories", Method::Get, {}, Login::Optional, getOutletCategories },
    { "get_outlets_brands", Method::Get,
        { required("category_id", Kind::Number), optional("page", Kind::Number), optional("page_size", Kind::Number) },
        Login::Optional, getOutletBrands },
    { "get_outlets_products", Method::Get,
        { required("shop_id", Kind::Number), optional("active_id", Kind::Number), optional("brand_id", Kind::Number),
            optional("page", Kind::Number), optional("page_size", Kind::Number) },
        Login::Optional, getOutletProducts },
};

}

}
