/*
 * Serves the checkout page and takes the forms on it. What the customer chooses is kept in his
 * settlement, and the order is drafted anew from there whenever it is needed. A step runs through
 * nested templates: forCustomer finds the caller, whileSettling turns away an empty draft, and
 * changeDraft applies one change and answers with the new markup. Submitting has its own path,
 * because a form that is sent twice must lead to the order that it has already placed.
 */
#include "sampleshop/json.h"
#include "sampleshop/pages/checkout_view.h"
#include "sampleshop/routes.h"
#include "sampleshop/shapes/region.h"
#include "sampleshop/shapes/viewer.h"
#include "sampleshop/state/guarded_world.h"

#include <QUuid>

// The checkout page. Each of its forms is a step that changes the settlement and is answered with the page's new body.

namespace sampleshop {

static constexpr char LoginLink[] = "login://";

static QString errorLink(int code, const QString &words)
{
    // Encoded, so that an "&" or "=" in the words can't be read as part of the link.
    return "velora://errorCode=" + QString::number(code) + "&errorMsg=" + words.toUtf8().toPercentEncoding();
}

static Reply checkoutReply(const Html &body)
{
    return pageReply({ "订单结算", body, "back://" });
}

static Reply leaveBy(const QString &link)
{
    return checkoutReply(Html::from("checkout/leave", { { "link", link } }));
}

// Given to the route of the page below, so that a refused address still gets a page that leads the
// customer out. It passes on the refusal's code, with fixed words in place of the reason.
static Reply refusedCheckout(const Refusal &refusal)
{
    return leaveBy(errorLink(refusal.code, "暂时无法结算，请稍后重试"));
}

static Reply checkoutPage(const Visit &visit)
{
    Request request = visit.request;
    request.query.append({ "token_id", request.value("token") }); // As the API and the steps call it.
    const Call call(request);

    return visit.world.with([&](World &world) {
        Customer *const customer = world.caller(call);
        if (!customer)
            return leaveBy(LoginLink);
        // While this is set, submit refuses a new order. Opening the page starts afresh.
        customer->settlement.isPlaced = false;
        // Kept with the customer, because the steps have no shop_id among their parameters.
        customer->settlement.onlySeller = call.id("shop_id");
        const Order draft = draftOrder(world, *customer);
        if (draft.packages.isEmpty())
            return leaveBy(errorLink(NothingToSettle, NothingToSettleWords));

        // The steps take these three parameters. The checkout id is new each time the page is
        // opened, and submit knows a repeated form by it.
        const QString caller = "token_id=" + call.token() + "&udid=" + call.udid()
            + "&checkout=" + QUuid::createUuid().toString(QUuid::Id128);
        return checkoutReply(
            Html::from("checkout/page", { { "order", livePart(checkoutView(Viewer(world, call), draft), caller) } }));
    });
}

static Objection chooseAddress(World &, Customer &customer, const Call &call)
{
    customer.settlement.address = call.id("choice");
    return {};
}

// Stores nothing until all checks have passed, so an objection leaves the address list and the
// chosen address as they were. The customer hears of the first thing that is wrong. A good address
// is chosen at once.
static Objection addAddress(World &world, Customer &customer, const Call &call)
{
    const Address address { world.newId(), call.text("receiver").trimmed(), call.text("mobile").trimmed(), {},
        call.id("province"), call.id("city"), call.id("town"), call.text("street").trimmed() };
    if (address.receiver.isEmpty())
        return "请填写收货人";
    if (address.mobile.isEmpty())
        return "请填写手机号码";
    if (const Objection objection = objectionTo(address, world.regions); !objection.isNull())
        return objection;
    if (address.street.isEmpty())
        return "请填写详细地址";
    customer.addresses.append(address);
    customer.settlement.address = address.id;
    return {};
}

// Gives the same change to the terms of each seller in the draft. The draft is made once, before
// the loop, so the changes don't affect which sellers are visited. It has no objection of its own;
// the result just lets a step return it directly.
static Objection changeTerms(const World &world, Customer &customer, const std::function<void(Terms &)> &change)
{
    for (const Package &package : draftOrder(world, customer).packages)
        change(customer.settlement.terms[package.seller]);
    return {};
}

static Objection chooseDelivery(World &world, Customer &customer, const Call &call)
{
    // Any number but that of PickUp means the courier, so an unknown one can't get into the terms.
    const Delivery delivery = call.number("choice") == int(Delivery::PickUp) ? Delivery::PickUp : Delivery::Courier;
    return changeTerms(world, customer, [&](Terms &terms) {
        terms.delivery = delivery;
        // An earlier pick-up point is dropped with either choice.
        terms.pickUpPoint = 0;
    });
}

static Objection choosePayment(World &world, Customer &customer, const Call &call)
{
    const Payment payment = call.number("choice") == int(Payment::OnDelivery) ? Payment::OnDelivery : Payment::Online;
    return changeTerms(world, customer, [&](Terms &terms) { terms.payment = payment; });
}

static Objection chooseInvoice(World &world, Customer &customer, const Call &call)
{
    const QString title = call.text("title").trimmed();
    // A blank title still asks for an invoice, a personal one. To go without, the form has to send
    // "none".
    const Invoice invoice
        = call.has("none") ? Invoice() : Invoice { 0, title.isEmpty() ? Invoice::Personal : title, "明细" };
    return changeTerms(world, customer, [&](Terms &terms) { terms.invoice = invoice; });
}

static Objection chooseCoupon(World &, Customer &customer, const Call &call)
{
    // The sheet's choice for using no coupon sends an empty value here.
    customer.settlement.useCoupon(call.text("choice"));
    return {};
}

// This page uses all that there is, as far as it is needed.
static Objection chooseGiftMoney(World &world, Customer &customer, const Call &call)
{
    // Each package is offered the whole amount, not a share of it: with 5000 fen and two sellers,
    // both calls get 5000. Switching it off passes 0.
    const Fen amount = call.flag("choice") ? giftMoneyOf(customer, world.now()) : 0;
    for (const Package &package : draftOrder(world, customer).packages)
        customer.settlement.useGiftMoney(package.seller, amount);
    return {};
}

static Objection chooseCash(World &world, Customer &customer, const Call &call)
{
    const Fen amount = call.flag("choice") ? customer.cash : 0;
    return changeTerms(world, customer, [&](Terms &terms) { terms.cash = amount; });
}

static Objection leaveNote(World &world, Customer &customer, const Call &call)
{
    return changeTerms(world, customer, [&](Terms &terms) { terms.note = call.text("note").trimmed(); });
}

// Makes a route handler of a function that needs a customer. Without one, the reply is an ok with
// a link to the login, not a refusal.
template <Reply (*answer)(World &, Customer &, const Call &)>
static Reply forCustomer(const Visit &visit)
{
    const Call call(visit.request);
    return visit.world.with([&](World &world) {
        Customer *const customer = world.caller(call);
        return customer ? answer(world, *customer, call) : Reply::ok({ { "link", LoginLink } });
    });
}

// The draft can have become empty since the page was opened. Then the answer isn't run and the
// page gets a link that leads out. The view depends on this, since it takes the terms from the
// first package.
template <Reply (*answer)(World &, Customer &, const Call &)>
static Reply whileSettling(World &world, Customer &customer, const Call &call)
{
    if (draftOrder(world, customer).packages.isEmpty())
        return Reply::ok({ { "link", errorLink(NothingToSettle, NothingToSettleWords) } });
    return answer(world, customer, call);
}

static Json currentView(World &world, const Customer &customer, const Call &call)
{
    return { { "html", checkoutView(Viewer(world, call), draftOrder(world, customer)).markup() } };
}

// Shows the whole order again after the change, not just the changed row, because one choice can
// alter other parts: picking up the goods, for instance, also changes the shipping. An objection
// is answered without new markup.
template <Objection (*change)(World &, Customer &, const Call &)>
static Reply changeDraft(World &world, Customer &customer, const Call &call)
{
    if (const Objection objection = change(world, customer, call); !objection.isNull())
        return Reply::refuse(objection);
    return Reply::ok(currentView(world, customer, call));
}

template <Objection (*change)(World &, Customer &, const Call &)>
static constexpr auto step = forCustomer<whileSettling<changeDraft<change>>>;

// The page changes too: the customer may come back to it from the pay centre.
static Reply placedReply(const Order &order)
{
    return Reply::ok({ { "html", placedView(order).markup() }, { "link", payLink(order) } });
}

// The page then shows the order as it is. If that is what it shows already, it keeps what has been typed.
static Reply refuseOrder(World &world, Customer &customer, const Call &call, const Objection &objection)
{
    // Only this attempt is refused for an order placed before: when the customer submits again,
    // the flag no longer stops him.
    customer.settlement.isPlaced = false;
    const Order draft = draftOrder(world, customer);
    // There is nothing left to show, so the objection travels in the link that leads out.
    if (draft.packages.isEmpty())
        return Reply::ok({ { "link", errorLink(NothingToSettle, objection) } });
    // The page is up to date, so the objection alone will do.
    if (contentOf(draft) == call.text("shown"))
        return Reply::refuse(objection);
    // Says that the order has changed just once, even when that is the objection itself.
    const QString news = objection == DraftChangedWords ? objection : objection + "。" + DraftChangedWords;
    return Reply::error(DraftChanged, news, currentView(world, customer, call));
}

static Reply place(World &world, Customer &customer, const Call &call)
{
    if (const Objection objection = submitOrder(world, customer, call.text("shown"), call.text("password"));
        !objection.isNull())
        return refuseOrder(world, customer, call, objection);
    // Marks the order with the page that it came from. Without this, submit would not find it when
    // the same form arrives again.
    customer.orders.last().checkout = call.text("checkout");
    return placedReply(customer.orders.last());
}

// A page places one order. After a lost answer the customer or the browser sends the form again, and hears of that one.
static Reply submit(World &world, Customer &customer, const Call &call)
{
    // Comes before the check for an empty draft: a repeated form must get its order even if
    // nothing is left to settle.
    const auto placed = std::ranges::find(customer.orders, call.text("checkout"), &Order::checkout);
    if (placed != customer.orders.end())
        return placedReply(*placed);
    // Reached by a page that has placed no order itself. If the settlement counts as placed,
    // perhaps through a second open page, the customer is first shown how things stand now.
    return customer.settlement.isPlaced ? refuseOrder(world, customer, call, AlreadyPlacedWords)
                                        : whileSettling<place>(world, customer, call);
}

// Shows a placed order in its present state, found by its id through the customer. It looks at
// neither draft nor settlement. It doesn't use forCustomer, since a lapsed login gets words here
// and not a link.
static Reply placedOrder(const Visit &visit)
{
    const Call call(visit.request);
    return visit.world.with([&](World &world) {
        Customer *const customer = world.caller(call);
        if (!customer)
            return Reply::refuse("登录已失效，请到“我的订单”查看");
        const Ordered ordered = findOrdered(*customer, call.id("order"));
        return ordered ? Reply::ok({ { "html", placedView(*ordered.order).markup() } }) : Reply::refuse(NoSuchOrder);
    });
}

// Lists the regions directly within the parent, or those of the country if none is given. It needs
// no customer.
static Reply regions(const Visit &visit)
{
    const Id parent = visit.request.has("parent") ? Call(visit.request).id("parent") : Region::Country;
    return visit.world.with([&](World &world) { return Reply::json(listOf(world.regions.in(parent), regionShape)); });
}

// Adds what checkoutPage hands to its forms to the step's own parameters. The token is optional,
// so a form without one can still reach the handler, which answers for a missing customer.
static Parameters stepWith(const Parameters &own = {})
{
    return inForm(own + Parameters { optional("token_id"), required("udid"), required("checkout") });
}

// The submit route names forCustomer and not step: it changes no draft, and submit itself decides
// when an empty one matters.
static const Route routes[] {
    { "/m/checkout.php", checkoutPage,
        { required("action"), required("shop_id", Kind::Id), optional("token"), optional("order_follow_source"),
            optional(CacheBreaker) },
        SignedAs { "get_order_flow", "token", refusedCheckout } },
    { "/m/checkout/address", step<chooseAddress>, stepWith({ required("choice", Kind::Id) }) },
    { "/m/checkout/new_address", step<addAddress>,
        stepWith({ optional("receiver"), optional("mobile"), optional("province", Kind::Id), optional("city", Kind::Id),
            optional("town", Kind::Id), optional("street") }) },
    { "/m/checkout/delivery", step<chooseDelivery>, stepWith({ required("choice", Kind::Number) }) },
    { "/m/checkout/payment", step<choosePayment>, stepWith({ required("choice", Kind::Number) }) },
    { "/m/checkout/invoice", step<chooseInvoice>, stepWith({ optional("title"), optional("none", Kind::Flag) }) },
    { "/m/checkout/coupon", step<chooseCoupon>, stepWith({ optional("choice") }) },
    { "/m/checkout/gift_money", step<chooseGiftMoney>, stepWith({ required("choice", Kind::Flag) }) },
    { "/m/checkout/cash", step<chooseCash>, stepWith({ required("choice", Kind::Flag) }) },
    { "/m/checkout/note", step<leaveNote>, stepWith({ optional("note") }) },
    { "/m/checkout/submit", forCustomer<submit>, stepWith({ required("shown"), optional("password") }) },
    { "/m/checkout/placed", placedOrder, stepWith({ required("order", Kind::Id) }) },
    { "/m/checkout/regions", regions, { optional("parent", Kind::Id) } },
};

}
