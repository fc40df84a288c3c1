/*
 * Builds the orders that customers have at the start from a data file and plays each package
 * through its earlier states with moveOn and enter, so that its history reads like that of a live
 * one. Customers with their addresses and coupons must be in the world before, since the orders
 * refer to them.
 */
#include "sampleshop/state/trade/past_orders.h"

#include "sampleshop/catalogue/dice.h"
#include "sampleshop/data_files.h"
#include "sampleshop/json.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

static Package packageFrom(const Json &entry, const World &world, const Customer &customer, Id orderId)
{
    QList<CartLine> lines;
    // A line is [item, count] or [item, count, gift].
    for (const Json &line : listAt(entry, "lines"))
        lines.append({ line.at(0).get<Id>(), line.at(1).get<int>(), line.size() > 2 ? line.at(2).get<Id>() : 0 });
    const Terms terms {
        .delivery = flagAt(entry, "pickUp") ? Delivery::PickUp : Delivery::Courier,
        .payment = flagAt(entry, "cod") ? Payment::OnDelivery : Payment::Online,
        .invoice = { 0, Invoice::Personal, textAt(entry, "invoice", "明细") },
    };
    Package package = packageOf(world, customer, lines, terms);
    package.id = numberAt(entry, "id", orderId);
    // Needs the package's id, so it comes after that is set. The value then comes off in cost().
    for (const Coupon &coupon : customer.coupons) {
        if (coupon.usedFor == package.id) {
            package.coupon = coupon.number;
            package.couponValue = coupon.value;
        }
    }
    return package;
}

// Lives through the states up to that one, and then stays there: the customer is to find an order in each.
static void bringTo(OrderState state, World &world, const Order &order, Package &package)
{
    // Failed lies off the usual way. Its number is above Completed, from which moveOn goes
    // nowhere, so aiming for it directly would loop for ever.
    const OrderState lastUsual = state == OrderState::Failed ? OrderState::Shipped : state;
    Dice dice(package.id, "stays");
    Time time = order.placed + 2 * Minute;
    while (package.state < lastUsual) {
        // Judged by the state being left: preparation and picking last 4 to 6 hours each, shipping
        // and delivery 16 to 24. Completed is thus reached 40 to 60 hours after the start, and
        // "hours" in the data must leave room for that.
        const Time stay = dice.between(4 * Hour, 6 * Hour) * (package.state < OrderState::Picked ? 1 : 4);
        moveOn(world, order, package, time, stay);
        time += stay;
    }
    // Brings in Failed, and also Cancelled, for which the loop doesn't run at all.
    if (package.state != state)
        enter(world, order, package, state, time, 0);
    package.nextMove = 0;
}

static Order orderFrom(const Json &entry, World &world, const Customer &customer)
{
    Order order { .id = numberAt(entry, "id"), .address = customer.addresses.value(numberAt(entry, "address")) };
    // With 48 "hours" the order was placed between 48 and 49 hours ago. bringTo counts from this
    // time, so it is set before the packages.
    order.placed = world.now() - numberAt(entry, "hours") * Hour - Dice(order.id, "placed").between(0, Hour);
    for (const Json &line : listAt(entry, "packages")) {
        Package package = packageFrom(line, world, customer, order.id);
        bringTo(OrderState(numberAt(line, "state")), world, order, package);
        order.packages.append(package);
    }
    order.customer = customer.id; // Only now: the opening balance has the points of these already.
    return order;
}

void addPastOrders(World &world)
{
    for (const Json &person : dataJson("orders.json")) {
        Customer *customer = world.findCustomer(textAt(person, "customer"));
        if (!customer)
            qFatal("There are orders of an unknown customer");
        // Prepending puts the last order of the file first in the customer's list.
        for (const Json &entry : listAt(person, "orders"))
            customer->orders.prepend(orderFrom(entry, world, *customer));
    }
}

}
