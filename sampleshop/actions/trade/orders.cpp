/*
 * Answers requests about a customer's placed orders: listing, counting, tracking, cancelling,
 * confirming receipt and correcting details. The listing and counting actions filter copies of the
 * customer's orders through ordersWith and turn the result into JSON. Most actions about a single
 * package go through forPackage, which finds it once and hands references to the answering
 * function, so what that function writes stays in the world. The table at the end ties each action
 * name to its method, parameters, login rule and handler.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/order.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/shapes/wallet.h"
#include "sampleshop/state/world.h"

// Orders that have been placed, and their parcels. Nobody reaches those of another customer.

namespace sampleshop {

// Sent by list_order when the customer has no orders; an empty get_type_orders answers with
// Code::Nothing instead.
constexpr int NoOrders = -601;
constexpr int NoTracking = 92;

using PackageTest = std::function<bool(const Package &)>;

static bool isUnpaid(const Package &package)
{
    return package.state == OrderState::Unpaid;
}

// The newest first, each with only those of its packages.
static QList<Order> ordersWith(const Customer &customer, const PackageTest &isWanted)
{
    QList<Order> orders;
    // The loop variable is a copy, so removeIf takes packages out of it while the customer's own
    // order keeps them.
    for (Order order : customer.orders) {
        order.packages.removeIf(std::not_fn(isWanted));
        // An order whose packages all fail the test is left out. Prepending reverses the stored
        // order: 1, 2, 3 come out as 3, 2, 1, which is newest first as long as new orders are
        // appended to customer.orders.
        if (!order.packages.isEmpty())
            orders.prepend(order);
    }
    return orders;
}

static Json groupsShape(World &world, const Call &call, const QList<Order> &orders)
{
    const Viewer viewer(world, call);
    return listOf(orders, [&](const Order &order) { return orderGroupShape(viewer, order); });
}

static Reply listGoodsOrders(World &world, const Call &call)
{
    // The test accepts every package, so an order drops out here only if it has no packages at
    // all.
    const QList<Order> orders = ordersWith(world.customer(call), [](const Package &) { return true; });
    // Checked before paging, so this error means that there are no orders, not that the requested
    // page is empty.
    if (orders.isEmpty())
        return Reply::error(NoOrders, "您还没有订单记录");
    const Paging paging(orders.size(), call.number("page"), call.number("pagesize"));
    // record_count covers the orders of all pages, and counts orders rather than packages.
    return Reply::ok(
        { { "record_count", orders.size() }, { "order_list", groupsShape(world, call, paging.of(orders)) } });
}

static Reply listOrdersOfType(World &world, const Call &call)
{
    // 1 asks for unpaid orders; any other number asks for those on their way.
    const bool wantsUnpaid = call.number("expand") == 1;
    // The explicit PackageTest gives both branches a common type, which a function pointer and a
    // pointer to member do not have by themselves.
    const QList<Order> orders
        = ordersWith(world.customer(call), wantsUnpaid ? PackageTest(isUnpaid) : &Package::isOnItsWay);
    if (orders.isEmpty())
        return Reply::error(Code::Nothing, wantsUnpaid ? "没有待付款的订单" : "没有待收货的订单");
    // The key of the list depends on which kind was asked for, and the list is sent whole, without
    // paging.
    return Reply::ok({ { wantsUnpaid ? "payment_orders" : "confirm_orders", groupsShape(world, call, orders) } });
}

// True for a completed package with at least one line that is neither a gift nor reviewed. With
// two bought lines and a gift, it holds until both bought products have a review; a package of
// gifts alone gives false.
static bool awaitsReview(const World &world, const Package &package)
{
    // A review matches on the package number and the product, not on the item. Two items of the
    // same product in one package are therefore both covered by one review.
    const auto isReviewed = [&](const OrderLine &line) {
        const Id product = catalogue().item(line.item).product->id;
        return line.isGift || std::ranges::any_of(world.reviews, [&](const Review &review) {
            return review.order == package.id && review.product == product;
        });
    };
    return package.state == OrderState::Completed && !std::ranges::all_of(package.lines, isReviewed);
}

static Reply countOrders(World &world, const Call &call)
{
    // Counts orders, not packages: an order with two unpaid packages adds one. An order whose
    // packages are in different states can add to more than one of the counts.
    const auto count = [&](const PackageTest &isWanted) { return ordersWith(world.customer(call), isWanted).size(); };
    const Json counts {
        { "onlinepay_orders_count", count(isUnpaid) },
        { "confirm_orders_count", count(&Package::isOnItsWay) },
        { "comment_orders_count", count([&](const Package &package) { return awaitsReview(world, package); }) },
    };
    return Reply::ok({ { "counts", counts } });
}

static Reply listParcels(World &world, const Call &call)
{
    // Made an array from the start, so that without parcels "results" is an empty list and not
    // null.
    Json parcels = Json::array();
    // The order passed to parcelShape is the filtered copy, holding just its packages that are on
    // their way. The temporary list lives until the loop ends, so the references stay valid.
    for (const Order &order : ordersWith(world.customer(call), &Package::isOnItsWay)) {
        for (const Package &package : order.packages)
            parcels.push_back(parcelShape(order, package));
    }
    return Reply::ok({ { "express_num", parcels.size() }, { "results", parcels } });
}

// For the actions that are about the package "order_id". The number of a split order stands for its first one.
template <Reply (*answer)(World &, const Call &, Order &, Package &)>
static Reply forPackage(World &world, const Call &call)
{
    // The result is tested before its pointers are followed, so the answering functions can rely
    // on an existing order and package.
    const Ordered ordered = findOrdered(world.customer(call), call.id("order_id"));
    return ordered ? answer(world, call, *ordered.order, *ordered.packages.first()) : Reply::refuse(NoSuchOrder);
}

// The unread mark is cleared before the shape is built, so whatever in the shape depends on it
// sees the new value.
static Reply getOrder(World &world, const Call &call, Order &order, Package &package)
{
    package.isUnread = false;
    return Reply::ok(orderDetailShape(Viewer(world, call), order, package));
}

static Reply track(World &world, const Call &call, Order &order, Package &package)
{
    // Returns before the unread mark is cleared and before the task is done, so asking too early
    // changes neither.
    if (package.events.isEmpty())
        return Reply::error(NoTracking, "该订单暂无物流信息");
    package.isUnread = false;
    // Kept in a variable because "task_result" is added just when doTask returns a task; after a
    // null the key is absent.
    Json shape = trackingShape(Viewer(world, call), order, package);
    if (const Task *task = doTask(&world.customer(call), "express", world.now()))
        shape["task_result"] = doneTaskShape(*task);
    return Reply::ok(shape);
}

// The result concerns the whole order, so the package that forPackage found plays no part.
static Reply getTask(World &, const Call &, Order &order, Package &)
{
    return Reply::ok({ { "task_result", taskResultShape(order) } });
}

static Reply noteCancelReason(World &, const Call &call, Order &, Package &package)
{
    // The reason comes in a separate request after the cancelling, so cancel_order has to succeed
    // first. A later reason replaces an earlier one.
    if (package.state != OrderState::Cancelled)
        return Reply::refuse("该订单尚未取消");
    package.cancelReason = call.text("content");
    return Reply::ok();
}

static Reply changeReceiverOrInvoice(World &, const Call &call, Order &order, Package &package)
{
    if (!isUnpaid(package))
        return Reply::refuse("订单已开始配货，无法修改");
    // Maps request names to the texts they change. The receiver's fields belong to the order and
    // so are shared by its packages, while the invoice's fields belong to this package alone.
    const QMap<QString, QString *> fields { { "receiver_name", &order.address.receiver },
        { "receiver_tel", &order.address.telephone }, { "receiver_mobile_tel", &order.address.mobile },
        { "invoice_title", &package.terms.invoice.title }, { "invoice_content", &package.terms.invoice.content } };
    // All old values are compared before anything is written, so a refusal leaves order and
    // package untouched. If the app sends old_receiver_tel "123" while "456" is stored, nothing
    // changes, not even the other fields.
    for (const auto &[name, field] : fields.asKeyValueRange()) {
        if (call.request.has("old_" + name) && call.text("old_" + name) != *field)
            return Reply::refuse("订单信息已变更，请刷新后重试");
    }
    // A field that the request does not contain keeps its value.
    for (const auto &[name, field] : fields.asKeyValueRange()) {
        if (call.request.has(name))
            *field = call.text(name);
    }
    return Reply::ok();
}

// Passes the number on without forPackage, leaving both the lookup and the decision to
// cancelOrder; an objection from there becomes the refusal.
static Reply cancel(World &world, const Call &call)
{
    return Reply::okUnless(cancelOrder(world, world.customer(call), call.id("order_id")));
}

static Reply receive(World &world, const Call &call)
{
    return Reply::okUnless(confirmReceipt(world, world.customer(call), call.id("order_id")));
}

static Reply listCancelReasons(World &, const Call &)
{
    return Reply::ok({ { "order_cancel_reason",
        { "不想买了", "商品选错了，重新下单", "收货信息有误", "忘记使用礼券", "送货时间太长", "其他地方价格更低" } } });
}

// Has to stand above the table: statics of one file are initialised in the order of their
// definition, and the table copies this one.
static const Parameter orderId = required("order_id", Kind::Id);

// Each entry needs a login, since the handlers take the customer from world.customer as a
// reference, with no null to test for.
static const Area orders {
    { "list_order", Method::Get, { optional("page", Kind::Number), optional("pagesize", Kind::Number) }, Login::Needed,
        listGoodsOrders },
    { "get_type_orders", Method::Get, { required("expand", Kind::Number) }, Login::Needed, listOrdersOfType },
    { "get_orders_type_count", Method::Get, {}, Login::Needed, countOrders },
    { "get_order", Method::Get, { orderId }, Login::Needed, forPackage<getOrder> },
    { "order_task", Method::Get, { orderId }, Login::Needed, forPackage<getTask> },
    { "cancel_order", Method::Get, { orderId }, Login::Needed, cancel },
    { "express_submit", Method::Get, { orderId }, Login::Needed, receive },
    { "get_order_cancel_reason", Method::Get, {}, Login::Needed, listCancelReasons },
    { "submit_order_cancel_reason", Method::Post,
        { required("order_id", Kind::Id, Place::Body), optional("content", Kind::Text, Place::Body) }, Login::Needed,
        forPackage<noteCancelReason> },
    { "update_invoice_receiver", Method::Get,
        { orderId, optional("receiver_name"), optional("old_receiver_name"), optional("receiver_tel"),
            optional("old_receiver_tel"), optional("receiver_mobile_tel"), optional("old_receiver_mobile_tel"),
            optional("invoice_title"), optional("old_invoice_title"), optional("invoice_content"),
            optional("old_invoice_content") },
        Login::Needed, forPackage<changeReceiverOrInvoice> },
    { "list_express", Method::Get, {}, Login::Needed, listParcels },
    { "get_express", Method::Get, { orderId }, Login::Needed, forPackage<track> },
    { "get_order_express", Method::Get, { orderId }, Login::Needed, forPackage<track> },
};

}
