/*
 * Answers what a product's page needs: the page itself, its description, companions, delivery time
 * and the seller's ratings, and also recommends products. Actions about one product go through
 * aboutItem, which looks up "pid", refuses when nothing is found, and otherwise builds the viewer
 * and calls the function given as template argument. Both recommending actions share one sorted
 * list and one shape.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/pages/product_pages.h"
#include "sampleshop/search/selection.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/shapes/products/product.h"
#include "sampleshop/shapes/products/product_page.h"
#include "sampleshop/shapes/products/seller.h"
#include "sampleshop/state/world.h"

// A product's page and what stands around it. The page always comes whole, whatever "expand" says.

namespace sampleshop {

namespace {

constexpr int TogetherCount = 3;
constexpr Id UsualRegion = 110100; // For who hasn't chosen one.
constexpr char LastOrderTime[] = " 16:00:00"; // Later orders leave on the next day.
constexpr int PresaleDays = 14;

// An action about the product that "pid" names.
template <Reply (*answer)(const Viewer &, const Call &, const Item &)>
Reply aboutItem(World &world, const Call &call)
{
    // The one place where "pid" is resolved, so the functions given to aboutItem can rely on an
    // item that exists.
    const auto item = catalogue().findItem(call.id("pid"));
    return item ? answer(Viewer(world, call), call, *item) : Reply::refuse("该商品不存在或已下架");
}

Reply getProduct(const Viewer &viewer, const Call &, const Item &item)
{
    return Reply::ok(productPageShape(viewer, item));
}

// Stands in front of getProduct so that opening the page can complete a task. The other actions
// about a product don't do this.
Reply visitProduct(World &world, const Call &call)
{
    doTask(world.caller(call), "product=" + call.text("pid"), world.now());
    return aboutItem<getProduct>(world, call);
}

Reply getDescription(const Viewer &viewer, const Call &, const Item &item)
{
    return Reply::ok({ { "html", descriptionPage(viewer.root, *item.product) } });
}

Reply listBuyTogether(const Viewer &viewer, const Call &, const Item &item)
{
    const Products together = companionsOf(viewer.world, *item.product, "together", TogetherCount);
    return Reply::ok({ { "products", productShapes(viewer, together) } });
}

// The shop's own couriers reach the provinces where they also take cash.
int daysOnTheWay(const Region &region, const Seller &seller)
{
    // Without door delivery it takes 6 days, whoever sells. Otherwise the shop's own goods take 1
    // day where cash is taken and 3 elsewhere, and other sellers' goods 2 and 4.
    if (!region.hasDoorDelivery)
        return 6;
    return (region.hasCashOnDelivery ? 1 : 3) + (seller.id == Seller::Own ? 0 : 1);
}

// The client may send is_presale, but the product's own flag decides.
Reply getSendTime(const Viewer &viewer, const Call &call, const Item &item)
{
    const Region *region = viewer.world.regions.find(call.has("city_id") ? call.id("city_id") : UsualRegion);
    if (!region)
        return Reply::refuse("暂不支持配送到该地区");
    // What is out of stock gets no arrival at all, only the stock text.
    if (viewer.world.stock(item) == 0)
        return Reply::ok({ { "stock_info", "无货" } });

    const Product &product = *item.product;
    const Time now = viewer.world.now();
    // Compares times as text, which works because both sides have the same format with the largest
    // unit first. An order at 15:59:59 leaves today; one at 16:00:00 is no longer earlier and
    // leaves tomorrow.
    const Time leaves = dateTimeText(now) < dateText(now) + LastOrderTime ? now : now + Day;
    // The days count from leaving, not from ordering. An own product ordered on Monday at 17:00,
    // for a region with cash on delivery, leaves on Tuesday and arrives on Wednesday; on presale
    // it would take 1 + 14 days.
    const int days = daysOnTheWay(*region, *product.seller) + (product.isPresale ? PresaleDays : 0);
    // The deadline is that of the day of leaving, so after 16:00 it is already tomorrow's.
    const Json arrival {
        { "dateTime", dateText(leaves + days * Day) + " 18:00:00" },
        { "overOrderTime", dateText(leaves) + LastOrderTime },
        { "shipType", 1 },
        { "shipName", region->hasDoorDelivery ? "快递送货上门" : "邮政包裹" },
    };
    return Reply::ok(
        { { "arriver_info", Json::array({ arrival }) }, { "stock_info", product.isPresale ? "预订" : "有货" } });
}

Reply getShopRatings(World &, const Call &call)
{
    const Seller *seller = catalogue().findSeller(call.id("shop_id"));
    if (!seller)
        return Reply::refuse("该店铺不存在");
    return Reply::ok({ { "dsrdata", sellerRatingsShape(*seller) }, { "serviceList", sellerServicesShape(*seller) } });
}

// Sold-out products are dropped after sorting, which leaves the order of the rest as it was.
Products recommended(const Viewer &viewer)
{
    Products products = *sorted(allProducts(), "sales_1", viewer);
    products.removeIf([&](const Product *product) { return viewer.world.stock(*product) == 0; });
    return products;
}

Json recommendationShape(const Viewer &viewer, const Product &product)
{
    const Quote quote = viewer.quote(product);
    // The viewer has no customer when nobody is logged in, so that is checked before the wishes,
    // and a guest sees 0. A phone price other than 0 marks the product as exclusive.
    return {
        { "product_id", idText(product.id) },
        { "product_name", product.name },
        { "img_url", viewer.picture(product) },
        { "vlprice", yuanText(quote.pay()) },
        { "original_price", yuanText(quote.list) },
        { "is_exclusive", int(quote.phone != 0) },
        { "in_wishlist", int(viewer.customer && viewer.customer->wishesFor(product.id)) },
    };
}

Reply recommendOne(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    const Products products = recommended(viewer);
    // The first of the same list that list_homepage_recommendation pages through, so both agree on
    // the top product.
    return products.isEmpty() ? Reply::refuse("暂无推荐") : Reply::ok(recommendationShape(viewer, *products.first()));
}

Reply listRecommendations(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    const Products products = recommended(viewer);
    // Counted without the sold-out products, so they leave no gaps in a page.
    const Paging paging(products.size(), call.number("page_no"), call.number("page_size"));
    const auto shape = [&](const Product *product) { return recommendationShape(viewer, *product); };
    return Reply::ok({ { "data", listOf(paging.of(products), shape) } });
}

const Area productPages {
    { "get_product", Method::Get, { required("pid", Kind::Id), required("expand", Kind::Ids) }, Login::Optional,
        visitProduct },
    { "get_product_contenthtml", Method::Get, { required("pid", Kind::Id), optional("category_path") }, Login::Optional,
        aboutItem<getDescription> },
    { "list_buytogether", Method::Get, { required("pid", Kind::Id) }, Login::Optional, aboutItem<listBuyTogether> },
    { "get_send_time", Method::Get,
        { required("pid", Kind::Id), optional("city_id", Kind::Id), optional("is_presale", Kind::Flag) },
        Login::Optional, aboutItem<getSendTime> },
    { "get_shop_dsr", Method::Get, { required("shop_id", Kind::Id) }, Login::Optional, getShopRatings },
    { "pop_div", Method::Get, {}, Login::Optional, recommendOne },
    { "list_homepage_recommendation", Method::Get,
        { optional("page_no", Kind::Number), optional("page_size", Kind::Number) }, Login::Optional,
        listRecommendations },
};

}

}
