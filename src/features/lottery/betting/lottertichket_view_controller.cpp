/*
 * Shows the lottery page and turns links in the application's own scheme into actions: one leads
 * back to the root, others begin a bet. A bet passes through a login if needed, the question of
 * the buyer's status and, for a new buyer, a form, before it is sent; its text is handed along in
 * the callbacks. Once the order is placed, a success screen takes this one's place.
 */
#include "features/lottery/betting/lottertichket_view_controller.h"

#include "core/support/links.h"
#include "features/lottery/betting/per_information_ctrller.h"
#include "features/lottery/betting/success_lotty_view_controller.h"
#include "kit/overlays/toast.h"
#include "kit/web/link_check.h"
#include "shell/login_presenter.h"
#include "shell/tab_bar_controller.h"
#include "ui/screens/navigation_controller.h"

LottertichketViewController::LottertichketViewController()
    : page_(*this, "lottery_html5")
{
}

bool LottertichketViewController::shouldLoad(ui::WebPage &page, const QString &url, bool)
{
    const QString scheme = QString(OwnScheme) + "://";
    // Tested first, because this link has the same scheme and would otherwise be taken for a bet.
    if (url.contains(scheme + "velora_index")) {
        if (VLUIUtils::isInFront(page))
            navigationController()->popToRoot();
        return false;
    }
    if (url.startsWith(scheme)) {
        // Not by an advertisement in its page, or behind one of its links.
        if (VLUIUtils::isInFront(page) && isLinkSentBy(partnerHosts_, page))
            beginBet(QString(url).remove(scheme));
        return false;
    }

    using Way = ui::LinkSource::Way;
    const Way way = page.linkSource().way;
    // Redirects inherit from the load before them: a program's load and two redirects after it are
    // all own, but a redirect after a tapped link isn't.
    isOwnLoad_ = way == Way::Program || (isOwnLoad_ && way == Way::Redirect);
    if (isOwnLoad_)
        partnerHosts_.append(VLFunction::hostOf(url));
    return true;
}

bool LottertichketViewController::isBetUnderWay() const
{
    // The stages of a bet in turn, so that a second tap can't start another meanwhile. isOrdered_
    // keeps this true after the order.
    return presented() || asking_.isBusy() || sending_.isBusy() || (form_ && form_.get()->isOnStack()) || isOrdered_;
}

void LottertichketViewController::beginBet(const QString &bet)
{
    if (isBetUnderWay())
        return;
    if (VLUIUtils::isLogin())
        askForStatus(bet);
    else
        logInFor(bet);
}

void LottertichketViewController::logInFor(const QString &bet)
{
    VLUIUtils::showloginViewControllerSuccess({ this, [this, bet] { askForStatus(bet); } });
}

void LottertichketViewController::askForStatus(const QString &bet)
{
    const auto didAnswer = [this, bet](const VLModel &status) { lotteryStatusLoadData(bet, status); };
    if (const auto done = asking_.begin<VLModel>(view(), Waiting::spinner(), { this, didAnswer }))
        betService_.getLotteryuserStatus(done);
}

void LottertichketViewController::lotteryStatusLoadData(const QString &bet, const VLModel &status)
{
    if (!isOnStack()) // Who has just left bets no more.
        return;
    // Comes before the general error, because the server may deny a login that the client believes
    // in. The bet is kept and goes on after a new one.
    if (status.errorCode == ErrorCode::LoginNeeded)
        return logInFor(bet);
    if (status.hasError)
        return VLToast::showToast(status.getErrorMsg());
    const Value isNew = status.dictOriginalData["is_new_lottery_buyer"];
    if (!isNew)
        return;
    // Only 1 leads to the form; with 0, say, the order goes out at once and carries "0" as
    // user_new.
    if (isNew.integer() != 1)
        return submit(bet, { .user_new = isNew.text() });

    const auto postUserInfo = [this, bet](const LotterySubmitOrder &buyer) { submit(bet, buyer); };
    const auto form = make<PerInformationCtrller>(Action<const LotterySubmitOrder &>(this, postUserInfo));
    form_ = form.get();
    push(form);
}

void LottertichketViewController::submit(const QString &bet, const LotterySubmitOrder &buyer)
{
    sending_.send(Things("bet", { bet }), { this, &LottertichketViewController::didOrder },
        &VLLotteryService::getLotterySubmitOrder, bet, buyer);
}

void LottertichketViewController::didOrder(const VLModel &order)
{
    if (!isOnStack()) // Whoever has just left reads that it has been placed.
        return;
    isOrdered_ = true;
    // Held here, because after the pop this screen is off the stack and could no longer name it
    // for the push.
    const Ref<ui::NavigationController> stack = navigationController(); // Not always the selected tab's.
    stack->popToRoot(ui::Animated::No);
    stack->push(make<SuccessLottyViewController>(order.dictOriginalData["order_id"].text()));
}
