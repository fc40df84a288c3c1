#include "features/checkout/payments.h"

#include "base/notices.h"
#include "core/request/identity.h"
#include "core/support/links.h"
#include "features/checkout/pay_center_view_controller.h"
#include "features/checkout/payment_apps.h"
#include "kit/dialogs/alert_view.h"
#include "kit/waiting/unanswered.h"
#include "shell/app_notices.h"
#include "shell/links/router.h"
#include "shell/login_presenter.h"
#include "shell/tab_bar_controller.h"
#include "shell/we_chat.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/window.h"

// Nobody checks the chat app's "paid", so a hand-off that never came back must not wait for a forged one for ever.
static constexpr qint64 WeChatPatienceSeconds = 24 * 60 * 60;

// A guest's screens stay for whoever logs in, and this one may have come to a customer whose login has lapsed.
static void pushNews(PayState state, const HandOff &handOff)
{
    const auto news = make<PayCenterViewController>(state, handOff.bill());
    ui::NavigationController &tab = *VLUIUtils::selectedTab();
    tab.push(news);
    const auto leaveOthers = [&tab, &news = *news, handOff] {
        if (handOff.isOfAnotherCustomer())
            tab.top() == &news ? tab.pop(ui::Animated::No) : tab.removeCovered(news);
    };
    observe(AppNotice::customerDidChange, { news.get(), leaveOthers });
}

// Every pay centre of these orders shows it. Unless one of them is on top, a new screen does, too.
static void tell(const HandOff &handOff, PayState state)
{
    if (handOff.isOfAnotherCustomer())
        return;
    const auto *const centre = dynamic_cast<PayCenterViewController *>(VLUIUtils::topScreen());
    const bool isInPlace = centre && centre->bill().overlaps(handOff.bill());
    notify(
        paymentDidChangeNotice, Value::dictionary({ { "orderParams", handOff.orderParams }, { "state", int(state) } }));
    if (isInPlace || state == PayState::Verifying)
        return;
    const auto show = [=] {
        // While it waited for an alert to go, somebody else may have come, or the orders of a failure have been paid.
        if (!handOff.isOfAnotherCustomer()
            && (state == PayState::Paid || PaymentLedger::latestHandOff(handOff.app, handOff.trade)))
            pushNews(state, handOff);
    };
    ui::window().whenUncovered(Action<>::unowned(show));
}

static void didPay(const HandOff &handOff)
{
    PaymentLedger::settle(handOff.bill());
    tell(handOff, PayState::Paid);
}

static QList<WalletAnswer> answersAbout(const Bill &bill)
{
    QList<WalletAnswer> answers = PaymentLedger::answers();
    answers.removeIf([&](const WalletAnswer &answer) {
        const auto handOff = PaymentLedger::handOffOf(answer);
        return !handOff || handOff->isOfAnotherCustomer() || !handOff->bill().overlaps(bill);
    });
    return answers;
}

bool isVerdict(const VLModel &reply)
{
    using namespace ErrorCode;
    return !reply.isNetworkFailure()
        && !QList<int> { Unreadable, LoginNeeded, BadSignature, BadTime, TooOld }.contains(reply.errorCode);
}

Payments &Payments::shared()
{
    return singleInstance<Payments>();
}

Payments::Payments()
{
    observe(AppNotice::customerDidChange, { this, [this] { VLUIUtils::isLogin() ? repeatChecks() : void(); } });
}

void Payments::payByWallet(const QString &order, const QString &orderParams)
{
    if (order.isEmpty())
        return;
    if (!VLAliPay::isInstalled())
        return VLAliPay::offerInstallation();
    const QString trade = VLFunction::valueForKeyOfRequestBody("out_trade_no", order);
    handOver({ HandOff::App::Wallet, trade, orderParams }, { this, [order] { VLAliPay::payForOrderString(order); } });
}

void Payments::payByWeChat(const Value &order, const QString &orderParams)
{
    if (order.isDictionary())
        handOver(
            { HandOff::App::WeChat, {}, orderParams }, { this, [order] { VLWeChatPay::payWithOrderParams(order); } });
}

void Payments::handOver(const HandOff &handOff, const Action<> &openApp)
{
    if (!repeatChecksFor(handOff.bill()))
        PaymentLedger::add(handOff, openApp);
}

// That app holds one payment at a time, so its answer is about the latest and ends them all.
void Payments::weChatDidAnswer(const WeChat::Response &response)
{
    const auto handOff = PaymentLedger::latestHandOff(HandOff::App::WeChat);
    PaymentLedger::forget(HandOff::App::WeChat);
    if (response.errCode == 0 && handOff && Client::timestamp() - handOff->time < WeChatPatienceSeconds)
        didPay(*handOff);
    else if (response.errCode != 0 && response.errCode != WeChat::Cancelled)
        VLAlertView::callAlertWhenFree({}, response.errStr, { "确定" });
}

void Payments::walletDidAnswer(const QString &address)
{
    const auto result = VLAliPay::resultIn(address);
    if (!result)
        return;
    if (result->status != VLAliPay::Paid)
        return VLAlertView::callAlertWhenFree("提示", result->message, { "确定" });
    check(PaymentLedger::keepAnswer(result->tradeNumber, result->checkText));
}

bool Payments::repeatChecksFor(const Bill &bill)
{
    const QList<WalletAnswer> answers = answersAbout(bill);
    for (const WalletAnswer &answer : answers)
        check(answer);
    return !answers.isEmpty();
}

// Else one busy spell would refuse an answer twice before anybody has touched the client.
void Payments::checkWhatIsLeft()
{
    for (const WalletAnswer &answer : PaymentLedger::answers()) {
        if (!refusedTexts_.contains(answer.checkText))
            check(answer);
    }
}

void Payments::repeatChecks()
{
    for (const WalletAnswer &answer : PaymentLedger::answers())
        check(answer);
}

// The shop also hears of an answer without a hand-off. But its "yes" is no news then: an old one can be sent again.
void Payments::check(const WalletAnswer &answer)
{
    const auto handOff = PaymentLedger::handOffOf(answer);
    if (handOff && handOff->isOfAnotherCustomer())
        return; // The shop might refuse it under this login. It waits for its own.
    if (handOff)
        tell(*handOff, PayState::Verifying);

    if (textsBeingChecked_.contains(answer.checkText))
        return;
    textsBeingChecked_.insert(answer.checkText);
    askShop(answer);
}

void Payments::askShop(const WalletAnswer &answer, bool isSecondTime)
{
    const auto didAsk = [=, this](const VLModel &reply) { overVerifyAilxPay(answer, reply, isSecondTime); };
    checkOutService_.verifyAlixpayResult(
        answer.checkText, answer.orderParams, alwaysAnswered<VLModel>({ this, didAsk }));
}

// A first refusal may only mean that the shop is busy.
void Payments::overVerifyAilxPay(const WalletAnswer &answer, const VLModel &reply, bool isSecondTime)
{
    const auto handOff = PaymentLedger::handOffOf(answer);
    const bool isRefused = reply.hasError && isVerdict(reply);
    if (!isRefused || !handOff || handOff->isOfAnotherCustomer())
        endCheck(answer, reply.hasError ? PayState::Unverified : PayState::Paid, reply);
    else if (isSecondTime)
        askWhetherOwed(answer, handOff->bill());
    else
        askShop(answer, true);
}

// The shop sends a pay page for nothing that has been paid.
void Payments::askWhetherOwed(const WalletAnswer &answer, const Bill &bill)
{
    const auto didAsk = [this, answer](const GetPayResult &reply) {
        endCheck(answer, reply.isPayPage() ? PayState::Failed : PayState::Unverified, reply);
    };
    checkOutService_.getPayInfo(bill.amounts(), bill.shopID, bill.type, alwaysAnswered<GetPayResult>({ this, didAsk }));
}

void Payments::endCheck(const WalletAnswer &answer, PayState state, const VLModel &lastReply)
{
    textsBeingChecked_.remove(answer.checkText);
    const auto handOff = PaymentLedger::handOffOf(answer);
    if (handOff && handOff->isOfAnotherCustomer())
        return; // It may have been refused to whoever has logged in meanwhile, and waits for its own customer.
    if (state == PayState::Unverified && handOff && isVerdict(lastReply)) {
        refusedTexts_.insert(answer.checkText);
        PaymentLedger::noteRefusal(answer); // One busy spell may have refused all of it.
    } else if (state == PayState::Failed || isVerdict(lastReply)) {
        PaymentLedger::noteVerdict(answer, state == PayState::Paid);
    }
    if (!handOff)
        return;
    if (state == PayState::Paid)
        return didPay(*handOff);

    // The hand-off outlasts a refusal: that answer may have been forged, and the true one be still to come.
    const QList<WalletAnswer> open = answersAbout(handOff->bill());
    const auto isUnderWay = [this](const WalletAnswer &each) { return textsBeingChecked_.contains(each.checkText); };
    if (std::ranges::none_of(open, isUnderWay))
        tell(*handOff, open.isEmpty() ? state : PayState::Unverified);
    if (lastReply.errorCode == ErrorCode::LoginNeeded)
        VLUIUtils::showloginViewControllerSuccess({}); // Every login repeats the checks.
}
