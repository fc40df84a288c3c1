#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/catalogue/dice.h"
#include "sampleshop/json.h"
#include "sampleshop/search/selection.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/shapes/products/product.h"
#include "sampleshop/state/world.h"

// Rank lists and recommendations. The catalogue has one figure of sales, so "time_region" changes nothing.

namespace sampleshop {

namespace {

constexpr Fen MostForBargain = 10'00;
constexpr int ChartSize = 20;

// What the index offers for each top category. A list's type is "sales_1-1300": its order and its category.
constexpr struct {
    const char *title;
    const char *order;
} charts[] = { { "热销榜", "sales_1" }, { "新品榜", "time_1" }, { "好评榜", "score_1" } };

Products books()
{
    return catalogue().productsIn(*catalogue().findCategory("books"));
}

Paging pagingOf(const Call &call, qsizetype total)
{
    return { total, call.number("page"), call.number("pagesize", call.number("page_size")) };
}

// Here "price" is the list price.
Json rankShape(const Viewer &viewer, const Product &product)
{
    const Quote quote = viewer.quote(product);
    const Ratings ratings = viewer.world.ratings(product);
    Json shape {
        { "pid", idText(product.id) },
        { "product_id", idText(product.id) },
        { "book_id", idText(product.id) },
        { "name", product.name },
        { "product_name", product.name },
        { "author", product.author },
        { "publisher", product.brand->name },
        { "price", yuanText(quote.list) },
        { "vlprice", yuanText(quote.pay()) },
        { "img_url", viewer.picture(product) },
        { "image_url", viewer.picture(product) },
        { "img_path", viewer.picture(product) },
        { "score", ratings.score() },
        { "score5", ratings.good },
        { "totalreview", ratings.count() },
        { "stock", int(viewer.world.stock(product) > 0) },
        { "stock_count", viewer.world.stock(product) },
    };
    addPriceRange(shape, viewer, product);
    return shape;
}

Json rankShapes(const Viewer &viewer, const Products &products)
{
    return listOf(products, [&](const Product *product) { return rankShape(viewer, *product); });
}

Reply ranks(World &world, const Call &call, const Products &products, const QString &order)
{
    const Viewer viewer(world, call);
    const auto ranked = sorted(products, order, viewer);
    if (!ranked)
        return Reply::refuse("没有这种排序方式");
    const Paging paging = pagingOf(call, ranked->size());
    return Reply::ok({ { "pageinfo", paging.shapeA() }, { "list", rankShapes(viewer, paging.of(*ranked)) },
        { "row_num", paging.total } });
}

Reply listBestsell(World &world, const Call &call)
{
    const auto category = categoryNamed(call.text("catPath"));
    if (!category)
        return Reply::refuse("没有这个分类");
    return ranks(world, call, *category ? catalogue().productsIn(**category) : books(), "sales_1");
}

Reply list5s(World &world, const Call &call)
{
    return ranks(world, call, books(), "score_1");
}

Reply listNewhot(World &world, const Call &call)
{
    return ranks(world, call, books(), "time_1");
}

Reply listRise(World &world, const Call &call)
{
    Products products = books();
    std::ranges::stable_sort(
        products, std::greater(), [](const Product *book) { return book->sold / (book->ageInDays + 1); });
    return ranks(world, call, products, "default_0");
}

Reply list5rmb(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    Products products = allProducts();
    products.removeIf([&](const Product *product) { return viewer.quote(*product).pay() > MostForBargain; });
    return ranks(world, call, products, call.has("sort_type") ? call.text("sort_type") : "sales_1");
}

Reply listTopsearch(World &, const Call &call)
{
    const QList<Phrase> &phrases = popularSearches();
    const Paging paging = pagingOf(call, phrases.size());
    Json list = Json::array();
    for (qsizetype rank = paging.first() + 1; rank <= paging.end(); ++rank) {
        const qsizetype today = 60'000 / (rank + 5);
        const qsizetype yesterdaysRank = std::max<qsizetype>(1, rank + Dice(rank, "yesterday").between(-3, 3));
        list.push_back({ { "boardID", "1" }, { "boardName", "热搜榜" }, { "keyword", phrases[rank - 1].text },
            { "todayCnt", today }, { "totalCnt", 30 * today }, { "todayRank", rank }, { "yestRank", yesterdaysRank },
            { "rankChange", yesterdaysRank - rank } });
    }
    return Reply::ok({ { "pageinfo", paging.shapeA() }, { "list", list }, { "row_num", paging.total } });
}

Reply listCharts(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    const auto shape = [&](const auto &chart) {
        const auto entry = [&](const Category *top) {
            const Product &leader = *sorted(catalogue().productsIn(*top), chart.order, viewer)->first();
            return Json { { "type", QString(chart.order) + '-' + idText(top->id) }, { "name", top->name },
                { "img_url", viewer.picture(leader) } };
        };
        return Json { { "titleCall", chart.title }, { "content", listOf(catalogue().categoriesIn(nullptr), entry) } };
    };
    return Reply::ok({ { "list", listOf(charts, shape) } });
}

Reply listChart(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    const QString type = call.has("type") ? call.text("type") : charts[0].order;
    const auto category = categoryNamed(type.section('-', 1));
    const auto ranked
        = category ? sorted(within(*category, allProducts()), type.section('-', 0, 0), viewer) : std::nullopt;
    if (!ranked)
        return Reply::refuse("没有这个榜单");
    const Paging paging(ranked->size(), call.number("page"), ChartSize);
    return Reply::ok({ { "uptime", dateText(world.now()) }, { "list", productShapes(viewer, paging.of(*ranked)) } });
}

Products inStock(const World &world)
{
    Products products = allProducts();
    products.removeIf([&](const Product *product) { return world.stock(*product) == 0; });
    return products;
}

// A mix from all shelves that stays the same for one customer, so that its pages fit together.
Reply listReco(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    const Id customer = viewer.customer ? viewer.customer->id : 0;
    std::multimap<int, const Product *> byLot;
    for (const Product *product : inStock(world))
        byLot.emplace(Dice(product->id + customer, "recommendation").between(0, 9999), product);
    Products products;
    for (const auto &[lot, product] : byLot)
        products.append(product);
    const Paging paging = pagingOf(call, products.size());
    return Reply::ok({ { "page", paging.shapeA() }, { "products", productShapes(viewer, paging.of(products)) } });
}

Reply listProductBestsell(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    const Products products = *sorted(inStock(world), "sales_1", viewer);
    return Reply::ok({ { "product_list", rankShapes(viewer, pagingOf(call, products.size()).of(products)) } });
}

Parameters paged(const Parameters &others = {})
{
    return Parameters { optional("page", Kind::Number), optional("pagesize", Kind::Number) } + others;
}

const Area rankLists {
    { "list_bastsell", Method::Get, paged({ optional("catPath"), optional("time_region") }), Login::Optional,
        listBestsell },
    { "list_5s", Method::Get, paged(), Login::Optional, list5s },
    { "list_newhot", Method::Get, paged(), Login::Optional, listNewhot },
    { "list_rise", Method::Get, paged(), Login::Optional, listRise },
    { "list_5rmb", Method::Get, paged({ optional("sort_type") }), Login::Optional, list5rmb },
    { "list_topsearch", Method::Get, paged(), Login::Optional, listTopsearch },
    { "list_bang_new_1st", Method::Get, {}, Login::Optional, listCharts },
    { "list_bang_1st", Method::Get, {}, Login::Optional, listCharts },
    { "list_bang_new", Method::Get, { optional("type"), optional("page", Kind::Number) }, Login::Optional, listChart },
    { "list_bang_2nd", Method::Get, { optional("type") }, Login::Optional, listChart },
    { "list_reco", Method::Get, paged(), Login::Optional, listReco },
    { "list_product_bestsell", Method::Get, { optional("page", Kind::Number), optional("page_size", Kind::Number) },
        Login::Optional, listProductBestsell },
};

}

}
