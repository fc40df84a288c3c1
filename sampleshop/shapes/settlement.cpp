/*
 * Turns an order, either a draft or one just placed, into the JSON of the checkout.
 * settlementShape joins the totals of the whole order, one pendingOrderShape for each seller, and
 * the form that firstFormShape makes for the screens for one shop. The amounts come from
 * amountsShape, which is given the whole order, one seller's part or a single package. An order id
 * of 0 marks a draft and changes several values. The viewer must have a customer, as the totals
 * and pending orders read the customer's balances.
 */
#include "sampleshop/shapes/settlement.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/address.h"
#include "sampleshop/shapes/order.h"
#include "sampleshop/shapes/wallet.h"
#include "sampleshop/state/trade/pick_up.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

// The own shop goes out as 1 and a merchant under its own id. No merchant may therefore have the
// id 1, or two pending orders would share a name.
Id sequenceIdOf(const Package &package)
{
    return package.seller == Seller::Own ? 1 : package.seller;
}

int payTypeOf(Payment payment)
{
    return payment == Payment::OnDelivery ? 0 : 1;
}

static int payIdOf(Payment payment)
{
    return payment == Payment::OnDelivery ? -1 : 54;
}

// One presale line is enough to give the whole package the presale text, whatever the payment.
// Otherwise the 24 hours are said to run from the payment, unless it is cash on delivery.
static QString forecastText(const Package &package)
{
    const auto isPresale = [](const OrderLine &line) { return catalogue().item(line.item).product->isPresale; };
    if (std::ranges::any_of(package.lines, isPresale))
        return "预售商品到货后发出";
    return package.terms.payment == Payment::OnDelivery ? "24 小时内发货" : "付款后 24 小时内发货";
}

static Json itemsShape(const Viewer &viewer, const QList<OrderLine> &lines)
{
    return listOf(lines, [&](const OrderLine &line) -> Json {
        return {
            { "product_id", idText(line.item) },
            { "product_name", lineName(line) },
            { "image_url", viewer.picture(catalogue().item(line.item)) },
            { "product_count", line.count },
            { "sale_price", yuanText(line.quote.pay()) },
            { "vip_price", yuanText(line.isGift ? line.quote.list : line.quote.pay()) }, // A gift's is struck out.
            { "original_price", yuanText(line.quote.list) },
            { "is_gift_product", int(line.isGift) },
            { "is_exchange_product", int(line.isTradeUp()) },
            { "promo_model", Json::array() },
        };
    });
}

// Sums the packages of the order it is given. Callers pass an order with fewer packages to get the
// amounts of a part.
static Json amountsShape(const Order &order)
{
    QString number;
    // The last package that has a coupon number decides; packages without one leave the number as
    // it is.
    for (const Package &package : order.packages)
        number = package.couponNumber().isEmpty() ? number : package.couponNumber();
    // Gift money has no field of its own here and is counted with the coupons: a coupon of 10.00
    // and gift money of 5.00 give a coupon_amount of 15.00. For a draft with goods of 100.00 and
    // shipping of 6.00, total is 106.00, whatever is taken off.
    return {
        { "bargin_total", yuanText(order.sum(&Package::goods)) },
        { "shipping_fee", yuanText(order.sum(&Package::shipping)) },
        { "coupon_number", number },
        { "coupon_amount", yuanText(order.sum(&Package::couponValue) + order.sum(&Package::giftMoneyUsed)) },
        { "cust_cash_used", yuanText(order.sum(&Package::cashUsed)) },
        { "payable", yuanText(order.sum(&Package::payable)) },
        // Before the reductions; once the order is placed, what is to be paid.
        { "total",
            yuanText(
                order.id ? order.sum(&Package::payable) : order.sum(&Package::goods) + order.sum(&Package::shipping)) },
    };
}

static Json savingsShape(Fen saving)
{
    const Json promotion { { "collection_promotion_desc", "满额减" },
        { "promotion_type", int(Promotion::Type::SpendAndSave) },
        { "order_direct_discount_amount", yuanText(saving) } };
    // Without a saving the array is empty, so that clients get no promotion of 0.00.
    return saving > 0 ? Json::array({ promotion }) : Json::array();
}

static Json packagesShape(const Viewer &viewer, const Order &order)
{
    return listOf(order.packages, [&](const Package &package) {
        // Wraps the package in an order of its own, so that amountsShape sums just this one. The
        // id must go along, since it decides what total means.
        Json shape = amountsShape({ .id = order.id, .packages = { package } });
        shape.update({
            { "order_id", package.id ? idText(package.id) : "" },
            { "package_id", idText(sequenceIdOf(package)) },
            { "shop_id", idText(package.seller) },
            { "package_shipping_fee", yuanText(package.shipping) },
            { "payment_id", payIdOf(package.terms.payment) },
            { "send_time", forecastText(package) },
            { "send_time_after_checkorder", forecastText(package) },
            { "ship_forecast", forecastText(package) },
            { "store_name", package.warehouse() },
            { "collection_deduct_info", savingsShape(package.saving) },
            { "order_part_cart_items", itemsShape(viewer, package.lines) },
            { "product_list", itemsShape(viewer, package.lines) },
        });
        return shape;
    });
}

// The order with its packages split as they will travel; of one seller only, if one is named.
static Order parcelled(const Order &order, std::optional<Id> seller = {})
{
    // The copy keeps the id, address and other data of the order; its packages alone are replaced.
    Order parcels = order;
    parcels.packages.clear();
    for (const Package &package : order.packages) {
        // If no seller is named, value_or yields the package's own seller, and the package passes.
        if (seller.value_or(package.seller) == package.seller)
            parcels.packages += parcelsOf(package);
    }
    return parcels;
}

static QList<OrderLine> allLinesOf(const Order &order)
{
    QList<OrderLine> lines;
    for (const Package &package : order.packages)
        lines += package.lines;
    return lines;
}

// What the customer still has to complete.
static int editStepOf(Hindrance hindrance)
{
    // The numbers are those that clients read as cur_edit_step. This function never gives 3.
    enum { AddressStep = 0, DeliveryStep = 1, PaymentStep = 2, Done = 4 };
    switch (hindrance) {
    case Hindrance::NoAddress:
        return AddressStep;
    case Hindrance::NoCourier:
    case Hindrance::PointTooFar:
        return DeliveryStep;
    case Hindrance::NoCashThere:
    case Hindrance::NoCashAtPoint:
        return PaymentStep;
    case Hindrance::None:
        // There is no default case, so that a compiler can point out a new hindrance without a
        // step. Until it gets one it would count as Done.
        break;
    }
    return Done;
}

// Describes the delivery, payment and invoice that were chosen. Days are named for a courier only,
// and an empty invoice title means that no invoice is wanted.
static Json termsShape(const Viewer &viewer, const Address &address, const Terms &terms)
{
    Json shape {
        { "ship_type", int(terms.delivery) },
        { "ship_type_name", nameOf(terms.delivery) },
        { "ship_date_type_name", terms.delivery == Delivery::Courier ? nameOf(terms.days) : "" },
        { "packing_type_name", terms.isSplit ? "分包裹发货" : "合包裹发货" },
        { "pay_type", payTypeOf(terms.payment) },
        { "pay_id", payIdOf(terms.payment) },
        { "pay_type_name", nameOf(terms.payment) },
        { "invoice_need", int(!terms.invoice.title.isEmpty()) },
        { "invoice_title", terms.invoice.title },
        { "invoice_content", terms.invoice.content },
        { "ship_message", terms.note },
        { "ship_msg", terms.note },
        { "addr_id", "0" },
    };
    // The fields of a pick-up point need both a point that is found for this address and pick-up
    // as the delivery. A point that is still set in the terms of a courier delivery isn't shown.
    const auto point = pickUpPointOf(viewer.world.regions, address, terms.pickUpPoint);
    if (point && terms.delivery == Delivery::PickUp) {
        shape.update({ { "pick_up_id", idText(point->id) }, { "pick_up_town_id", idText(point->town) },
            { "pick_up_name", point->name } });
    }
    // For an address with the id 0, addr_id stays at the "0" from above and no address fields are
    // added.
    if (address.id != 0)
        shape.update(addressShape(viewer.world, address));
    return shape;
}

// One seller's part of the order. The seller must be in the catalogue and have at least one
// package here, as both are used without a check; settlementShape takes its sellers from the
// packages.
static Json pendingOrderShape(const Viewer &viewer, const Order &order, Id seller)
{
    const Order own = parcelled(order, seller);
    // The terms of the first parcel speak for the seller's whole part.
    const Package &first = own.packages.first();
    const QString shopName = catalogue().findSeller(seller)->name;
    // The balances are reduced by what the whole draft uses, not just this seller's part. With
    // gift money of 100.00, of which the draft takes 30.00 for one seller and 20.00 for another,
    // both parts show 50.00 as remaining.
    const Fen giftMoney = giftMoneyOf(*viewer.customer, viewer.world.now());
    const Fen giftMoneyTaken = order.id ? 0 : order.sum(&Package::giftMoneyUsed); // A placed one has been charged.
    const Fen cashTaken = order.id ? 0 : order.sum(&Package::cashUsed);

    Json shape = amountsShape(own);
    shape.update(termsShape(viewer, order.address, first.terms));
    // The parent is the order that the first parcel was split from, or that parcel itself if it
    // wasn't split; a draft has an empty text. Sharing a package is offered if the goods already
    // travel in several parcels or could be split.
    shape.update({
        { "order_sequence_id", idText(sequenceIdOf(first)) },
        { "parent_order_id", first.id ? idText(first.splitFrom ? first.splitFrom : first.id) : "" },
        { "shop_id", idText(seller) },
        { "shop_name", shopName },
        { "sender_description", "由" + shopName + "配送" },
        { "order_items_type", 0 },
        { "cur_edit_step", editStepOf(hindranceTo(viewer.world, order.address, seller, first.terms)) },
        { "is_surpport_share_package", int(own.packages.size() > 1 || canBeSplit(first)) },
        { "remain_gift_card", yuanText(giftMoney - giftMoneyTaken) },
        { "remain_cash", yuanText(viewer.customer->cash - cashTaken) },
        { "order_bargin_total", yuanText(own.sum(&Package::goods)) },
        { "order_promo_discount_amount", yuanText(own.sum(&Package::saving)) },
        { "order_shipping_fee", yuanText(own.sum(&Package::shipping)) },
        { "order_payable_amount", yuanText(own.sum(&Package::payable)) },
        { "cart_items", itemsShape(viewer, allLinesOf(own)) },
        { "package_list", packagesShape(viewer, own) },
    });
    return shape;
}

// The amounts of the whole order, together with what the customer could still pay with.
static Json totalsShape(const Viewer &viewer, const Order &order)
{
    const Customer &customer = *viewer.customer;
    const QList<Coupon> coupons = usableCoupons(viewer.world, customer, order);
    const Fen giftMoney = giftMoneyOf(customer, viewer.world.now());
    // Gift money is offered up to the cost of the order: a balance of 50.00 for a cost of 30.00
    // gives 30.00.
    const Json usableGiftMoney { { "payable", yuanText(std::min(giftMoney, order.sum(&Package::cost))) } };
    Json shape = amountsShape(order);
    shape.update({
        { "promo_discount_amount", yuanText(order.sum(&Package::saving)) },
        { "gift_card_charge", yuanText(0) }, // A fee for paying with them.
        { "cust_cash", yuanText(customer.cash) },
        { "payable_amount", yuanText(order.sum(&Package::payable)) },
        { "has_address_list", int(!customer.addresses.isEmpty()) },
        { "has_coupon", int(!coupons.isEmpty()) },
        { "has_velora_money", int(giftMoney > 0) },
        { "control_coupon", 1 },
        { "control_vlmoney", 1 },
        { "is_set_payment_password", int(!customer.security.paymentPassword.isEmpty()) },
        { "payment_password_enabled", 1 },
        { "coupon_money", { { "vlmoney", usableGiftMoney }, { "coupons", listOf(coupons, usableCouponShape) } } },
    });
    return shape;
}

// Lists the lines that ask for more than there is. A stock of 2 for a count of 3 is reported with
// a stock_count of 2; a stock equal to the count is enough.
static Json lackingGoodsShape(const World &world, const Order &draft)
{
    Json lacking = Json::array();
    for (const OrderLine &line : allLinesOf(draft)) {
        if (const int stock = world.stock(catalogue().item(line.item)); stock < line.count) {
            lacking.push_back(
                { { "product_id", idText(line.item) }, { "product_name", lineName(line) }, { "stock_count", stock } });
        }
    }
    return lacking;
}

// What the screens for one shop read. An order that travels whole has no packages there.
static Json firstFormShape(const Viewer &viewer, const Order &order)
{
    const Package &first = order.packages.first();
    const Order parcels = parcelled(order);
    // Counted after the split, so an order with one package is listed here too if it travels as
    // two parcels.
    const Json packages = parcels.packages.size() > 1 ? packagesShape(viewer, parcels) : Json::array();
    // The order of these updates matters. The pending order holds the first seller's amounts and
    // goods; the totals of the whole order then replace shared keys such as payable, and after
    // them cart_items is replaced by the lines of all packages.
    Json flow = pendingOrderShape(viewer, order, first.seller);
    flow.update(totalsShape(viewer, order));
    flow.update({
        { "cart_items", itemsShape(viewer, allLinesOf(order)) },
        { "colletion_promo_info", savingsShape(order.sum(&Package::saving)) },
        { "part_order_items", packages },
        { "prods_lack", order.id ? Json::array() : lackingGoodsShape(viewer.world, order) },
    });
    return {
        { "order_id", order.id ? idText(order.id) : "" },
        { "payment_id", payIdOf(first.terms.payment) },
        { "send_time", forecastText(first) },
        { "ship_types", deliveriesShape(viewer, order, first) },
        { "order_flow", flow },
        { "part_order_items", packages },
    };
}

Json settlementShape(const Viewer &viewer, const Order &order)
{
    // Each seller once, in the order in which their packages come, so that a seller with several
    // packages gets a single entry in order_list.
    QList<Id> sellers;
    for (const Package &package : order.packages) {
        if (!sellers.contains(package.seller))
            sellers.append(package.seller);
    }
    // Both forms share one object: order_list holds the parts by seller, and the keys of
    // firstFormShape stand beside it.
    Json shape = totalsShape(viewer, order);
    shape["order_list"] = listOf(sellers, [&](Id seller) { return pendingOrderShape(viewer, order, seller); });
    shape.update(firstFormShape(viewer, order));
    return shape;
}

static Json pickUpPointsShape(const World &world, const Address &address)
{
    return listOf(pickUpPointsNear(world.regions, address), [](const PickUpPoint &point) -> Json {
        return { { "id", idText(point.id) }, { "town_id", idText(point.town) }, { "name", point.name },
            { "address", point.street }, { "contact", "王师傅" }, { "contact_tel", "400 800 1234" } };
    });
}

Json deliveriesShape(const Viewer &viewer, const Order &order, const Package &package)
{
    const auto daysShape = [](DeliveryDays days) -> Json { return { { "k", int(days) }, { "v", nameOf(days) } }; };
    const auto shape = [&](Delivery delivery) {
        // Tries this way of delivery with cash on delivery, whatever payment the package has now.
        // Any hindrance, not just one about cash, leaves cod_desc empty.
        const bool takesCash
            = hindranceTo(viewer.world, order.address, package.seller, { delivery, {}, Payment::OnDelivery })
            == Hindrance::None;
        Json shape { { "ship_type", int(delivery) }, { "type_name", nameOf(delivery) },
            { "send_time", forecastText(package) }, { "cod_desc", takesCash ? "支持货到付款" : "" } };
        if (delivery == Delivery::PickUp) {
            shape["ship_type_desc"] = "免运费";
            shape["pick_up"] = pickUpPointsShape(viewer.world, order.address);
        } else {
            using enum DeliveryDays;
            shape["ship_type_desc"] = shippingRuleOf(package.seller).words();
            shape["ship_date"] = listOf(std::array { Any, Workdays, Weekends }, daysShape);
        }
        return shape;
    };
    // Some screens take the first one for the chosen one.
    const Delivery chosen = package.terms.delivery;
    return Json::array({ shape(chosen), shape(chosen == Delivery::Courier ? Delivery::PickUp : Delivery::Courier) });
}

// Paying online is always offered, and first. Cash on delivery is added if the address's town is
// known and has it; with an unknown town, online payment is the sole choice.
Json paymentsShape(const Viewer &viewer, const Order &order)
{
    QList<Payment> payments { Payment::Online };
    if (const Region *town = viewer.world.regions.find(order.address.town); town && town->hasCashOnDelivery)
        payments.append(Payment::OnDelivery);
    return listOf(payments, [](Payment payment) -> Json {
        return { { "id", payTypeOf(payment) }, { "name", nameOf(payment) }, { "pay_id", payIdOf(payment) } };
    });
}

}
