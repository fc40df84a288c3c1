#include "features/checkout/payments.h"

#include "base/text.h"
#include "base/user_defaults.h"
#include "core/request/identity.h"
#include "core/support/links.h"
#include "features/checkout/pay_center_view_controller.h"
#include "features/checkout/payment_apps.h"
#include "kit/overlays/alert_view.h"
#include "shell/links/router.h"
#include "shell/tab_bar_controller.h"
#include "shell/we_chat.h"
#include "ui/screens/navigation_controller.h"

// User defaults. The trade numbers have a dictionary to themselves, so that one from outside finds no other setting.
// Each has "orderParams" and, once the wallet has answered, "checkText".
static constexpr auto WalletTradesKey = "pending wallet payments";
static constexpr auto WeChatPaysKey = "pending wechat payment"; // Its time only: the answer names no trade.

// Nobody checks the chat app's "paid", so a hand-off that never came back must not wait for a forged one for ever.
static constexpr qint64 WeChatPatienceSeconds = 24 * 60 * 60;

static Value storedTrade(const QString &trade)
{
    return UserDefaults::value(WalletTradesKey)[trade.toUtf8()];
}

static Value tradesWith(const QString &trade, const Value &entry)
{
    Value trades = UserDefaults::value(WalletTradesKey);
    trades.set(trade.toUtf8(), entry);
    return trades;
}

// `then` runs once it is on disk.
static void store(const char *key, const Value &value, const Action<> &then = {})
{
    UserDefaults::set(key, value);
    onWorkerThread(UserDefaults::flush, [then] { then(); });
}

static void tell(PayState state)
{
    if (auto *const centre = dynamic_cast<PayCenterViewController *>(VLUIUtils::topScreen())) {
        centre->show(state);
    } else if (state == PayState::Unverified) {
        VLUIUtils::selectedTab()->push(make<PayCenterViewController>(state));
    } else if (state != PayState::Verifying) {
        const QString link = QString("pay_result://result=%1").arg(int(state == PayState::Paid));
        VLUIUtils::showViewControllerByCMSlink(link, { .isOwnPayResult = true });
    }
}

Payments &Payments::shared()
{
    return singleInstance<Payments>();
}

void Payments::payByWallet(const QString &order, const QString &orderParams)
{
    if (order.isEmpty())
        return;
    if (!VLAliPay::isInstalled())
        return VLAliPay::offerInstallation();

    const Action<> handOver { this, [order] { VLAliPay::payForOrderString(order); } };
    const QString trade = VLFunction::valueForKeyOfRequestBody("out_trade_no", order);
    if (trade.isEmpty())
        return handOver();
    store(WalletTradesKey, tradesWith(trade, Value::dictionary({ { "orderParams", orderParams } })), handOver);
}

void Payments::payByWeChat(const Value &order)
{
    if (order.isDictionary())
        store(WeChatPaysKey, Client::timestamp(), { this, [order] { VLWeChatPay::payWithOrderParams(order); } });
}

void Payments::weChatDidAnswer(const WeChat::Response &response)
{
    const Value since = UserDefaults::value(WeChatPaysKey);
    const bool isUnderWay = since && Client::timestamp() - since.integer() < WeChatPatienceSeconds;
    store(WeChatPaysKey, {});
    if (response.errCode == 0 && isUnderWay)
        tell(PayState::Paid);
    else if (response.errCode != 0 && response.errCode != WeChat::Cancelled)
        VLAlertView::callAlert({}, response.errStr, { "确定" });
}

void Payments::walletDidAnswer(const QString &address)
{
    const auto result = VLAliPay::resultIn(address);
    if (!result)
        return;
    if (result->status != VLAliPay::Paid)
        return VLAlertView::callAlert("提示", result->message, { "确定" });

    Value entry = storedTrade(result->tradeNumber);
    if (!entry) {
        // The shop still hears of it. But its "yes" would be no news: an old answer can be sent again.
        return checkOutService_.verifyAlixpayResult(result->checkText, {}, {});
    }
    entry.set("checkText", result->checkText);
    store(WalletTradesKey, tradesWith(result->tradeNumber, entry));
    check(result->tradeNumber);
}

bool Payments::awaitsCheck(const QStringList &orderIds) const
{
    const auto isAskedFor = [&](const QString &item) { return orderIds.contains(item.section(',', 0, 0)); };
    return std::ranges::any_of(UserDefaults::value(WalletTradesKey).values(), [&](const Value &entry) {
        const QString items = VLFunction::valueForKeyOfRequestBody("order_info", entry["orderParams"].text());
        return entry["checkText"] && std::ranges::any_of(unescape(items).split(';'), isAskedFor);
    });
}

void Payments::repeatChecks()
{
    for (const auto &[trade, entry] : UserDefaults::value(WalletTradesKey).entries()) {
        if (entry["checkText"])
            check(QString::fromUtf8(trade));
    }
}

void Payments::check(const QString &trade)
{
    if (!checkOutService_.isBusy())
        tradesBeingChecked_.clear(); // A request whose signature is refused too often ends without a reply.
    if (tradesBeingChecked_.contains(trade))
        return;
    tradesBeingChecked_.insert(trade);
    tell(PayState::Verifying);
    const Value entry = storedTrade(trade);
    checkOutService_.verifyAlixpayResult(entry["checkText"].text(), entry["orderParams"].text(),
        { this, [this, trade](const VLModel &reply) { overVerifyAilxPay(trade, reply); } });
}

void Payments::overVerifyAilxPay(const QString &trade, const VLModel &reply)
{
    tradesBeingChecked_.remove(trade);
    // The money may be gone, so "failed" needs the shop's word: it invites to pay again.
    if (reply.isNetworkFailure() || reply.errorCode == ErrorCode::Unreadable
        || reply.errorCode == ErrorCode::LoginNeeded)
        return tell(PayState::Unverified);
    store(WalletTradesKey, tradesWith(trade, {}));
    tell(reply.hasError ? PayState::Failed : PayState::Paid);
}
