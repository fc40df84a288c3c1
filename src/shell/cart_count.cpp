/*
 * Adds products to the cart, then corrects the badge, tells observers which products changed, and
 * finally calls the caller back. The badge is raised locally if nothing else has touched it
 * meanwhile; otherwise the cart is listed again.
 */
#include "shell/cart_count.h"

#include "base/notices.h"
#include "core/request/outcome.h"
#include "core/session/user_info.h"
#include "kit/waiting/unanswered.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"

// Whose cart the badge counts, and what it says.
static QStringList badgeState()
{
    const VLTabBarController *const tabs = VLTabBarController::current();
    return { VLUserInfo::sharedUserInfo().custId, tabs ? tabs->getCartBadge() : QString() };
}

// Without their numbers and gifts.
static QStringList idsIn(const QString &items)
{
    // "12.2-34,56" gives "12" and "56".
    QStringList ids = items.split(',');
    for (QString &id : ids)
        id = id.section('.', 0, 0).section('-', 0, 0);
    return ids;
}

Things CartCount::thingsIn(const QString &items)
{
    return Things("add to cart", idsIn(items));
}

CartCount &CartCount::shared()
{
    return singleInstance<CartCount>();
}

void CartCount::add(
    const QString &items, const std::function<void(VLCartService &, const Done &)> &send, const Done &done)
{
    // The badge's state is taken before sending, to be compared once the reply is in.
    const auto didAdd = [this, ids = idsIn(items), done, before = badgeState()](const Cart &reply) {
        const bool isInDoubt = isOutcomeUnknown(reply);
        // A definite refusal changed nothing, so badge and observers are left alone.
        if (reply.hasError && !isInDoubt)
            return done(reply);

        // The shop may have acted although its reply was lost, and a list that came meanwhile may have counted it.
        const QStringList now = badgeState();
        // Adding to a count that has moved, say from "3" to "5", could count these items twice.
        if (isInDoubt || now != before || listService_.isBusy())
            recount();
        else
            VLUIUtils::addProductsToCart(reply.change_num.isEmpty() ? "1" : reply.change_num);
        if (now.first() == before.first()) // Else it lies in another customer's cart.
            notify(cartDidChangeNotice, Value::list(QList<Value>(ids.begin(), ids.end())));
        done(reply);
    };
    send(addService_, alwaysAnswered<Cart>({ this, didAdd }));
}

void CartCount::addItems(const QString &items, const Done &done)
{
    // Capturing by reference is fine, as add() calls this before it returns.
    const auto send = [&](VLCartService &service, const Done &counted) { service.addCart(items, counted); };
    add(items, send, done);
}

void CartCount::recount()
{
    // A list that arrives after a change of customer would put the former one's count on the
    // badge.
    const auto didList = [customer = VLUserInfo::sharedUserInfo().custId](const VLCartInfo &cart) {
        if (!cart.hasError && customer == VLUserInfo::sharedUserInfo().custId)
            VLUIUtils::setCartBadge(cart.total_product_count);
    };
    // Drops an earlier listing, so that an older count can't replace the newer one.
    listService_.cancelService();
    listService_.listCart({ this, didList });
}

void CartCount::cartDidChange()
{
    notify(cartDidChangeNotice);
    recount();
}
