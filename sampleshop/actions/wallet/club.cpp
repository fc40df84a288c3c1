/*
 * Runs the club where customers earn yuanbao by signing on and doing tasks, and exchange them for
 * coupons. The yuanbao actions read the customer's trades, from which the history, the totals and
 * the holdings by year are shaped. The coupon actions start from the offers in club(), with
 * forOffer finding the one that a request names. Shapes are built by helpers that several actions
 * share, while changes are left to signOn and exchange.
 */
#include "sampleshop/catalogue/club.h"

#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/shapes/products/product.h"
#include "sampleshop/shapes/wallet.h"
#include "sampleshop/state/world.h"

// The welfare club: earning yuanbao, and the coupons that they buy.

namespace sampleshop {

static Reply getSignOn(World &world, const Call &call)
{
    const Customer &customer = world.customer(call);
    const Yuanbao &yuanbao = customer.yuanbao;
    // Null if the customer has not signed on today, which decides the three values below.
    const YuanbaoTrade *today = yuanbao.earned(Task::SignOn, world.now());
    // The next reward is tomorrow's if today's has been earned, hence the added Day; otherwise it
    // is the one still to be had today.
    const Json status { { "is_signon_today", int(bool(today)) }, { "last_yb_count", today ? today->count : 0 },
        { "next_yb_count", yuanbao.signOnReward(world.now() + (today ? Day : 0)) } };
    return Reply::ok({ { "signon_status", status },
        { "user_total", { { "yb_total", yuanbao.total() }, { "nickname", customer.nickname } } } });
}

static Reply doSignOn(World &world, const Call &call)
{
    const Objection objection = signOn(world.customer(call), world.now());
    // After a success the status is read again, so the answer already includes the new yuanbao.
    return objection.isNull() ? getSignOn(world, call) : Reply::refuse(objection);
}

static Json tradesShape(const Yuanbao &yuanbao, int page, int pageSize)
{
    const auto shape = [](const YuanbaoTrade &trade) -> Json {
        // The sign of the count tells earning from spending: -30 is sent as type 2 with a count of
        // 30.
        const bool isEarned = trade.count > 0;
        return { { "creation_date", dateTimeText(trade.time) }, { "trade_desc", trade.words },
            { "trade_type", isEarned ? 1 : 2 }, { "trade_type_desc", isEarned ? "获得" : "使用" },
            { "yb_count", std::abs(trade.count) }, { "status", int(trade.status) }, { "task_id", idText(trade.task) },
            { "coupon_number", trade.coupon } };
    };
    // Pages are cut from the trades in their stored order.
    const Paging paging(yuanbao.trades.size(), page, pageSize);
    return { { "pagedata", paging.shapeB() }, { "trade_list", listOf(paging.of(yuanbao.trades), shape) } };
}

// The oldest yuanbao are spent first, so what is left is what was earned last.
static Json holdingsShape(const Yuanbao &yuanbao)
{
    // Relies on the trades being stored newest first. With a total of 50 and credited trades of
    // +30 from this year and +40 from last year, this year gets 30 and last year the remaining 20.
    QMap<int, int> byYear;
    int left = yuanbao.total();
    for (const YuanbaoTrade &trade : yuanbao.trades) {
        // Spending has a negative count, so "held" is not positive and the trade is passed over.
        // Pending trades are passed over too, without lowering "left", and once "left" is 0
        // nothing more is added.
        if (const int held = std::min(left, trade.count); held > 0 && trade.status == YuanbaoTrade::Status::Credited) {
            // Needs dateText to begin with a four-digit year.
            byYear[dateText(trade.time).left(4).toInt()] += held;
            left -= held;
        }
    }
    // QMap sorts its keys, so the oldest year comes first. Yuanbao expire at the end of the year
    // after they were earned: 2030 gives 2031-12-31.
    return listOf(byYear.keys(), [&](int year) -> Json {
        return { { "obtain_year", year }, { "yuanbao_use", byYear[year] },
            { "expire_date", QString("%1-12-31").arg(year + 1) } };
    });
}

static Reply getYuanbao(World &world, const Call &call)
{
    constexpr int RecentTrades = 3;
    const Customer &customer = world.customer(call);
    const Yuanbao &yuanbao = customer.yuanbao;
    // An amount of yuanbao, whereas yb_not_arrive_count is a number of trades: pending trades of
    // 10 and 5 give 15 here and 2 there.
    const int pending = yuanbao.sum(YuanbaoTrade::Status::Pending);
    const Json summary { { "nickname", customer.nickname }, { "yb_total", yuanbao.total() }, { "ongoing_yb", pending },
        { "yb_not_arrive_count",
            std::ranges::count(yuanbao.trades, YuanbaoTrade::Status::Pending, &YuanbaoTrade::status) },
        { "yb_not_arrive_msg", pending ? QString("还有 %1 个元宝即将到账").arg(pending) : "" },
        { "message_type_id", int(MessageType::Club) } };
    return Reply::ok({ { "message_yb", summary }, { "expire_data", holdingsShape(yuanbao) },
        { "trade_info", tradesShape(yuanbao, 1, RecentTrades) } });
}

static Reply listYuanbaoTrades(World &world, const Call &call)
{
    return Reply::ok(tradesShape(world.customer(call).yuanbao, call.number("page"), call.number("page_size")));
}

static Json taskShape(const Viewer &viewer, const Task &task)
{
    // Follows viewer.customer without a test, so an action that uses this shape must require a
    // login, as list_task and get_task_detail do.
    const Yuanbao &yuanbao = viewer.customer->yuanbao;
    const Time now = viewer.world.now();
    // The reward for signing on is computed for the day, while other tasks have a fixed one.
    // is_signon_today is 0 for all other tasks, even when they are done.
    const bool isSignOn = task.id == Task::SignOn;
    const bool isDone = yuanbao.earned(task.id, now);
    return {
        { "task_id", idText(task.id) },
        { "task_name", task.name },
        { "task_icon", viewer.picture(task.picture) },
        { "task_img", viewer.picture(task.picture) },
        { "task_content", task.explanation },
        { "goto_page", task.target },
        { "trade_desc", isDone ? "今天已完成" : "每天一次" },
        { "yb_count", QString("+%1元宝").arg(isSignOn ? yuanbao.signOnReward(now) : task.reward) },
        { "is_signon_today", int(isSignOn && isDone) },
    };
}

static Reply listTasks(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    return Reply::ok(
        { { "task_list", listOf(club().tasks, [&](const Task &task) { return taskShape(viewer, task); }) } });
}

static Reply getTask(World &world, const Call &call)
{
    // Looks among the same club tasks that list_task sends, so the numbers from that list are
    // valid here.
    const Task *task = club().findTask(call.id("task_id"));
    return task ? Reply::ok({ { "task_detail", taskShape(Viewer(world, call), *task) } })
                : Reply::refuse("该任务不存在或已结束");
}

// The list of offers has names of its own for everything.
static Json listedOfferShape(const CouponOffer &offer, Time now)
{
    // Takes the values from couponOfferShape and only renames them, so that function has to keep
    // providing these keys.
    const Json shape = couponOfferShape(offer, now);
    // Turns 2030-01-05 into 2030.01.05. The period shown is that of a coupon obtained now: it
    // starts today and lasts for GoodFor.
    const auto day = [](Time time) { return dateText(time).replace('-', '.'); };
    return { { "coupon_apply_id", shape["apply_id"] }, { "coupon_shop_name", shape["shop_name"] },
        { "coupon_amount", shape["coupon_money"] }, { "coupon_type", shape["coupon_type"] },
        { "coupon_type_msg", shape["coupon_type_msg"] }, { "coupon_info", shape["description"] },
        { "coupon_yb_cost", shape["consume_yb"] }, { "coupon_start_time", day(now) },
        { "coupon_end_time", day(now + CouponOffer::GoodFor) } };
}

static Reply listOffers(World &world, const Call &call)
{
    const Id chosen = call.id("coupon_category_id"); // 0 for all.
    QList<CouponOffer> offers = club().offers;
    // Compares with the offer's own category alone; parent categories are not considered.
    offers.removeIf([&](const CouponOffer &offer) { return chosen != 0 && offer.category->id != chosen; });
    // Begins with the entry for all, whose "0" is the number that switches the filter off. The
    // top-level categories follow.
    Json categories = Json::array({ { { "coupon_cate_dict_id", "0" }, { "cate_name", "全部" } } });
    for (const Category *category : catalogue().categoriesIn(nullptr))
        categories.push_back({ { "coupon_cate_dict_id", idText(category->id) }, { "cate_name", category->name } });

    const Paging paging(offers.size(), call.number("page"), call.number("page_size"));
    const auto shape = [&](const CouponOffer &offer) { return listedOfferShape(offer, world.now()); };
    // category_count is the number of offers left after the filter, over all pages, not a number
    // of categories.
    const Json current { { "category_id", idText(chosen) }, { "category_count", paging.total },
        { "page_count", paging.pageCount() } };
    return Reply::ok({ { "curr_cate", current }, { "category_list", categories },
        { "coupon_list", listOf(paging.of(offers), shape) } });
}

static Json clubProductsShape(World &world, const Call &call, const QList<const Product *> &products)
{
    const Viewer viewer(world, call);
    const Paging paging(products.size(), call.number("page"), call.number("page_size"));
    // Adds the picture under "img_path" to the common short shape. The inner "shape" is the
    // product's JSON and hides the lambda of the same name.
    const auto shape = [&](const Product *product) {
        Json shape = shortProductShape(viewer, *product);
        shape["img_path"] = viewer.picture(*product);
        return shape;
    };
    return { { "pagedata", paging.shapeB() }, { "product_list", listOf(paging.of(products), shape) } };
}

template <Reply (*answer)(World &, const Call &, const CouponOffer &)>
static Reply forOffer(World &world, const Call &call)
{
    // Tested here once, so the answering functions get a reference to an existing offer.
    const CouponOffer *offer = club().findOffer(call.id("apply_id"));
    return offer ? answer(world, call, *offer) : Reply::refuse("该礼券不存在或已兑完");
}

static Reply getOffer(World &world, const Call &, const CouponOffer &offer)
{
    return Reply::ok({ { "coupon_info", couponOfferShape(offer, world.now()) } });
}

static Reply listOfferProducts(World &world, const Call &call, const CouponOffer &offer)
{
    // The page of products comes first as an object, and the offer is then added beside its keys.
    Json shape = clubProductsShape(world, call, offer.products());
    shape["coupon_info"] = couponOfferShape(offer, world.now());
    return Reply::ok(shape);
}

static Reply exchangeOffer(World &world, const Call &call, const CouponOffer &offer)
{
    // Whether the customer may have the coupon is decided in exchange; an objection from there
    // becomes the refusal.
    return Reply::okUnless(exchange(world, world.customer(call), offer));
}

static Reply listOffersOfProduct(World &world, const Call &call)
{
    // "product_id" is looked up as an item, and the offers are searched for that item's product.
    const auto item = catalogue().findItem(call.id("product_id"));
    QList<CouponOffer> offers = club().offers;
    // For an unknown item all offers are removed, so the answer is an empty list and not a
    // refusal. Products are compared by address, so both sides must point to the same catalogue
    // objects.
    offers.removeIf([&](const CouponOffer &offer) { return !item || !offer.products().contains(item->product); });
    const auto shape = [&](const CouponOffer &offer) { return couponOfferShape(offer, world.now()); };
    return Reply::ok({ { "coupon_list", listOf(offers, shape) } });
}

// Calls itself for the categories below, and ends where a category has none. A top-level category
// gets "0" as its parent.
static Json clubCategoryShape(const Category *category)
{
    return { { "category_id", idText(category->id) }, { "category_name", category->name },
        { "parent_id", idText(category->parent ? category->parent->id : 0) },
        { "second", listOf(catalogue().categoriesIn(category), clubCategoryShape) } };
}

static Reply listClubCategories(World &, const Call &)
{
    return Reply::ok({ { "categories", listOf(catalogue().categoriesIn(nullptr), clubCategoryShape) } });
}

static Reply listClubCategory(World &world, const Call &call)
{
    const Category *category = catalogue().findCategory(call.id("cat_id"));
    return category ? Reply::ok(clubProductsShape(world, call, catalogue().productsIn(*category)))
                    : Reply::refuse("该分类不存在");
}

// Adds the two paging parameters as required ones, so they need not be repeated in each paged
// entry.
static Parameters inPages(const Parameters &own = {})
{
    return own + Parameters { required("page", Kind::Number), required("page_size", Kind::Number) };
}

// The handlers with Login::Optional never ask for world.customer. One that does, or that uses
// taskShape, has to be entered with Login::Needed.
static const Area welfareClub {
    { "get_signon_status", Method::Get, {}, Login::Needed, getSignOn },
    { "do_signon", Method::Get, {}, Login::Needed, doSignOn },
    { "get_cust_yb", Method::Get, {}, Login::Needed, getYuanbao },
    { "get_cust_trade", Method::Get, inPages(), Login::Needed, listYuanbaoTrades },
    { "list_task", Method::Get, {}, Login::Needed, listTasks },
    { "get_task_detail", Method::Get, { required("task_id", Kind::Id) }, Login::Needed, getTask },
    { "list_yb_coupon", Method::Get, inPages({ required("coupon_category_id", Kind::Id) }), Login::Optional,
        listOffers },
    { "get_coupon_details", Method::Get, { required("apply_id", Kind::Id) }, Login::Optional, forOffer<getOffer> },
    { "get_coupon_products", Method::Get, { required("apply_id", Kind::Id), required("page", Kind::Number) },
        Login::Optional, forOffer<listOfferProducts> },
    { "yb_exchange", Method::Get, { required("apply_id", Kind::Id) }, Login::Needed, forOffer<exchangeOffer> },
    { "get_coupon_by_product", Method::Get, { required("product_id", Kind::Id) }, Login::Optional,
        listOffersOfProduct },
    { "get_yb_category", Method::Get, {}, Login::Optional, listClubCategories },
    { "get_products_by_category", Method::Get, inPages({ required("cat_id", Kind::Id) }), Login::Optional,
        listClubCategory },
};

}
