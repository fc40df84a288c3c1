#include "sampleshop/shapes/settlement.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/address.h"
#include "sampleshop/shapes/order.h"
#include "sampleshop/shapes/wallet.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

Id sequenceIdOf(const Package &package)
{
    return package.seller + 1;
}

static int payIdOf(Payment payment)
{
    return payment == Payment::OnDelivery ? -1 : 54;
}

static QString forecastText(const Package &package)
{
    const auto isPresale = [](const OrderLine &line) { return catalogue().item(line.item).product->isPresale; };
    return std::ranges::any_of(package.lines, isPresale) ? "预售商品到货后发出" : "付款后 24 小时内发货";
}

static Json itemsShape(const Viewer &viewer, const Package &package)
{
    return listOf(package.lines, [&](const OrderLine &line) -> Json {
        return {
            { "product_id", idText(line.item) },
            { "product_name", lineName(line) },
            { "image_url", viewer.picture(catalogue().item(line.item)) },
            { "product_count", line.count },
            { "sale_price", yuanText(line.quote.pay()) },
            { "original_price", yuanText(line.quote.list) },
            { "is_gift_product", int(line.isGift) },
            { "is_exchange_product", int(line.isTradeUp()) },
            { "promo_model", Json::array() },
        };
    });
}

static Json packageShape(const Viewer &viewer, const Package &package)
{
    return {
        { "order_id", package.id ? idText(package.id) : "" },
        { "package_id", idText(sequenceIdOf(package)) },
        { "shop_id", idText(package.seller) },
        { "bargin_total", yuanText(package.goods()) },
        { "shipping_fee", yuanText(package.shipping) },
        { "payable", yuanText(package.payable()) },
        { "payment_id", payIdOf(package.terms.payment) },
        { "send_time", forecastText(package) },
        { "ship_forecast", forecastText(package) },
        { "store_name", package.warehouse() },
        { "order_part_cart_items", itemsShape(viewer, package) },
    };
}

static Json pendingOrderShape(const Viewer &viewer, const Order &order, const Package &package)
{
    const Terms &terms = package.terms;
    Json shape {
        { "order_sequence_id", idText(sequenceIdOf(package)) },
        { "parent_order_id", package.id ? idText(package.id) : "" },
        { "shop_id", idText(package.seller) },
        { "shop_name", catalogue().findSeller(package.seller)->name },
        { "cur_edit_step", int(checkTerms(viewer.world, order.address, terms).isNull()) },
        { "ship_type", int(terms.delivery) },
        { "ship_type_name", nameOf(terms.delivery) },
        { "ship_date_type_name", nameOf(terms.days) },
        { "pay_type", int(terms.payment) },
        { "pay_id", payIdOf(terms.payment) },
        { "pay_type_name", nameOf(terms.payment) },
        { "invoice_need", int(!terms.invoice.title.isEmpty()) },
        { "invoice_title", terms.invoice.title },
        { "invoice_content", terms.invoice.content },
        { "ship_message", terms.note },
        { "is_surpport_share_package", 0 },
        { "coupon_number", package.coupon },
        { "coupon_amount", yuanText(package.couponValue) },
        { "cust_cash_used", yuanText(package.cashUsed) },
        { "order_bargin_total", yuanText(package.goods()) },
        { "order_promo_discount_amount", yuanText(package.saving) },
        { "order_shipping_fee", yuanText(package.shipping) },
        { "order_payable_amount", yuanText(package.payable()) },
        { "cart_items", itemsShape(viewer, package) },
        { "package_list", Json::array({ packageShape(viewer, package) }) },
    };
    if (order.address.id != 0)
        shape.update(addressShape(viewer.world, order.address));
    return shape;
}

static Json totalsShape(const Viewer &viewer, const Order &order)
{
    const QList<Coupon> coupons = usableCoupons(viewer.world, *viewer.customer, order);
    const Fen giftMoney = giftMoneyOf(*viewer.customer, viewer.world.now());
    const Json usableGiftMoney { { "payable", yuanText(std::min(giftMoney, order.sum(&Package::cost))) } };
    return {
        { "total", yuanText(order.sum(&Package::goods) + order.sum(&Package::shipping)) },
        { "bargin_total", yuanText(order.sum(&Package::goods)) },
        { "shipping_fee", yuanText(order.sum(&Package::shipping)) },
        { "promo_discount_amount", yuanText(order.sum(&Package::saving)) },
        { "coupon_amount", yuanText(order.sum(&Package::couponValue)) },
        { "gift_card_charge", yuanText(order.sum(&Package::giftMoneyUsed)) },
        { "cust_cash", yuanText(viewer.customer->cash) },
        { "cust_cash_used", yuanText(order.sum(&Package::cashUsed)) },
        { "payable_amount", yuanText(order.sum(&Package::payable)) },
        { "payable", yuanText(order.sum(&Package::payable)) },
        { "has_address_list", int(!viewer.customer->addresses.isEmpty()) },
        { "has_coupon", int(!coupons.isEmpty()) },
        { "has_velora_money", int(giftMoney > 0) },
        { "coupon_money", { { "vlmoney", usableGiftMoney }, { "coupons", listOf(coupons, usableCouponShape) } } },
    };
}

// What the screens for one shop read.
static Json firstFormShape(const Viewer &viewer, const Order &order)
{
    const Package &first = order.packages.first();
    const Json packages = listOf(order.packages, [&](const Package &package) { return packageShape(viewer, package); });
    Json flow = pendingOrderShape(viewer, order, first);
    flow.update(totalsShape(viewer, order));
    flow.update(
        { { "ship_msg", first.terms.note }, { "part_order_items", packages }, { "prods_lack", Json::array() } });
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
    Json shape = totalsShape(viewer, order);
    shape["order_list"]
        = listOf(order.packages, [&](const Package &package) { return pendingOrderShape(viewer, order, package); });
    shape.update(firstFormShape(viewer, order));
    return shape;
}

// Each town has one point, which has its id.
static Json pickUpPointsShape(const World &world, const Address &address)
{
    if (address.id == 0)
        return Json::array();
    const QString town = world.regions.nameOf(address.town);
    return Json::array(
        { { { "id", idText(address.town) }, { "town_id", idText(address.town) }, { "name", town + "配送站" },
            { "address", town + "人民路 18 号" }, { "contact", "王师傅" }, { "contact_tel", "400 800 1234" } } });
}

Json deliveriesShape(const Viewer &viewer, const Order &order, const Package &package)
{
    const auto daysShape = [](DeliveryDays days) -> Json { return { { "k", int(days) }, { "v", nameOf(days) } }; };
    const auto shape = [&](Delivery delivery) {
        const bool takesCash = checkTerms(viewer.world, order.address, { delivery, {}, Payment::OnDelivery }).isNull();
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

Json paymentsShape(const Viewer &viewer, const Order &order)
{
    QList<Payment> payments { Payment::Online };
    if (const Region *town = viewer.world.regions.find(order.address.town); town && town->hasCashOnDelivery)
        payments.append(Payment::OnDelivery);
    return listOf(payments, [](Payment payment) -> Json {
        return { { "id", int(payment) }, { "name", nameOf(payment) }, { "pay_id", payIdOf(payment) } };
    });
}

}
