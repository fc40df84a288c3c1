/*
 * Answers list_promo with a page of products that have a running promotion, along with the
 * promotion types and categories to filter by. Products are sorted first, then narrowed to the
 * category, then to the promotion type, and paged last. promotionOf is the one test behind the
 * filter, the counts and the promotion shown, so the three agree with each other.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/shapes/products/facets.h"
#include "sampleshop/state/world.h"

// The products that have a running promotion, of one type or of any.

namespace sampleshop {

// Stands for no filter in promotionOf, so a Promotion::Type with this value could not be asked for
// by itself.
constexpr int AnyType = 0;

static const Promotion *promotionOf(const World &world, const Product &product, int type)
{
    // The first match wins: a product with several promotions shows the one that promotionsOf puts
    // first, unless a type is asked for.
    for (const Promotion *promotion : world.promotionsOf(product)) {
        if (type == AnyType || int(promotion->type) == type)
            return promotion;
    }
    return nullptr;
}

// Takes the list by value, so the caller's list stays whole and can be filtered again for another
// type.
static Products promoted(const World &world, Products products, int type)
{
    products.removeIf([&](const Product *product) { return !promotionOf(world, *product, type); });
    return products;
}

static Json typesAmong(const World &world, const Products &products)
{
    using enum Promotion::Type;
    static const std::pair<Promotion::Type, QString> names[]
        = { { TimedSale, "限时抢" }, { SpendAndSave, "满额减" }, { GiftOfChoice, "买就送" }, { Gifts, "买就赠" },
              { TradeUp, "换购" }, { Limit, "限购" }, { LeastCount, "多件起购" } };
    Json types = Json::array();
    for (const auto &[type, name] : names) {
        // Types without products are left out. A product with promotions of two types counts under
        // both, so the numbers may add up to more than the products.
        if (const qsizetype count = promoted(world, products, int(type)).size())
            types.push_back({ { "promo_type", int(type) }, { "name", name }, { "num", count } });
    }
    return types;
}

// time_left is held at 0 or above, even if the promotion's end has passed.
static Json promotedShape(const Viewer &viewer, const Product &product, const Promotion &promotion)
{
    const QString price = yuanText(viewer.quote(product).pay());
    return {
        { "product_id", idText(product.id) },
        { "name", product.name },
        { "img_url", viewer.picture(product) },
        { "vlprice", price },
        { "stockCount", viewer.world.stock(product) },
        { "word",
            { { "word_id", idText(promotion.id) }, { "string", promotion.words }, { "price", price },
                { "buy_limit", promotion.most }, { "start_date", dateTimeText(promotion.begins) },
                { "end_date", dateTimeText(promotion.ends) },
                { "time_left", std::max<Time>(0, promotion.ends - viewer.world.now()) } } },
    };
}

static Reply listPromo(World &world, const Call &call)
{
    // sort_type is the position in this list, so 3 means "score_1" and the entries must keep their
    // places. A number outside 0 to 7 yields an empty name, which goes to sorted like any other.
    static const QStringList ordersByNumber
        = { "default_0", "sales_1", "sales_0", "score_1", "time_1", "time_0", "price_1", "price_0" };
    const Viewer viewer(world, call);
    const int type = call.number("pm_type", AnyType);
    const auto category = categoryNamed(call.text("cid"));
    const auto all = sorted(allProducts(), ordersByNumber.value(call.number("sort_type")), viewer);
    // Both optionals are followed below, so both have to hold a value by here.
    if (!category || !all)
        return Reply::refuse("没有这个分类或排序方式");

    // Kept apart from the filtered list so that all_promo_type still offers the other types after
    // one is chosen; the categories are drawn from the filtered products.
    const Products candidates = within(*category, *all);
    const Products products = promoted(world, candidates, type);
    const Paging paging(products.size(), call.number("page"), call.number("pagesize"));
    // The result of promotionOf can be followed without a test, because promoted kept just the
    // products for which the same call found a promotion.
    const auto shape
        = [&](const Product *product) { return promotedShape(viewer, *product, *promotionOf(world, *product, type)); };
    return Reply::ok({
        { "page_info", paging.shapeA() },
        { "all_promo_type", typesAmong(world, candidates) },
        { "categories", Facets::categories(products, *category) },
        { "product_list_info", listOf(paging.of(products), shape) },
    });
}

static const Area promotionList {
    { "list_promo", Method::Get,
        { optional("cid"), optional("pm_type", Kind::Number), optional("page", Kind::Number),
            optional("sort_type", Kind::Number), optional("pagesize", Kind::Number) },
        Login::Optional, listPromo },
};

}
