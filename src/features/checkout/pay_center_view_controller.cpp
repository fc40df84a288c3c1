/*
 * Pays a bill in a web view and tells there how the payment went. restartPayment() first has open
 * wallet answers about the bill checked, and only if there are none asks the shop for a pay page.
 * That page talks back by links, which shouldLoad() catches; a link for a payment app is fetched
 * here, and the reply goes to Payments with the parameters of this screen's own request. News
 * comes by paymentDidChangeNotice, also about payments begun elsewhere. It puts up the client's
 * own page or, if only some of the orders are paid, starts again with the rest.
 */
#include "features/checkout/pay_center_view_controller.h"

#include "base/files.h"
#include "base/notices.h"
#include "base/user_defaults.h"
#include "core/support/links.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/empty_view.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"
#include "shell/we_chat.h"

static constexpr int WalletPayId = 79;
static constexpr int WeChatPayId = 82;

static QString pageFor(PayState state, const Bill &bill)
{
    const auto text
        = [](const QString &name) { return QString::fromUtf8(Files::read(Files::resource("pay/" + name))); };
    const char *const name = state == PayState::Paid ? "pay-success.html"
        : state == PayState::Failed                  ? "pay-failure.html"
                                                     : "pay-loading.html";
    // The ids go into markup, so they are escaped before the tag is added to them.
    const QString orders = bill.orderIds().join("、").toHtmlEscaped();
    return text(name)
        .replace("{{style}}", text("pay.css"))
        .replace("{{orders}}", orders.isEmpty() ? QString() : "订单 " + orders + "<br>")
        .replace("{{state}}", state == PayState::Unverified ? "unverified" : "verifying");
}

PayCenterViewController::PayCenterViewController(
    const QList<OrderAmount> &orders, PayOrderType orderType, const QString &shopID)
    : bill_ { orders, orderType, shopID }
{
    setTitle("支付中心");
    setHidesTabBarWhenViewWillAppear(*this);
}

PayCenterViewController::PayCenterViewController(PayState state, const Bill &bill)
    : PayCenterViewController(bill.orders, bill.type, bill.shopID)
{
    // With a first state viewDidLoad() shows the page about it and doesn't ask the shop for a pay
    // page.
    firstState_ = state;
}

void PayCenterViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), mainWebView_);
    mainWebView_->setDelegate(this);
    fillWith(view(), loadingIndicator_);
    loader_.setUp({ .failure = FailureCover::none(),
        .toast = LoaderOptions::Toast::Never,
        .emptyCodes = { ErrorCode::Unreadable }, // The reply is the pay page itself.
        .didFail = { this, &PayCenterViewController::payRequestDidFail } });

    // This has to come before restartPayment(): if that finds an open wallet answer, it loads
    // nothing, and the page about the check is put up by this notice alone.
    observe(paymentDidChangeNotice, { this, &PayCenterViewController::paymentDidChange });
    notify(unpaidOrdersChangeNotice);
    if (firstState_)
        show(*firstState_, bill_);
    else
        restartPayment();
}

void PayCenterViewController::show(PayState state, const Bill &bill)
{
    loader_.cancel(); // A late pay page must not cover the news.
    endAppOrder();
    mainWebView_->setUp({ .failure = shopsWords() }); // Trying again brings back this page.
    mainWebView_->loadHtml(pageFor(state, bill));
    // A later restart then asks only for what is left. Once nothing is left, the bill overlaps no
    // other, and further news passes this screen by.
    if (state == PayState::Paid)
        bill_ = bill_.without(bill);
}

void PayCenterViewController::paymentDidChange(const Value &news)
{
    const Bill other = Bill::fromOrderParams(news["orderParams"].text());
    const auto state = PayState(news["state"].integer());
    if (!bill_.overlaps(other))
        return;
    const Bill rest = bill_.without(other);
    // With A and B to pay, news that A is paid leaves B and goes on below. News that both are paid
    // leaves nothing, and a failure of A pays for nothing, so each of these gets its page.
    if (state != PayState::Paid || rest.orders.isEmpty())
        return show(state, other);

    bill_ = rest;
    if (VLUIUtils::topScreen() == this)
        VLToast::showToast(QString("订单 %1 已支付，请继续支付其余订单").arg(other.orderIds().join("、")));
    endAppOrder();
    mainWebView_->stop();
    mainWebView_->setHidden(true); // Until the next page: this one would still pay for all.
    restartPayment();
}

void PayCenterViewController::restartPayment()
{
    mainWebView_->setUp({ .failure = shopsWords(),
        .retry = { this, &PayCenterViewController::restartPayment },
        .doubt = { this, &PayCenterViewController::askWhatBecameOfIt } });
    // While an answer about these orders is being checked they may already be paid, so no pay page
    // is loaded. The outcome arrives in paymentDidChange().
    if (!Payments::shared().repeatChecksFor(bill_))
        loader_.load();
}

void PayCenterViewController::payRequestDidFail(const VLModel &failure)
{
    // paymentDidChange() may have hidden the view, and no page will come now to uncover it.
    mainWebView_->setHidden(false);
    // After a page has gone wrong, a failure that is no verdict, such as a lost network, leaves
    // open whether that page has paid. The customer is told so instead of being shown just the
    // error.
    if (isInDoubt_ && !isVerdict(failure))
        show(PayState::Unverified, bill_);
    else
        mainWebView_->showFailure(failure);
}

// By itself just once, or a page that always goes wrong would be asked for without end.
void PayCenterViewController::askWhatBecameOfIt()
{
    if (std::exchange(isInDoubt_, true))
        return show(PayState::Unverified, bill_);
    // The order matters: show() cancels the loader, so after restartPayment() it would end the new
    // request at once.
    show(PayState::Verifying, bill_);
    restartPayment();
}

void PayCenterViewController::requestPayPage()
{
    payService_.getPayInfo(
        bill_.amounts(), bill_.shopID, bill_.type, loader_.expect(this, &PayCenterViewController::getPayDidLoad));
    // Read right after the request, as the key is shared and the next pay request may replace what
    // it holds.
    orderParams_ = UserDefaults::value(lastPayOrderParamsKey).text();
}

void PayCenterViewController::getPayDidLoad(const GetPayResult &reply)
{
    // The reply may come from one host and send the page to another, and app orders are taken from
    // both. The web view gets the hosts before it loads anything from them.
    payHosts_ = { VLFunction::hostOf(reply.originalURL), VLFunction::hostOf(reply.pay_url) };
    mainWebView_->setHosts(payHosts_);
    if (!reply.isPayPage())
        loader_.reject(reply); // Which is no word about a payment.
    else if (reply.hasError)
        mainWebView_->loadHtml(reply.rawDataString, reply.originalURL);
    else
        mainWebView_->load({ reply.pay_url });
}

// The pay page may be anybody's, and may lead away only while it is in front.
bool PayCenterViewController::shouldLoad(ui::WebPage &page, const QString &url, bool)
{
    // Below another screen these would take the customer away from what is in front. The restart
    // and recheck links stay on this screen, so they aren't held back.
    const bool leadsAway
        = url.startsWith("myorder://") || url.startsWith("index://") || url.startsWith("mybenefits://");
    if (leadsAway && !VLUIUtils::isInFront(page))
        return false;
    // This test comes before those of the schemes. Such a link is never loaded as a page, even if
    // fetchAppOrder() turns it down.
    if (url.contains("type=sdk"))
        fetchAppOrder(url);
    else if (url.startsWith("myorder://"))
        showOrders();
    else if (url.startsWith("index://"))
        VLUIUtils::tabBarSelectIndex(Tab::Home, VLUIUtils::Stack::PopToRoot);
    else if (url.startsWith("mybenefits://"))
        push(screens().welfareClub());
    else if (url.startsWith("restart://") || url.startsWith("recheck://"))
        restartPayment();
    else
        return true;
    return false;
}

FailureCover PayCenterViewController::shopsWords()
{
    const Action<> showOrders { this, &PayCenterViewController::showOrders };
    const auto show = [showOrders](ui::View &host, const VLModel &failure, Action<> retry) {
        VLEmptyView::showFromView(host, "fukuan", failure.getErrorMsg(), { "重试", retry }, { "查看订单", showOrders });
        // The action that is returned takes the cover off the same host again.
        return Action<>(&host, [&host] { VLEmptyView::closeFromView(host); });
    };
    return { show };
}

void PayCenterViewController::showOrders()
{
    push(bill_.type == PayOrderType::TopUp        ? screens().topUpOrders()
            : bill_.type == PayOrderType::Lottery ? screens().ticketOrders()
                                                  : screens().myOrders());
}

void PayCenterViewController::fetchAppOrder(const QString &link)
{
    const qint64 payId = integerOf(VLFunction::valueForKeyOfURL("pay_id", link));
    // One order at a time, only from the hosts of the pay page, and only for the two apps that are
    // handled below.
    if (appOrder_ || !VLFunction::isWebAddressOn(payHosts_, link) || (payId != WalletPayId && payId != WeChatPayId))
        return;
    if (payId == WeChatPayId && !WeChat::canPay())
        return VLAlertView::callAlert({}, "您未安装微信客户端", { "确定" });

    const auto didLoad = [this, payId](const net::Response &response) {
        endAppOrder();
        if (!isOnStack()) // No app opens for a customer who is just leaving.
            return;
        const Value reply = Value::fromJson(response.body);
        if (!response.isOk() || !reply.isDictionary())
            return VLToast::showToast("抱歉，您的网络不给力哦，再试试吧~");
        // Only an explicit 0 leads on to an app. A reply without the code is dropped like one that
        // names an error.
        if (!reply["errorCode"] || reply["errorCode"].integer() != 0)
            return;
        // Payments may still open no app: if an earlier wallet answer about these orders is open,
        // it has that one checked instead.
        if (payId == WalletPayId)
            Payments::shared().payByWallet(reply["alipay_request"].text(), orderParams_);
        else
            Payments::shared().payByWeChat(reply["weixin_pay_request_result"], orderParams_);
    };
    loadingIndicator_->start();
    mainWebView_->setInteractive(false); // Another tap would open the app again.
    appOrder_ = net::send({ link }, { this, didLoad });
}

void PayCenterViewController::endAppOrder()
{
    // The empty handle is also what lets fetchAppOrder() accept the next link.
    appOrder_ = {};
    loadingIndicator_->stop();
    mainWebView_->setInteractive(true);
}
