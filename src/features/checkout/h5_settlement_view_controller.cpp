#include "features/checkout/h5_settlement_view_controller.h"

#include "base/clock.h"
#include "base/notices.h"
#include "base/text.h"
#include "core/request/identity.h"
#include "core/request/service_call.h"
#include "core/session/user_info.h"
#include "core/support/links.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "net/cookies.h"
#include "services/content/ads_center.h"
#include "shell/app_notices.h"
#include "shell/cart_count.h"
#include "shell/links/router.h"
#include "shell/links/share_link.h"
#include "shell/login_presenter.h"
#include "shell/tab_bar_controller.h"
#include "ui/screens/navigation_controller.h"

static QString sentEvenIfEmpty(const QString &value)
{
    return value.isNull() ? "" : value;
}

static QString pageAddress(const QString &shopId)
{
    constexpr auto Action = "get_order_flow";
    const QString permanentId = Client::permanentId().size() < 2 ? "" : Client::permanentId();
    const QString token = sentEvenIfEmpty(VLUserInfo::sharedUserInfo().tokenId);
    const qint64 timestamp = Client::timestamp();
    const QByteArray query = formBody({ { "user_client", Client::kind() }, { "client_version", Client::version() },
        { "action", Action }, { "union_id", Client::channel() }, { "permanent_id", permanentId }, { "shop_id", shopId },
        { "token", token }, { "time_code", Client::timeCode(Action, timestamp, token) }, { "timestamp", timestamp },
        { "udid", Utilities::vlUniqueIdentifier() } });

    // The clock's reading keeps every cache from answering.
    return Client::prefix(Prefix::Checkout) + '?' + query
        + escapeAddress(VLAdsCenter::sharedInstance().calculateString()) + '&'
        + QString::number(Clock::date().toMSecsSinceEpoch() / 1000.0, 'f', 6);
}

static QString checkoutHost()
{
    return VLFunction::hostOf(Client::prefix(Prefix::Checkout));
}

// Secure pages of others get a screen of their own.
static bool staysInPage(const QString &url)
{
    return url.startsWith("http://") || VLFunction::isWebAddressOn({ checkoutHost() }, url);
}

// What the page wants said when it ends.
static void sayNewsIn(const QString &link)
{
    if (const QString message = unescape(VLFunction::getProperty("errorMsg", link)); !message.isEmpty())
        VLToast::showToast(message);
}

H5SettlementViewController::H5SettlementViewController(const QString &shopId)
    : shopId_(shopId.isEmpty() ? AllShops : shopId)
{
    setTitle("订单结算");
    setHidesTabBarWhenViewWillAppear(*this);
    net::Cookies::clear(); // Those of earlier pages may belong to another customer.
}

void H5SettlementViewController::viewDidLoad()
{
    checkoutWebView_->setUp({ .hosts = { checkoutHost() },
        .retry = { this, &H5SettlementViewController::loadHtml5CheckoutWebView },
        .doubt = { this, &H5SettlementViewController::tellOfDoubt },
        .showsBar = true });
    checkoutWebView_->setDelegate(this);
    checkoutWebView_->fill(*this);
    observe(AppNotice::customerHasGone, { this, [this] { hasEnded_ = true; } });
    observe(AppNotice::customerDidChange, { this, [this] { hasNewLogin_ = VLUIUtils::isLogin(); } });
    observe(AppNotice::weChatDidShare, { this, &H5SettlementViewController::onReceiveWeixinShareResult });
    loadHtml5CheckoutWebView();
}

// A swipe leaves past the page, and a link covers it. Only its own way back knows whether an order is on its way, which
// may be placed before anybody sees the page again.
void H5SettlementViewController::viewWillDisappear()
{
    constexpr double AnswerSeconds = 2;
    if (checkoutWebView_->hasPage())
        CartCount::shared().cartDidChange(); // The page doesn't say that it has placed an order.
    if (hasEnded_)
        return;
    const Ref<PageFrame> page = checkoutWebView_;
    page->page().run("document.querySelector('a[aria-keyshortcuts~=Escape]')?.getAttribute('href') ?? ''",
        Action<const QString &>::unowned([](const QString &wayBack) {
            if (wayBack.startsWith(OwnScheme))
                sayNewsIn(wayBack);
        }));
    after(AnswerSeconds, Action<>::unowned([page] {})); // It answers only while it lives.
}

void H5SettlementViewController::loadHtml5CheckoutWebView()
{
    hasNewLogin_ = false;
    checkoutWebView_->load({ pageAddress(shopId_) });
}

// Below another screen its last wish waits, as it may lead to paying. One that has been granted doesn't come back
// though: a page that repeats it would put the same screen over itself for ever.
bool H5SettlementViewController::shouldLoad(ui::WebPage &page, const QString &url, bool)
{
    if (staysInPage(url))
        return true;
    if (VLUIUtils::isInFront(page) || url != wish_)
        isGranted_ = false;
    wish_ = url;
    grantWish();
    return false;
}

void H5SettlementViewController::viewDidAppear()
{
    after(0, { this, &H5SettlementViewController::grantWish }); // What was presented has only just gone.
}

void H5SettlementViewController::grantWish()
{
    if (VLUIUtils::isInFront(view()) && !std::exchange(isGranted_, true))
        follow(wish_);
}

void H5SettlementViewController::follow(const QString &link)
{
    const QString scheme = link.section(':', 0, 0);
    if (scheme == OwnScheme) {
        pageDidEnd(link);
    } else if (scheme == "share") {
        share(link);
    } else if (scheme == "login") {
        const Action<> load { this, &H5SettlementViewController::loadHtml5CheckoutWebView };
        hasNewLogin_ ? load() : VLUIUtils::logInOrLeave(*this, load);
    } else {
        VLUIUtils::actionForLinkURL(link, {}, LogPage::WebCheckout);
    }
}

void H5SettlementViewController::pageDidEnd(const QString &link)
{
    if (VLFunction::getProperty("errorCode", link).isNull())
        return;
    hasEnded_ = true;
    sayNewsIn(link);
    leave();
}

void H5SettlementViewController::tellOfDoubt()
{
    CartCount::shared().cartDidChange();
    VLAlertView::callAlertWhenFree({}, "结算页面中断了。如果您刚才提交了订单，请先到“我的订单”查看，不要重复下单。",
        { "查看订单", Action<>::unowned([] { VLUIUtils::actionForLinkURL("myorder://"); }) }, { { "知道了" } });
}

void H5SettlementViewController::share(const QString &link)
{
    const auto value = [&](const char *key) { return unescape(VLFunction::getProperty(key, link)); };
    isSharing_ = true;
    // The page counts the services from 1.
    offerWithIcon({ .title = value("title"), .link = value("link"), .type = int(integerOf(value("channel"))) - 1 },
        value("icon"));
}

void H5SettlementViewController::onReceiveWeixinShareResult()
{
    if (std::exchange(isSharing_, false))
        checkoutWebView_->page().run("shareReturnHandler()");
}
