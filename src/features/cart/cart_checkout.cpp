/*
 * Leads from a tap on checkout to the settlement page, working on copies of the cart and its
 * ticks. check() stops at the first obstacle, and runs again from the top once the warning about
 * missing goods is confirmed. After the last question unCheckItems() tells the server, and its
 * answer opens the page, or the login first if that has been lost meanwhile.
 */
#include "features/cart/cart_checkout.h"

#include "core/session/user_info.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/toast.h"
#include "shell/login_presenter.h"
#include "shell/screens.h"

CartCheckout::CartCheckout(Weak<ui::ViewController> screen, const Actions &actions)
    : screen_(std::move(screen))
    , actions_(actions)
{
}

void CartCheckout::checkoutButtonPressed(const VLCartInfo &cart, const CartTicks &ticks)
{
    if (isUnderWay())
        return;
    cart_ = cart;
    ticks_ = ticks;
    check();
}

void CartCheckout::check()
{
    if (!VLUIUtils::isLogin() || VLUserInfo::sharedUserInfo().tokenId.isEmpty()) {
        actions_.logIn();
    } else if (checkIfHaveZudaProduct()) {
        // One such product stops the whole checkout, and the dialog offers no way on.
        VLAlertView::callAlert({}, "对不起，合作商家商品暂不支持结算，给您带来的不便还望谅解！", { "取消" });
    } else if (ticks_.dropUnavailable()) {
        // They leave the copied ticks before the warning, so the check() that follows it can go on
        // to the pre-sale question.
        actions_.didDropUnavailable();
        warn("您的订单中含有缺货商品，结算时系统将会自动滤掉缺货商品，只结算正常有货的商品。",
            { this, &CartCheckout::check });
    } else if (checkIfHavePreSaleProduct()) {
        warn("您的订单中含有预售商品，整张订单将在预售商品到货后发送，请您耐心等待。",
            { this, &CartCheckout::unCheckItems });
    } else {
        unCheckItems();
    }
}

bool CartCheckout::checkIfHaveZudaProduct() const
{
    return std::ranges::any_of(ticks_.getCheckoutProducts(cart_),
        [this](const auto &product) { return cart_.zudaProductArray.contains(product->vl_id); });
}

bool CartCheckout::checkIfHavePreSaleProduct() const
{
    return std::ranges::any_of(
        ticks_.getCheckoutProducts(cart_), [](const auto &product) { return integerOf(product->pre_sale) == 1; });
}

void CartCheckout::warn(const QString &message, const Action<> &confirmed)
{
    VLAlertView::callAlertWhenFree("温馨提示", message, { "确定", confirmed });
}

void CartCheckout::unCheckItems()
{
    // The screen may have gone while a warning was waiting for its answer.
    if (!screen_)
        return;
    sending_.setUp(screen_.get()->view(), { .isHarmlessTwice = true });
    // Remembers who asked, since the login may be another one by the time the answer arrives.
    const auto didUncheck = [this, customer = VLUserInfo::sharedUserInfo().custId] { didUncheckItems(customer); };
    sending_.send({ this, didUncheck }, &VLCartService::cartUncheckItems, ticks_.listedIds());
}

void CartCheckout::didUncheckItems(const QString &customer)
{
    if (VLUIUtils::isLogin())
        return gotoCheckoutStage();
    // Keeps isUnderWay() true while the login is open, so another tap is ignored. Both ways out of
    // the login clear it.
    shouldGoCheckOut_ = true;
    const auto didLogIn = [this, customer] {
        if (VLUserInfo::sharedUserInfo().custId == customer)
            gotoCheckoutStage();
        else
            loginDidClose(); // Another one's cart has never been looked at.
    };
    VLUIUtils::showloginViewControllerSuccess({ this, didLogIn }, { this, &CartCheckout::loginDidClose });
}

void CartCheckout::gotoCheckoutStage()
{
    // Cleared before the screen is looked at, or a vanished screen would leave checkout under way.
    shouldGoCheckOut_ = false;
    if (screen_)
        screen_.get()->push(screens().settlement("0"));
}
