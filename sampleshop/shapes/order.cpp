/*
 * Describes orders as JSON at several depths: a group with its packages, one package in detail, a
 * parcel's summary, its tracking, and the reward for ordering. The id of a package goes out as the
 * order id, while the order's own id is the parent. Gifts and trade-ups are lines of a package
 * too: the group leaves them out, and the detail hangs them on the product they came with.
 */
#include "sampleshop/shapes/order.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

constexpr char Carrier[] = "闪风快递";
constexpr char CarrierPhone[] = "400 800 1234";

static QString minuteText(Time time) // "2014-05-13 16:53"
{
    // Cuts ":SS" from the end. A time of 0 stands for a step not reached yet and gives an empty
    // text.
    return time == 0 ? "" : dateTimeText(time).chopped(3);
}

static int typeOf(const Package &package)
{
    constexpr int Goods = 0, Ebook = 98;
    return package.isEbook() ? Ebook : Goods;
}

static QString sellerName(const Package &package)
{
    return catalogue().findSeller(package.seller)->name;
}

// Without gifts and trade-ups.
static QList<OrderLine> mainLinesOf(const Package &package)
{
    // Works on a copy, so the package keeps its extras. An extra's comesWith holds the item id of
    // its main line; a main line's is 0.
    QList<OrderLine> lines = package.lines;
    lines.removeIf([](const OrderLine &line) { return line.comesWith != 0; });
    return lines;
}

QString lineName(const OrderLine &line)
{
    const Item item = catalogue().item(line.item);
    if (!item.variant)
        return item.product->name;
    // simplified() closes the gap that an empty colour or size leaves: "T恤", "" and "L" give "T恤
    // L".
    return QStringList { item.product->name, item.variant->colour, item.variant->size }.join(' ').simplified();
}

static Json subOrderShape(const Viewer &viewer, const Order &order, const Package &package)
{
    const auto itemShape = [&](const OrderLine &line) -> Json {
        return { { "product_id", idText(line.item) }, { "product_name", lineName(line) },
            { "product_img", viewer.picture(catalogue().item(line.item)) }, { "order_quantity", line.count },
            { "bargin_price", yuanText(line.quote.pay()) } };
    };
    // Once the package is paid, the price due drops to 0, except for payment on delivery, where
    // payable() is shown whatever the state.
    const bool isStillToPay = package.state == OrderState::Unpaid || package.terms.payment == Payment::OnDelivery;
    return {
        { "order_id", idText(package.id) },
        { "orderdate", minuteText(order.placed) },
        { "status", package.status() },
        { "order_status", int(package.state) },
        { "price", yuanText(package.cost()) },
        { "payableprice", yuanText(isStillToPay ? package.payable() : 0) },
        { "shopid", idText(package.seller) },
        { "payid", int(package.terms.payment) },
        { "ordertype", typeOf(package) },
        { "is_unread", int(package.isUnread) },
        { "message_type_id", int(MessageType::Order) },
        { "msg_id", idText(package.id) },
        { "order_items", listOf(mainLinesOf(package), itemShape) },
    };
}

Json orderGroupShape(const Viewer &viewer, const Order &order)
{
    // Counts unpaid packages alone: with 5000 fen unpaid and 3000 already paid, 5000 are owed. A
    // package to be paid on delivery that has left this state adds nothing, though subOrderShape()
    // still shows its price.
    const auto owed
        = [](const Package &package) { return package.state == OrderState::Unpaid ? package.payable() : 0; };
    const auto shape = [&](const Package &package) { return subOrderShape(viewer, order, package); };
    return { { "parent_id", idText(order.id) }, { "total_payable", yuanText(order.sum(owed)) },
        { "order_info", listOf(order.packages, shape) } };
}

static void addExtra(Json &shape, const Viewer &viewer, const OrderLine &extra)
{
    const QString picture = viewer.picture(catalogue().item(extra.item));
    // Gifts pile up in a list, but a product has one set of exchange fields, so a second trade-up
    // would overwrite the first.
    if (extra.isGift) {
        shape["gift_list"].push_back({ { "gift_product_id", idText(extra.item) },
            { "gift_product_name", lineName(extra) }, { "gift_quantity", extra.count }, { "gift_img_path", picture } });
    } else {
        shape.update({ { "exchange_product_id", idText(extra.item) }, { "exchange_product_name", lineName(extra) },
            { "exchange_product_quantity", extra.count },
            { "exchange_product_sale_price", yuanText(extra.quote.pay()) }, { "exchange_img_path", picture } });
    }
}

static Json orderedProductShape(const Viewer &viewer, const Package &package, const OrderLine &line)
{
    const Item item = catalogue().item(line.item);
    // The exchange id "0" and the empty gift list are set first, for products without extras;
    // addExtra() then overwrites or appends.
    Json shape {
        { "product_id", idText(line.item) },
        { "product_name", lineName(line) },
        { "image_url", viewer.picture(item) },
        { "bargin_price", yuanText(line.quote.pay()) },
        { "Quantity", line.count },
        { "product_points", line.quote.points() },
        { "is_buyable", int(isAvailable(viewer.world, item)) },
        { "exchange_product_id", "0" },
        { "gift_list", Json::array() },
    };
    // Goes through all the package's lines, because the caller's list of main lines has lost the
    // extras.
    for (const OrderLine &extra : package.lines) {
        if (extra.comesWith == line.item)
            addExtra(shape, viewer, extra);
    }
    return shape;
}

static Json routeShape(const Order &order, const Package &package)
{
    using enum OrderState;
    Json route = Json::array();
    const auto add = [&](const QString &stage, Time time) {
        // "2014-05-13 16:53" becomes "05-13" and "16:53" on two lines. mid() of an empty text
        // stays empty, so a stage not reached has no time.
        route.push_back({ { "desc", stage }, { "time_point", minuteText(time).mid(5).replace(' ', '\n') } });
    };
    if (package.state == Cancelled || package.state == Failed || package.isEbook())
        return route;
    // A 0 here means not yet, and picks the words as well as the empty time: an unpaid order shows
    // 等待付款, a paid one 付款成功. Payment on delivery shows 订单确认 either way.
    const Time paid = package.reached(InPreparation), delivered = package.reached(Delivered);
    add("提交订单", order.placed);
    add(package.terms.payment == Payment::OnDelivery ? "订单确认" : paid ? "付款成功" : "等待付款", paid);
    add("商品出库", package.reached(Shipped));
    add(delivered ? "已签收" : "等待收货", delivered);
    return route;
}

// Clients split it at these commas.
static QString addressText(const World &world, const Address &address)
{
    // Five parts in a fixed order; an empty one still leaves its comma, so the others keep their
    // places.
    const Regions &regions = world.regions;
    return QStringList { "中国", regions.nameOf(address.province), regions.nameOf(address.city),
        regions.nameOf(address.town), address.street }
        .join("，");
}

Json orderDetailShape(const Viewer &viewer, const Order &order, const Package &package)
{
    // CouponAmount merges coupon and gift money into one sum. "payable" is payable() in any state,
    // unlike "payableprice" in subOrderShape(), which can be set to 0.
    const auto productShape = [&](const OrderLine &line) { return orderedProductShape(viewer, package, line); };
    return {
        { "OrderId", idText(package.id) },
        { "OrderStatus", package.status() },
        { "OrderStatusCode", int(package.state) },
        { "OrderCreationDate", dateTimeText(order.placed) },
        { "OrderSendDate", minuteText(package.reached(OrderState::Shipped)) },
        { "order_type", typeOf(package) },
        { "shop_id", idText(package.seller) },
        { "ShopName", sellerName(package) },
        { "payable", yuanText(package.payable()) },
        { "ProductTotal", yuanText(package.goods()) },
        { "ShippingFee", yuanText(package.shipping) },
        { "TotalActivityFee", yuanText(package.saving) },
        { "CouponAmount", yuanText(package.couponValue + package.giftMoneyUsed) },
        { "CustCreditUsed", yuanText(package.cashUsed) },
        { "CouponId", package.couponNumber() },
        { "ObtainTotalPoints", package.points() },
        { "ReceiverName", order.address.receiver },
        { "ReceiverMobilePhone", order.address.mobile },
        { "ReceiverFixTel", order.address.telephone },
        { "ReceiverAddress", addressText(viewer.world, order.address) },
        { "rcv_zip", order.address.postcode },
        { "InvoiceTitle", package.terms.invoice.title },
        { "InvoiceContent", package.terms.invoice.content },
        { "ShipType", nameOf(package.terms.delivery) },
        { "PayTypeName", nameOf(package.terms.payment) },
        { "SendCompany", Carrier },
        { "SendCompanyTel", CarrierPhone },
        { "Warehouse", package.warehouse() },
        { "products", listOf(mainLinesOf(package), productShape) },
        { "promo_model", Json::array() },
        { "route_info", routeShape(order, package) },
    };
}

Json parcelShape(const Order &order, const Package &package)
{
    // The package's id goes out as orderid, order_id and msg_id. trackingShape() builds on this
    // shape, so a key changed here changes there too.
    return {
        { "orderid", idText(package.id) },
        { "order_id", idText(package.id) },
        { "status", package.status() },
        { "shopname", sellerName(package) },
        { "price", yuanText(package.cost()) },
        { "shipname", nameOf(package.terms.delivery) },
        { "payname", nameOf(package.terms.payment) },
        { "orderdate", minuteText(order.placed) },
        { "send_date", minuteText(package.reached(OrderState::Shipped)) },
        { "is_unread", int(package.isUnread) },
        { "message_type_id", int(MessageType::Order) },
        { "msg_id", idText(package.id) },
    };
}

Json trackingShape(const Viewer &viewer, const Order &order, const Package &package)
{
    Json events = Json::array();
    for (const ParcelEvent &event : package.events) {
        // Events that lie ahead of the world's clock stay hidden until it gets there: at 12:00,
        // one of 11:00 shows and one of 15:00 doesn't.
        if (event.time <= viewer.world.now())
            events.push_back(
                { { "time", minuteText(event.time) }, { "desc", event.words }, { "warehouse", event.place } });
    }
    Json summary = parcelShape(order, package);
    summary.update({ { "SendCompany", Carrier }, { "SendCompanyTel", CarrierPhone } });
    return { { "express", events }, { "order_info", summary } };
}

Json taskResultShape(const Order &order)
{
    // Packages that earn 30 and 12 points give "42 积分".
    const QString reward = QString("%1 积分").arg(order.sum(&Package::points));
    return { { "errorMsg", "本单奖励 " + reward }, { "task_reward", reward } };
}

}
