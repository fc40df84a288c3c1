/*
 * Handles the cart of a guest or customer: adding, changing, removing, gifts, ticks and buying at
 * once, along with the wishlist and the page of a promotion. World picks the cart that belongs to
 * the call. Handlers read the request into lines or ids and leave the rules to functions such as
 * addToCart, changeCounts and checkLine. These return an Objection; a null one means success, and
 * any other becomes the refusal. After adding or changing, cartAfterChange reports the new state.
 */
#include "sampleshop/shapes/cart.h"

#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/shapes/products/product.h"
#include "sampleshop/state/world.h"

#include <QRegularExpression>

// The cart. Guests have one, too.

namespace sampleshop {

// The caller has to take countBefore ahead of its change, as the reply tells by how much the cart
// grew. The difference is negative if it shrank.
static Reply cartAfterChange(World &world, const Call &call, int countBefore)
{
    const Cart &cart = world.cart(call);
    return Reply::ok(shortCartShape(Viewer(world, call), cart, cart.count() - countBefore));
}

static Reply addCart(World &world, const Call &call)
{
    // An entry is an id, then optionally a dot with the count and a dash with the gift:
    // "1651.2-1207" is two of 1651 with gift 1207. Eighteen digits always fit into 64 bits. The
    // count cannot start with 0, and \z, unlike $, does not let a final line break through.
    static const QRegularExpression idCountAndGift(R"(^(\d{1,18})(?:\.([1-9]\d{0,17}))?(?:-(\d{1,18}))?\z)");
    QList<CartLine> additions;
    for (const QString &text : call.text("product_id").split(',', Qt::SkipEmptyParts)) {
        const auto parts = idCountAndGift.match(text);
        // One malformed entry rejects the whole request. The cart is untouched at this point, as
        // the lines are first gathered in a list.
        if (!parts.hasMatch())
            return Reply::complain("商品信息有误");
        // For a plain "1651" the lower bound makes the count at least 1, and the missing gift
        // turns into 0.
        additions.append({ parts.captured(1).toLongLong(), std::max(numberIn(parts.captured(2)), 1),
            parts.captured(3).toLongLong() });
    }
    if (additions.isEmpty()) // An order's "重新购买" names only what can still be bought.
        return Reply::refuse("商品暂时缺货或已下架");
    Cart &cart = world.cart(call);
    const int countBefore = cart.count();
    const Objection objection = addToCart(world, world.caller(call), cart, additions);
    return objection.isNull() ? cartAfterChange(world, call, countBefore) : Reply::refuse(objection);
}

static Reply updateCart(World &world, const Call &call)
{
    QList<CartLine> changes;
    // Names the next numbered parameter by the changes read so far: "product_id[0]", then
    // "product_id[1]". Id and count are both read before the append, so they share an index.
    // Reading ends at the first gap, so of 0, 1 and 3 the last is ignored.
    const auto next = [&](const QString &name) { return name + QString("[%1]").arg(changes.size()); };
    while (call.has(next("product_id")))
        changes.append({ call.id(next("product_id")), call.number(next("count")) });
    Cart &cart = world.cart(call);
    const int countBefore = cart.count();
    const Objection objection = changeCounts(world, cart, changes);
    return objection.isNull() ? cartAfterChange(world, call, countBefore) : Reply::refuse(objection);
}

static Reply listCart(World &world, const Call &call)
{
    // The two values of sync_case that matter here. With any other, or none, the cart is listed
    // without a merge.
    constexpr char Merge[] = "0", AskOnly[] = "4";
    Cart &guestCart = world.devices[call.udid()].guestCart;
    // There is something to merge only if the caller is a customer and the device still holds
    // lines from its time as a guest.
    const bool hasTwoCarts = world.caller(call) && !guestCart.lines.isEmpty();
    // This branch merely reports and changes neither cart. Without two carts it answers 0 and an
    // empty list of ids.
    if (call.text("sync_case") == AskOnly) {
        QStringList ids;
        for (const CartLine &line : hasTwoCarts ? guestCart.lines : QList<CartLine>())
            ids.append(idText(line.item));
        return Reply::ok({ { "need_selection", int(hasTwoCarts) }, { "wish_pids", ids.join(',') } });
    }
    // The merge goes into the customer's cart and has to come before the listing, which then shows
    // the merged lines.
    if (call.text("sync_case") == Merge && hasTwoCarts)
        mergeCarts(world.cart(call), guestCart);
    return Reply::ok(cartShape(Viewer(world, call), world.cart(call)));
}

static Reply addGift(World &world, const Call &call)
{
    return Reply::okUnless(chooseGift(world, world.cart(call), call.id("product_id"), call.id("gift_id")));
}

static Reply deleteFromCart(World &world, const Call &call)
{
    // Serves both delete actions, which name their parameter differently; whatever either holds is
    // joined.
    world.cart(call).remove(call.ids("product_id") + call.ids("product_ids"));
    return Reply::ok();
}

static Reply moveToWishlist(World &world, const Call &call)
{
    Customer &customer = world.customer(call);
    for (const Id id : call.ids("wish_pids")) {
        // The cart holds items and the wishlist products, so the id is translated. Ids without an
        // item are skipped here, but the removal below still takes them out of the cart.
        if (const auto item = catalogue().findItem(id))
            customer.addWish(item->product->id, world.now());
    }
    customer.cart.remove(call.ids("wish_pids"));
    return Reply::ok();
}

// Clients send this before each checkout from the cart, so it also ends a "buy now" that was given up.
static Reply untick(World &world, const Call &call)
{
    Cart &cart = world.cart(call);
    const QList<Id> unticked = call.ids("product_ids");
    // Sets each line anew instead of just clearing some: lines that are not named become ticked
    // again, and an empty list ticks the whole cart.
    for (CartLine &line : cart.lines)
        line.isTicked = !unticked.contains(line.item);
    cart.buyNow.reset();
    return Reply::ok();
}

static Reply buyNow(World &world, const Call &call)
{
    const CartLine line { call.id("product_id"), call.number("count"), call.id("gift_id") };
    const Objection objection = checkLine(world, line);
    // Stored beside the cart's lines, which stay as they are. A refused line leaves an earlier
    // "buy now" in place, and an accepted one replaces it.
    if (objection.isNull())
        world.cart(call).buyNow = line;
    return Reply::okUnless(objection);
}

static Reply listPromotion(World &world, const Call &call)
{
    const auto promotion = std::ranges::find(world.promotions, call.id("pm_id"), &Promotion::id);
    if (promotion == world.promotions.end())
        return Reply::refuse("该活动不存在或已结束");
    QList<Item> items;
    // Goes through the whole catalogue for each request. Paging comes afterwards, so the totals
    // count all the products covered.
    for (const Product &product : catalogue().products) {
        if (promotion->covers(product))
            items.append(product);
    }
    const Viewer viewer(world, call);
    const Paging paging(items.size(), call.number("page"), call.number("pagesize"));
    Json pages = paging.shapeB();
    pages["pages_num"] = paging.pageCount();
    // A promotion that has ended or not yet begun is still shown if it is known; its status is
    // then 0 instead of 1.
    const Json detail {
        { "promotion_id", idText(promotion->id) },
        { "promotion_name", promotion->name },
        { "promotion_type", int(promotion->type) },
        { "promotion_status", int(promotion->runsAt(world.now())) },
        { "start_date", dateTimeText(promotion->begins) },
        { "end_date", dateTimeText(promotion->ends) },
    };
    const auto shape = [&](const Item &item) { return shortProductShape(viewer, item); };
    return Reply::ok({ { "detail", detail }, { "page_info", pages }, { "products", listOf(paging.of(items), shape) } });
}

// The cart's actions admit guests, while moving to the wishlist needs a login because it works on
// the customer directly. The "[*" names stand for numbered parameters as updateCart reads them. In
// add_cart the product_id is plain text, since it carries counts and gifts, and it may be missing,
// which addCart answers itself.
static const Area carts {
    { "add_cart", Method::Get, { optional("product_id") }, Login::GuestOrCustomer, addCart },
    { "multi_update_cart", Method::Get,
        { required("product_id[*", Kind::Id), optional("shop_id[*", Kind::Id), required("count[*", Kind::Number) },
        Login::GuestOrCustomer, updateCart },
    { "list_cart", Method::Get, { optional("sync_case", Kind::Number) }, Login::GuestOrCustomer, listCart },
    { "add_gift_cart", Method::Get, { required("product_id", Kind::Id), optional("gift_id", Kind::Id) },
        Login::GuestOrCustomer, addGift },
    { "delete_cart", Method::Get, { required("product_id", Kind::Id) }, Login::GuestOrCustomer, deleteFromCart },
    { "delete_cart_multi", Method::Get, { required("product_ids", Kind::Ids) }, Login::GuestOrCustomer,
        deleteFromCart },
    { "add_wishlist_multi", Method::Get, { required("wish_pids", Kind::Ids) }, Login::Needed, moveToWishlist },
    { "cart_uncheck_items", Method::Get, { optional("product_ids", Kind::Ids) }, Login::GuestOrCustomer, untick },
    { "one_click_buying", Method::Get,
        { required("product_id", Kind::Id), required("count", Kind::Number), optional("gift_id", Kind::Id) },
        Login::GuestOrCustomer, buyNow },
    { "get_promo_by_id", Method::Get,
        { required("pm_id", Kind::Id), optional("page", Kind::Number), optional("pagesize", Kind::Number) },
        Login::Optional, listPromotion },
};

}
