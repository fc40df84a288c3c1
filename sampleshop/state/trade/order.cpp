/*
 * Moves packages through their states and settles what goes with each move: the history told to
 * the customer, the time of the next move, points, payment and what a cancellation gives back.
 * Changes of state go through enter, directly or by way of moveOn, which picks the next usual
 * state. keepPace drives packages by the clock, while payOrder, cancelOrder and confirmReceipt act
 * on a number that findOrdered resolves, and refuse before they change anything.
 */
#include "sampleshop/state/trade/order.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/state/trade/pick_up.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

using enum OrderState;

QString nameOf(Delivery delivery)
{
    return delivery == Delivery::PickUp ? "自提" : "普通快递";
}

QString nameOf(DeliveryDays days)
{
    return days == DeliveryDays::Any     ? "时间不限"
        : days == DeliveryDays::Workdays ? "只工作日送货"
                                         : "只双休日、假日送货";
}

QString nameOf(Payment payment)
{
    return payment == Payment::OnDelivery ? "货到付款" : "网上支付";
}

// A gift or trade-up is judged by the item that brought it along, so the two are never told apart
// here.
bool OrderLine::isPrinted() const
{
    const Product &product = *catalogue().item(comesWith ? comesWith : item).product;
    return product.isPublication() && !product.isEbook();
}

Fen Package::goods() const
{
    Fen sum = 0;
    for (const OrderLine &line : lines)
        sum += line.quote.pay() * line.count;
    return sum;
}

int Package::points() const
{
    int sum = 0;
    for (const OrderLine &line : lines)
        sum += line.quote.points() * line.count;
    return sum;
}

// One item that isn't an e-book is enough to send the whole package the long way in moveOn.
bool Package::isEbook() const
{
    return std::ranges::all_of(
        lines, [](const OrderLine &line) { return catalogue().item(line.item).product->isEbook(); });
}

QString Package::status() const
{
    static const QMap<OrderState, QString> texts { { Cancelled, "取消" }, { Unpaid, "等待到款" },
        { InPreparation, "正在配货" }, { Picked, "已配货" }, { Shipped, "已发货" }, { Delivered, "已送达" },
        { Completed, "交易成功" }, { Failed, "交易未成功" } };
    return state == Shipped && terms.delivery == Delivery::PickUp ? "等待自提" : texts[state];
}

QString Package::warehouse() const
{
    // One printed line decides for the whole package, and does so before the seller is looked at.
    if (terms.isSplit && std::ranges::any_of(lines, &OrderLine::isPrinted))
        return "华北图书仓";
    return seller == Seller::Own ? "华东一号仓" : catalogue().findSeller(seller)->city + "仓";
}

// Takes the first event of that state, which enter stamps with the moment of entry. Later ones of
// the same state may be stations still ahead.
Time Package::reached(OrderState wanted) const
{
    const auto first = std::ranges::find(events, wanted, &ParcelEvent::state);
    return first == events.end() ? 0 : first->time;
}

Fen Order::sum(const std::function<Fen(const Package &)> &of) const
{
    Fen sum = 0;
    for (const Package &package : packages)
        sum += of(package);
    return sum;
}

// The pointers lead into customer.orders, so they must not be kept once orders or packages are
// added or removed.
Ordered findOrdered(Customer &customer, Id number)
{
    Ordered found;
    for (Order &order : customer.orders) {
        for (Package &package : order.packages) {
            // Packages that were not split have 0 in `splitFrom`. Without the test, a number of 0
            // would match them all.
            if (order.id == number || package.id == number || (number != 0 && package.splitFrom == number)) {
                found.order = &order;
                found.packages.append(&package);
            }
        }
    }
    return found;
}

// What is told while a package is in its present state, without the times.
static QList<ParcelEvent> eventsOf(const World &world, const Order &order, const Package &package)
{
    // The time is left at 0 for enter to fill in.
    const auto event = [&](const QString &words, const QString &place = {}) {
        return ParcelEvent { 0, words, place, package.state };
    };
    const QString hub = world.regions.nameOf(order.address.city) + "分拣中心";
    const bool isPickedUp = package.terms.delivery == Delivery::PickUp;
    const auto point
        = isPickedUp ? pickUpPointOf(world.regions, order.address, package.terms.pickUpPoint) : std::nullopt;
    // Also the fallback when pickUpPointOf finds no point.
    const QString station = point ? point->name : world.regions.nameOf(order.address.town) + "配送站";
    switch (package.state) {
    case InPreparation:
        return { event(package.terms.payment == Payment::Online ? "付款成功，正在配货" : "订单已确认，正在配货") };
    case Picked:
        return { event("配货完成，正在打包", package.warehouse()) };
    case Shipped:
        return { event("商品已出库，交给配送公司", package.warehouse()),
            event("包裹已离开分拣中心，发往" + station, hub),
            event(isPickedUp ? "包裹到达自提点" : "包裹到达派送站，准备派送", station),
            event(isPickedUp ? "请凭订单号取件" : "派送员张师傅正在派送，请保持电话畅通", station) };
    case Delivered:
        return { event("包裹已签收，签收人：" + order.address.receiver, station) };
    case Completed:
        return { event("交易完成，感谢您在 Velora 购物") };
    case Failed:
        return { event("多次派送未能联系到收货人，包裹已退回", station) };
    default:
        return {};
    }
}

// Events later than `time` are dropped first: a package confirmed halfway through its journey
// loses the stations that it hasn't reached.
void enter(World &world, const Order &order, Package &package, OrderState state, Time time, Time stay)
{
    package.state = state;
    package.events.removeIf([&](const ParcelEvent &event) { return event.time > time; });
    // Reads package.state, so the new state must be set before this.
    QList<ParcelEvent> events = eventsOf(world, order, package);
    // Spreads the events evenly over the stay, the first at the moment of entry: four events in 8
    // hours fall at 0, 2, 4 and 6 hours. With a stay of 0 they share one time.
    for (qsizetype place = 0; place < events.size(); ++place)
        events[place].time = time + stay * place / events.size();
    package.events += events;
    package.isUnread = package.isOnItsWay();
    // Only a shipped package can be confirmed, so it waits at the door for a customer who is busy elsewhere.
    constexpr int StaysWhenShipped = 10;
    // With a stay of 60, a package shipped at 1000 is due at 1600, one picked then at 1060.
    // Unpaid, Cancelled, Completed and Failed get no next move whatever the stay, so keepPace
    // passes them by.
    const Time wait = state == Shipped ? StaysWhenShipped * stay : stay;
    package.nextMove = stay > 0 && state > Unpaid && state < Completed ? time + wait : 0;
    // Each entry into Completed credits the points, so a package must enter it only once. moveOn
    // knows no way onward from there.
    if (Customer *customer = world.findCustomer(order.customer); customer && state == Completed)
        customer->points += package.points();
}

void moveOn(World &world, const Order &order, Package &package, Time time, Time stay)
{
    static const QMap<OrderState, OrderState> next { { Unpaid, InPreparation }, { InPreparation, Picked },
        { Picked, Shipped }, { Shipped, Delivered }, { Delivered, Completed } };
    // Cancelled, Completed and Failed have no next state and are left alone. E-books skip packing
    // and delivery: paying takes them from Unpaid straight to Completed.
    if (next.contains(package.state))
        enter(world, order, package, package.isEbook() ? Completed : next[package.state], time, stay);
}

void keepPace(World &world)
{
    const Time now = world.now();
    for (Customer &customer : world.customers) {
        for (Order &order : customer.orders) {
            for (Package &package : order.packages) {
                // Passes the time when the move was due, not the present, so a late call writes
                // the history as if it had been on time. With a pace of 60, a package due at 1060
                // is picked at 1060 and shipped at 1120 if it is now 1130, then waits until 1720.
                while (package.nextMove != 0 && package.nextMove <= now)
                    moveOn(world, order, package, std::exchange(package.nextMove, 0), world.pace);
            }
        }
    }
}

std::optional<Fen> amountOwed(Customer &customer, Id number)
{
    // Stays empty if nothing waits for payment. That differs from 0, which is owed when gift cards
    // and balance cover the whole cost.
    std::optional<Fen> owed;
    for (const Package *package : findOrdered(customer, number).packages) {
        if (package->state == Unpaid)
            owed = owed.value_or(0) + package->payable();
    }
    return owed;
}

Objection payOrder(World &world, Customer &customer, Id number, Fen amount)
{
    const std::optional<Fen> owed = amountOwed(customer, number);
    // An empty `owed` differs from every amount, so unknown numbers and those already paid are
    // turned down here too.
    if (owed != amount)
        return owed ? "支付金额与订单不符" : "该订单无需支付";
    const Ordered ordered = findOrdered(customer, number);
    for (Package *package : ordered.packages) {
        // Without this, packages under the number that are paid already would be moved a step
        // further.
        if (package->state == Unpaid)
            moveOn(world, *ordered.order, *package, world.now(), world.pace);
    }
    return {};
}

static void giveBack(World &world, Customer &customer, const Package &package)
{
    for (const OrderLine &line : package.lines) {
        const Item item = catalogue().item(line.item);
        world.setStock(item, world.stock(item) + line.count);
    }
    for (Coupon &coupon : customer.coupons) {
        if (coupon.usedFor == package.id)
            coupon.usedFor = 0;
    }
    refundGiftCards(customer, package.giftCardCharges);
    customer.cash += package.cashUsed;
}

Objection cancelOrder(World &world, Customer &customer, Id number)
{
    Ordered ordered = findOrdered(customer, number);
    // Those cancelled before must go, or giveBack would return their stock and money a second
    // time.
    ordered.packages.removeIf([](const Package *package) { return package->state == Cancelled; });
    if (ordered.packages.isEmpty())
        return ordered ? "该订单已取消" : NoSuchOrder;
    // Tested for all before the first is touched: one shipped package keeps the others under the
    // number from being cancelled.
    if (std::ranges::any_of(ordered.packages, [](const Package *package) { return package->state > Picked; }))
        return "订单已发货，无法取消";
    for (Package *package : std::as_const(ordered.packages)) {
        enter(world, *ordered.order, *package, Cancelled, world.now(), 0);
        giveBack(world, customer, *package);
    }
    return {};
}

Objection confirmReceipt(World &world, Customer &customer, Id number)
{
    Ordered ordered = findOrdered(customer, number);
    ordered.packages.removeIf([](const Package *package) { return !package->isOnItsWay(); });
    if (ordered.packages.isEmpty())
        return ordered ? "该订单现在不能确认收货" : NoSuchOrder;
    for (Package *package : std::as_const(ordered.packages)) {
        // A shipped package takes two steps, a delivered one a single step. The stay of 0 leaves
        // no move for keepPace.
        while (package->state != Completed)
            moveOn(world, *ordered.order, *package, world.now(), 0);
    }
    return {};
}

}
