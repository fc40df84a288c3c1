#include "features/checkout/h5_settlement_view_controller.h"

#include "base/clock.h"
#include "base/notices.h"
#include "base/text.h"
#include "core/request/identity.h"
#include "core/request/service_call.h"
#include "core/session/user_info.h"
#include "core/support/links.h"
#include "kit/labels/styled_labels.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "net/cookies.h"
#include "services/content/ads_center.h"
#include "shell/app_notices.h"
#include "shell/cart_count.h"
#include "shell/links/router.h"
#include "shell/links/share_link.h"
#include "shell/login_presenter.h"
#include "ui/controls/button.h"
#include "ui/controls/progress_bar.h"
#include "ui/screens/navigation_controller.h"
#include "ui/touch/keys.h"
#include "ui/views/window.h"

static constexpr double Top = ui::StatusBar::Height;
static constexpr QRectF HeaderFrame(0, Top, 320, 44);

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

// Secure pages of others get a screen of their own.
static bool staysInPage(const QString &url)
{
    return url.startsWith("http://")
        || VLFunction::isWebAddressOn({ VLFunction::hostOf(Client::prefix(Prefix::Checkout)) }, url);
}

H5SettlementViewController::H5SettlementViewController(const QString &shopId)
    : shopId_(shopId.isEmpty() ? AllShops : shopId)
    , headerView_(make<ui::View>(HeaderFrame))
    , webProgressView_(make<ui::ProgressBar>(
          QRectF(0, HeaderFrame.bottom() - ui::ProgressBar::Height, HeaderFrame.width(), ui::ProgressBar::Height)))
{
    setTitle("订单结算");
    setHidesTabBarWhenViewWillAppear(*this);
    net::Cookies::clear(); // Those of earlier pages may belong to another customer.
}

H5SettlementViewController::~H5SettlementViewController() = default;

void H5SettlementViewController::viewDidLoad()
{
    view().setBackground(Palette::white);
    view().add(checkoutWebView_).setFrame(view().bounds().adjusted(0, Top, 0, 0));
    checkoutWebView_->setResizing(ui::FlexibleSize);
    checkoutWebView_->setDelegate(this);

    view().add(headerView_).setBackground(Palette::white);
    headerView_->add(UIFactory::commonUILabelWithTitle(title(), headerView_->bounds(), Palette::ink, Qt::AlignHCenter));
    UIFactory::addLine(*headerView_, UIFactory::AtBottom);
    auto &closeButton = headerView_->add(make<ui::Button>(QRectF(0, 0, 44, 44)));
    closeButton.setImage("nav_back");
    ui::Keys::setRole(closeButton, ui::Keys::Role::Cancel);
    closeButton.on(ui::Tapped, { this, [this] { leave(); } });
    view().add(webProgressView_).setBackground(Palette::clear);

    observe(AppNotice::weChatDidShare, { this, &H5SettlementViewController::onReceiveWeixinShareResult });
    loadHtml5CheckoutWebView();
}

void H5SettlementViewController::viewWillAppear()
{
    setBarHidden(true, ui::Animated::Yes);
}

void H5SettlementViewController::viewDidAppear()
{
    if (std::exchange(wasInterrupted_, false) && !checkoutWebView_->isLoading())
        showFailure(VLLoadingView::Type::Busy);
}

void H5SettlementViewController::viewWillDisappear()
{
    wasInterrupted_ = checkoutWebView_->isLoading() && !headerView_->isHidden();
    checkoutWebView_->stop();
}

void H5SettlementViewController::loadHtml5CheckoutWebView()
{
    checkoutWebView_->load({ pageAddress(shopId_) });
}

bool H5SettlementViewController::shouldLoad(ui::WebPage &, const QString &url, bool)
{
    if (staysInPage(url))
        return true;

    const QString scheme = url.section(':', 0, 0);
    if (scheme == OwnScheme) {
        pageDidEnd(url);
    } else if (scheme == "share") {
        share(url);
    } else if (scheme == "login") {
        VLUIUtils::logInOrLeave(*this, { this, &H5SettlementViewController::loadHtml5CheckoutWebView });
    } else {
        CartCount::shared().recount(); // The page doesn't say that it has placed an order.
        VLUIUtils::actionForLinkURL(url, {}, LogPage::WebCheckout);
    }
    return false;
}

void H5SettlementViewController::pageDidEnd(const QString &link)
{
    if (VLFunction::getProperty("errorCode", link).isNull())
        return;
    if (const QString message = unescape(VLFunction::getProperty("errorMsg", link)); !message.isEmpty())
        VLToast::showToast(message);
    leave();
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
        checkoutWebView_->run("shareReturnHandler()");
}

void H5SettlementViewController::didStartLoad(ui::WebPage &)
{
    VLLoadingView::closeFromView(*checkoutWebView_);
    webProgressView_->setProgress(0);
    webProgressView_->setHidden(false);
}

void H5SettlementViewController::didLoadResources(ui::WebPage &, int finished, int started)
{
    if (started > 0)
        webProgressView_->setProgress(std::max(webProgressView_->progress(), double(finished) / started));
}

void H5SettlementViewController::didFinishLoad(ui::WebPage &page)
{
    headerView_->setHidden(true);
    ui::animate(0.3, [this] { webProgressView_->setAlpha(0); }, { .delay = 0.5 });

    // A refusal may come with a good status, too, and has no header of its own.
    page.whenDeadEnd({ this, [this] { showFailure(VLLoadingView::Type::Busy); } });
}

void H5SettlementViewController::showFailure(VLLoadingView::Type type)
{
    VLLoadingView::showView(*checkoutWebView_, type, { this, &H5SettlementViewController::loadHtml5CheckoutWebView });
    headerView_->setHidden(false); // The page's own way back is covered now.
    webProgressView_->setHidden(true);
}
