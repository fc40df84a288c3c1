/*
 * Lets a customer see, adjust and submit the order being prepared. The draft is not stored:
 * draftOrder builds it anew for a request from the customer's state, so a change lasts only if it
 * is written to customer.settlement. Actions about one seller's package go through forPending, and
 * those that change its terms mostly end in saveTerms, which answers with the fresh settlement.
 * currentSettlement also records what each device was shown, and submit hands that record to
 * submitOrder.
 */
#include "sampleshop/shapes/settlement.h"

#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/address.h"
#include "sampleshop/shapes/order.h"
#include "sampleshop/shapes/wallet.h"
#include "sampleshop/state/trade/pick_up.h"
#include "sampleshop/state/world.h"

// The order in the making.

namespace sampleshop {

static Reply refusalFor(const Objection &objection)
{
    // The objection's own text is the key, and it is also sent as the message. Two objections
    // share NothingToSettle, and one without an entry falls back to Code::Refused.
    static const QMap<Objection, int> codes { { NothingToSettleWords, NothingToSettle },
        { AlreadyPlacedWords, NothingToSettle }, { DraftChangedWords, DraftChanged } };
    return Reply::error(codes.value(objection, Code::Refused), objection);
}

static Reply currentSettlement(World &world, const Call &call, const Json &more = Json::object())
{
    Customer &customer = world.customer(call);
    const Order draft = draftOrder(world, customer);
    // Returns before anything is recorded, so the device's earlier entry in shown stays.
    if (draft.packages.isEmpty())
        return refusalFor(NothingToSettleWords);
    // Recorded per device, so that a settlement opened on a second device does not replace what
    // the first one was shown. Answers that skip this function leave the entry as it was.
    customer.settlement.shown[call.udid()] = contentOf(draft);
    Json shape = settlementShape(Viewer(world, call), draft);
    // Keys in "more" replace those of the same name in the settlement.
    shape.update(more);
    return Reply::ok(shape);
}

static Reply beginFlow(World &world, const Call &call)
{
    world.customer(call).settlement.isPlaced = false;
    // Without "shop_id" the seller chosen by an earlier call stays in force.
    if (call.has("shop_id"))
        world.customer(call).settlement.onlySeller = call.id("shop_id");
    // Stops at the first package with a hindrance and sends that one's code and words. No
    // settlement is shown then, but the changes made above remain.
    if (call.id("shop_id") == Seller::Partner) { // Other shops tell of this by `cur_edit_step`.
        const Order draft = draftOrder(world, world.customer(call));
        for (const Package &package : draft.packages) {
            const Hindrance hindrance = hindranceTo(world, draft.address, package.seller, package.terms);
            if (hindrance != Hindrance::None)
                return Reply::error(int(hindrance), wordsFor(hindrance));
        }
    }
    return currentSettlement(world, call);
}

static Reply submit(World &world, const Call &call)
{
    Customer &customer = world.customer(call);
    // Stored before the order is submitted, so the choice of seller already applies to submitOrder
    // and remains even if that fails.
    if (call.has("shop_id"))
        customer.settlement.onlySeller = call.id("shop_id");
    // Empty if this device has no recorded settlement.
    const QString shown = customer.settlement.shown.value(call.udid());
    // On an objection the record is not renewed here; that takes a call that goes through
    // currentSettlement.
    if (const Objection objection = submitOrder(world, customer, shown, call.text("payment_psd")); !objection.isNull())
        return refusalFor(objection);
    // Built from the order just placed, which is the last of the customer's orders, and not from a
    // new draft. Reading last() depends on submitOrder having succeeded.
    Json shape = settlementShape(Viewer(world, call), customer.orders.last());
    shape["task_result"] = taskResultShape(customer.orders.last());
    return Reply::ok(shape);
}

static Reply saveAddress(World &world, const Call &call)
{
    Customer &customer = world.customer(call);
    // Only an address from the customer's own list is accepted.
    if (std::ranges::count(customer.addresses, call.id("address_id"), &Address::id) == 0)
        return Reply::refuse("收货地址不存在");
    // Only the number is kept. It has to be set before currentSettlement builds the draft, or the
    // answer would show the former address.
    customer.settlement.address = call.id("address_id");
    const auto shape = [&](const Address &address) { return addressShape(world, address); };
    return currentSettlement(world, call, { { "cust_settings", listOf(customer.addresses, shape) } });
}

// The pending order that a request names by "order_sequence_id" or "shop_id"; without either, the first.
struct Pending {
    // Both members refer into the local draft of forPending, so a Pending must not outlive the
    // call that receives it.
    const Order &draft;
    const Package &package;
};

template <Reply (*answer)(World &, const Call &, const Pending &)>
static Reply forPending(World &world, const Call &call)
{
    // A local copy, gone after the answer: the answering functions must save through the customer,
    // not through the draft.
    const Order draft = draftOrder(world, world.customer(call));
    // "order_sequence_id" takes precedence if both are sent. Either is compared with sequenceIdOf,
    // and 0 matches the first package.
    const Id key = call.id(call.has("order_sequence_id") ? "order_sequence_id" : "shop_id");
    for (const Package &package : draft.packages) {
        if (key == 0 || key == sequenceIdOf(package))
            return answer(world, call, { draft, package });
    }
    // Reached both by an empty draft and by a number that fits none of its packages.
    return refusalFor(NothingToSettleWords);
}

// Replaces all the terms of this seller, so callers start from a copy of the package's terms and
// change just their part. The draft behind "pending" is outdated afterwards, which is why the
// answer builds a new one.
static Reply saveTerms(World &world, const Call &call, const Pending &pending, const Terms &terms)
{
    world.customer(call).settlement.terms[pending.package.seller] = terms;
    return currentSettlement(world, call);
}

static Reply listDeliveries(World &world, const Call &call, const Pending &pending)
{
    return Reply::ok({ { "ship_types", deliveriesShape(Viewer(world, call), pending.draft, pending.package) } });
}

static Reply saveDelivery(World &world, const Call &call, const Pending &pending)
{
    Terms terms = pending.package.terms;
    // The present values serve as defaults, so a request with just "ship_date_type" keeps the way
    // of delivery, and the reverse.
    terms.delivery = Delivery(call.number("ship_type", int(terms.delivery)));
    terms.days = DeliveryDays(call.number("ship_date_type", int(terms.days)));
    // The numbers were cast to enums unchecked, so they are tested here, before anything is saved.
    // The range test on the days relies on Any being the lowest and Weekends the highest value.
    const bool isKnown = terms.delivery == Delivery::Courier || terms.delivery == Delivery::PickUp;
    if (!isKnown || terms.days < DeliveryDays::Any || terms.days > DeliveryDays::Weekends)
        return Reply::refuse("不支持该送货方式");
    if (terms.delivery == Delivery::PickUp) {
        // Looked up by the draft's address, so a point that does not serve that address is
        // refused. If a town is sent too, it must be the point's own.
        const auto point = pickUpPointOf(world.regions, pending.draft.address, call.id("pick_up_id"));
        if (!point || (call.has("town_id") && call.id("town_id") != point->town))
            return Reply::refuse(wordsFor(Hindrance::PointTooFar));
        // A point named in the request is taken over. Without one, the stored point stays as long
        // as it still serves the address, and the point found above replaces it otherwise.
        if (call.has("pick_up_id") || !pickUpPointOf(world.regions, pending.draft.address, terms.pickUpPoint))
            terms.pickUpPoint = point->id;
    }
    return saveTerms(world, call, pending, terms);
}

static Reply savePacking(World &world, const Call &call, const Pending &pending)
{
    Terms terms = pending.package.terms;
    // "multi" asks for separate parcels and any other text for a single one; without the parameter
    // the earlier choice stays.
    if (call.has("package_type"))
        terms.isSplit = call.text("package_type") == "multi";
    // Also applies to a split that was chosen earlier and merely carried over in the copied terms.
    if (terms.isSplit && !canBeSplit(pending.package))
        return Reply::refuse("该订单不支持分包裹发货");
    return saveTerms(world, call, pending, terms);
}

static Reply listPayments(World &world, const Call &call, const Pending &pending)
{
    return Reply::ok({ { "result", paymentsShape(Viewer(world, call), pending.draft) } });
}

static Reply savePayment(World &world, const Call &call, const Pending &pending)
{
    // Checked against the same list that list_payment_type sends, so a way of paying that is not
    // on offer cannot be saved.
    const Json offers = paymentsShape(Viewer(world, call), pending.draft);
    if (std::ranges::none_of(offers, [&](const Json &offer) { return offer["id"] == call.number("pay_type"); }))
        return Reply::refuse("不支持该付款方式");
    Terms terms = pending.package.terms;
    // Knows two ways of paying: any offered number other than the online one is stored as
    // OnDelivery. A third kind of offer would need a case of its own here.
    terms.payment = call.number("pay_type") == payTypeOf(Payment::Online) ? Payment::Online : Payment::OnDelivery;
    return saveTerms(world, call, pending, terms);
}

static Reply saveNote(World &world, const Call &call, const Pending &pending)
{
    Terms terms = pending.package.terms;
    terms.note = call.text("ship_msg");
    return saveTerms(world, call, pending, terms);
}

static Reply listUsableCoupons(World &world, const Call &call, const Pending &pending)
{
    // Coupons are judged against the whole draft, not just the package that the request names.
    const QList<Coupon> coupons = usableCoupons(world, world.customer(call), pending.draft);
    return Reply::ok({ { "coupons", listOf(coupons, usableCouponShape) } });
}

static Reply checkCouponExists(World &world, const Call &call, const Pending &pending)
{
    const bool exists = !usableCoupons(world, world.customer(call), pending.draft).isEmpty();
    return exists ? Reply::ok() : Reply::error(Code::Nothing, "没有可用的礼券");
}

// Without a number it takes the coupon off.
static Reply saveCoupon(World &world, const Call &call, const Pending &pending)
{
    Customer &customer = world.customer(call);
    const QString number = call.text("coupon_number");
    const QList<Coupon> usable = usableCoupons(world, customer, pending.draft);
    // Checked before anything changes, so a refused number leaves the present coupon in place.
    if (!number.isEmpty() && std::ranges::count(usable, number, &Coupon::number) == 0)
        return Reply::refuse("该礼券不能用于本订单");
    // Saved once for the settlement and not per seller. The answer carries no settlement, so the
    // device's entry in shown stays as it was until the next call through currentSettlement.
    customer.settlement.useCoupon(number);
    return Reply::ok();
}

static Reply getGiftMoney(World &world, const Call &call, const Pending &pending)
{
    // The payable part is the smaller of the money held and the cost of the whole draft: with 50
    // held and a cost of 30 it is 30, with 20 held it is 20.
    const Fen held = giftMoneyOf(world.customer(call), world.now());
    return Reply::ok({ { "vlmoney_total", yuanText(held) },
        { "vlmoney_payable", yuanText(std::min(held, pending.draft.sum(&Package::cost))) } });
}

// Without an amount these two take the money off.
static Reply saveGiftMoney(World &world, const Call &call, const Pending &pending)
{
    Customer &customer = world.customer(call);
    const Package &package = pending.package;
    const Fen amount = call.money("vlmoney_use");
    // The new amount replaces this package's earlier one, so that one is left out. With 100 held,
    // 30 used here and 20 on another package, up to 80 may be set here.
    const Fen usedElsewhere = pending.draft.sum(&Package::giftMoneyUsed) - package.giftMoneyUsed;
    if (amount > giftMoneyOf(customer, world.now()) - usedElsewhere)
        return Reply::refuse("礼品卡余额不足");
    // The coupon's value is added to the limit: with a cost of 80 and a coupon of 20, up to 100 is
    // accepted.
    if (amount > package.cost() + package.couponValue)
        return Reply::refuse("使用金额不能超过应付金额");
    customer.settlement.useGiftMoney(package.seller, amount);
    return Reply::ok();
}

static Reply saveCash(World &world, const Call &call, const Pending &pending)
{
    Customer &customer = world.customer(call);
    const Package &package = pending.package;
    const Fen amount = call.money("money");
    // As with gift money, the cash already set for this package does not count against its new
    // amount.
    const Fen usedElsewhere = pending.draft.sum(&Package::cashUsed) - package.cashUsed;
    if (amount > customer.cash - usedElsewhere)
        return Reply::refuse("账户余额不足");
    // Gift money goes first and cash may cover the rest: with a cost of 80 and 30 of gift money,
    // at most 50.
    if (amount > package.cost() - package.giftMoneyUsed)
        return Reply::refuse("使用金额不能超过应付金额");
    // Writes this one field directly, so the seller's other saved terms stay as they are, and
    // answers without a new settlement.
    customer.settlement.terms[package.seller].cash = amount;
    return Reply::ok();
}

// Without a title it cancels the invoice.
static Reply saveInvoice(World &world, const Call &call, const Pending &pending)
{
    Terms terms = pending.package.terms;
    // Each saving makes an invoice with a new number, even for a title that was saved before.
    terms.invoice = { world.newId(), call.text("invoice_title"), call.text("invoice_content") };
    if (call.has("invoice_title")) {
        QList<Invoice> &saved = world.customer(call).invoices;
        // Keeps titles unique and the latest first: with A, B saved, sending B again gives B, A.
        // The number and content of the old B are gone.
        saved.removeIf([&](const Invoice &invoice) { return invoice.title == terms.invoice.title; });
        saved.prepend(terms.invoice);
    }
    return saveTerms(world, call, pending, terms);
}

static Reply listInvoices(World &world, const Call &call)
{
    const Customer &customer = world.customer(call);
    // An empty list is answered with an error code rather than an empty "invoice".
    if (customer.invoices.isEmpty())
        return Reply::error(Code::Nothing, "没有保存的发票抬头");
    const auto shape = [&](const Invoice &invoice) -> Json {
        return { { "id", idText(invoice.id) }, { "cust_id", idText(customer.id) }, { "invoice_title", invoice.title },
            { "invoice_content", invoice.content } };
    };
    return Reply::ok({ { "invoice", listOf(customer.invoices, shape) } });
}

static Reply deleteInvoice(World &world, const Call &call)
{
    // A number that is not in the list removes nothing and is still answered with ok. An invoice
    // already copied into a seller's terms is not affected.
    world.customer(call).invoices.removeIf([&](const Invoice &invoice) { return invoice.id == call.id("invoice_id"); });
    return Reply::ok();
}

static Reply listInvoiceContents(World &, const Call &)
{
    return Reply::ok({ { "invoices", { "明细", "图书", "服装", "数码产品", "日用品", "食品", "办公用品" } } });
}

static Reply listFares(World &world, const Call &call)
{
    const Seller *seller = catalogue().findSeller(call.id("shop_id"));
    if (!seller)
        return Reply::refuse("该店铺不存在");
    // The city only changes the wording: if it is not found, the text names just where the goods
    // come from. The fare rule depends on the seller alone.
    const Region *place = world.regions.find(call.id("city_id"));
    const QString way
        = place ? QString("从%1发往%2").arg(seller->city, place->name) : QString("从%1发货").arg(seller->city);
    return Reply::ok({ { "word_arr",
        { way + "，普通快递" + shippingRuleOf(seller->id).words() + "。", "到自提点取货免运费。",
            "同一店铺的商品一起结算，只收一次运费。" } } });
}

// Adds the two keys that forPending reads. "place" has to say where the request carries them, such
// as the body for submit_ship_msg.
static Parameters keyed(const Parameters &own = {}, Place place = Place::Query)
{
    return own + Parameters { optional("order_sequence_id", Kind::Id, place), optional("shop_id", Kind::Id, place) };
}

// The cancel_ entries share the handlers of the entries that set a value, and differ in not
// declaring an amount, number or title. Entries without keyed() that use forPending name no
// package, so they get the first. list_shop_fare can do without a login because listFares never
// touches the customer.
static const Area settling {
    { "get_order_flow", Method::Get, { optional("shop_id", Kind::Id), optional("payment_psd") }, Login::Needed,
        beginFlow },
    { "submit_order_flow", Method::Get, { optional("shop_id", Kind::Id), optional("payment_psd") }, Login::Needed,
        submit },
    { "save_address", Method::Get, keyed({ required("address_id", Kind::Id), optional("order_items_type") }),
        Login::Needed, saveAddress },
    { "get_shipment_options", Method::Get, keyed(), Login::Needed, forPending<listDeliveries> },
    { "list_ship_date_type_new", Method::Get, {}, Login::Needed, forPending<listDeliveries> },
    { "submit_ship_date_type", Method::Get,
        keyed({ optional("ship_date_type", Kind::Number), optional("ship_type", Kind::Number),
            optional("town_id", Kind::Id), optional("pick_up_id", Kind::Id) }),
        Login::Needed, forPending<saveDelivery> },
    { "submit_package_type", Method::Get, keyed({ optional("ship_type", Kind::Number), optional("package_type") }),
        Login::Needed, forPending<savePacking> },
    { "list_payment_type", Method::Get, keyed(), Login::Needed, forPending<listPayments> },
    { "save_payment", Method::Get, keyed({ required("pay_type", Kind::Number), optional("pay_id", Kind::Number) }),
        Login::Needed, forPending<savePayment> },
    { "submit_ship_msg", Method::Post, keyed({ optional("ship_msg", Kind::Text, Place::Body) }, Place::Body),
        Login::Needed, forPending<saveNote> },
    { "get_valid_coupon", Method::Get, keyed(), Login::Needed, forPending<listUsableCoupons> },
    { "check_coupon_exists", Method::Get, keyed(), Login::Needed, forPending<checkCouponExists> },
    { "use_coupon", Method::Get,
        keyed({ required("coupon_number"), optional("bargin_total", Kind::Money),
            optional("bargin_total_pub", Kind::Money) }),
        Login::Needed, forPending<saveCoupon> },
    { "cancel_coupon_money", Method::Get, keyed(), Login::Needed, forPending<saveCoupon> },
    { "get_vlmoney_total", Method::Get, {}, Login::Needed, forPending<getGiftMoney> },
    { "use_vlmoney", Method::Get,
        keyed({ required("vlmoney_use", Kind::Money), optional("vlmoney_total", Kind::Money) }), Login::Needed,
        forPending<saveGiftMoney> },
    { "cancel_velora_money", Method::Get, keyed(), Login::Needed, forPending<saveGiftMoney> },
    { "use_cash_money", Method::Get, keyed({ required("money", Kind::Money) }), Login::Needed, forPending<saveCash> },
    { "cancel_cash_money", Method::Get, keyed(), Login::Needed, forPending<saveCash> },
    { "submit_invoice", Method::Either,
        keyed({ required("invoice_title", Kind::Text, Place::Either),
                  optional("invoice_content", Kind::Text, Place::Either) },
            Place::Either),
        Login::Needed, forPending<saveInvoice> },
    { "cancel_invoice", Method::Get, keyed(), Login::Needed, forPending<saveInvoice> },
    { "list_invoice", Method::Get, keyed(), Login::Needed, listInvoices },
    { "del_invoice", Method::Get, keyed({ required("invoice_id", Kind::Id) }), Login::Needed, deleteInvoice },
    { "list_invoice_type", Method::Get, keyed(), Login::Needed, listInvoiceContents },
    { "list_shop_fare", Method::Get,
        { required("shop_id", Kind::Id), optional("city_id", Kind::Id), optional("template_id") }, Login::Optional,
        listFares },
};

}
