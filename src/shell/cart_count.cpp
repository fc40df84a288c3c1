#include "shell/cart_count.h"

#include "core/request/outcome.h"
#include "core/session/user_info.h"
#include "kit/waiting/unanswered.h"
#include "shell/tab_bar_controller.h"

// Whose cart the badge counts, and what it says.
static QStringList badgeState()
{
    const VLTabBarController *const tabs = VLTabBarController::current();
    return { VLUserInfo::sharedUserInfo().custId, tabs ? tabs->getCartBadge() : QString() };
}

Things CartCount::thingsIn(const QString &items)
{
    QStringList ids = items.split(',');
    for (QString &id : ids)
        id = id.section('.', 0, 0).section('-', 0, 0);
    return Things("add to cart", ids);
}

CartCount &CartCount::shared()
{
    return singleInstance<CartCount>();
}

void CartCount::add(const std::function<void(VLCartService &, const Done &)> &send, const Done &done)
{
    const auto didAdd = [this, done, before = badgeState()](const Cart &reply) {
        // The shop may have acted although its reply was lost, and a list that came meanwhile may have counted it.
        if (isOutcomeUnknown(reply) || (!reply.hasError && (badgeState() != before || listService_.isBusy())))
            recount();
        else if (!reply.hasError)
            VLUIUtils::addProductsToCart(reply.change_num.isEmpty() ? "1" : reply.change_num);
        done(reply);
    };
    send(addService_, alwaysAnswered<Cart>({ this, didAdd }));
}

void CartCount::addItems(const QString &items, const Done &done)
{
    add([&](VLCartService &service, const Done &counted) { service.addCart(items, counted); }, done);
}

void CartCount::recount()
{
    const auto didList = [customer = VLUserInfo::sharedUserInfo().custId](const VLCartInfo &cart) {
        if (!cart.hasError && customer == VLUserInfo::sharedUserInfo().custId)
            VLUIUtils::setCartBadge(cart.total_product_count);
    };
    listService_.cancelService();
    listService_.listCart({ this, didList });
}
