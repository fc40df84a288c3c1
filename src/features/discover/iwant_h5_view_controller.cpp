/*
 * Runs the shop's page of posts in a web view and decides what becomes of the links it follows.
 * shouldLoad first asks wishIn whether a link is a request to the app; such a link is never loaded
 * as a page. Other links pass through decorated, which adds who is asking to addresses of the
 * shop. If that changes the address, the navigation is stopped and the new address loaded in its
 * place.
 */
#include "features/discover/iwant_h5_view_controller.h"

#include "base/configuration.h"
#include "base/notices.h"
#include "base/text.h"
#include "core/request/identity.h"
#include "core/request/service_call.h"
#include "core/session/user_info.h"
#include "core/support/data.h"
#include "core/support/links.h"
#include "features/discover/posting/iwant_text_input_view_controller.h"
#include "kit/tab_bar_flag.h"
#include "kit/web/link_check.h"
#include "shell/app_notices.h"
#include "shell/links/router.h"
#include "shell/login_presenter.h"
#include "shell/tab_bar_controller.h"
#include "ui/screens/navigation_controller.h"

static QStringList shopsHosts()
{
    return { VLFunction::hostOf(Client::prefix(Prefix::IWant)), VLFunction::hostOf(Client::prefix(Prefix::Api)) };
}

static bool isShopsPage(const QString &address)
{
    return VLFunction::isWebAddressOn(shopsHosts(), address);
}

// The signature is that of the API: a stranger who got one for his link could act as the customer.
static bool isStrangersAction(const ui::WebPage &page, const QString &address)
{
    // All three must hold: the link names an action, the program didn't load it itself, and it
    // wasn't sent by a page on the shop's hosts.
    return VLFunction::checkStringValid(VLFunction::getQueryValueForKey("action", address))
        && page.linkSource().way != ui::LinkSource::Way::Program && !isLinkSentBy(shopsHosts(), page);
}

IWantH5ViewController::IWantH5ViewController()
    : address_(Client::prefix(Prefix::IWant))
{
    setTitle("发现");
    setHidesTabBarWhenViewWillAppear(*this);
}

void IWantH5ViewController::viewDidLoad()
{
    webView_->setUp({ .hosts = shopsHosts(), .failure = FailureCover::words({ this, [this] { leave(); } }) });
    webView_->setDelegate(this);
    webView_->fill(*this);
    webView_->load({ address_ });
    for (const char *const news : { didSendPostNotice, AppNotice::answerWasLost })
        observe(news, { &webView_->page(), &ui::WebPage::reload });
    // Starts over from address_ instead of reloading, as the page's present address may carry the
    // former customer's token. address_ is kept bare, and gets the new customer's parameters on
    // its way through shouldLoad.
    observe(AppNotice::customerDidChange, { this, [this] { webView_->page().load({ address_ }); } });
}

QString IWantH5ViewController::decorated(const QString &address)
{
    using namespace VLFunction;
    // An address with user_client has been through here already. Without this check shouldLoad
    // would find a changed address each time, and stop and reload it without end.
    if (!isShopsPage(address) || checkStringValid(getQueryValueForKey("user_client", address)))
        return address;

    const QString udid = Utilities::vlUniqueIdentifier();
    const VLUserInfo &user = VLUserInfo::sharedUserInfo();
    // A permanent id of one character or less is sent as empty text. The token goes along only
    // while h5LoginStatus is 1.
    Params params { { "user_client", Client::kind() }, { "client_version", Client::version() }, { "udid", udid },
        { "permanent_id", Client::permanentId().size() > 1 ? Client::permanentId() : QString("") },
        { "union_id", Client::channel() },
        { "token_id", user.h5LoginStatus == 1 ? unlessEmpty(user.tokenId) : QString() } };
    if (const QString action = getQueryValueForKey("action", address); checkStringValid(action)) {
        // Read once for both uses: the code is computed from this time, so the timestamp sent
        // beside it has to be the same.
        const qint64 now = Client::timestamp();
        params += Params { { "udid", udid }, { "time_code", Client::timeCode(action, now) }, { "timestamp", now } };
    }
    return withParams(address, params);
}

QString IWantH5ViewController::withShareIcon(const QString &shareLink)
{
    if (VLFunction::checkStringValid(VLFunction::getProperty("icon", shareLink)))
        return shareLink;
    const QString key = "icon=";
    const QString icon = escapeValue(Configuration::value("discover_share_icon").text());
    const qsizetype place = shareLink.indexOf(key);
    return place < 0 ? shareLink + '&' + key + icon : QString(shareLink).insert(place + key.size(), icon);
}

void IWantH5ViewController::right()
{
    VLUIUtils::actionForLinkURL("sns_publish://type=1&topic_id=84", {}, LogPage::None);
}

// What a link asks of the client. Null if it only leads to another page.
std::function<void()> IWantH5ViewController::wishIn(const QString &url)
{
    using VLUIUtils::actionForLinkURL;
    const auto from = [&](const char *scheme) { return url.mid(url.indexOf(scheme)); };

    if (url.contains("sns_publish://"))
        return [link = from("sns_publish://")] { actionForLinkURL(link, {}, LogPage::None); };
    if (url.contains("login"))
        return [] { VLUIUtils::showloginViewControllerSuccess({}); };
    if (url.contains("share://"))
        return [link = withShareIcon(from("share://"))] { actionForLinkURL(link, {}, LogPage::Discover); };
    if (url.contains("search://"))
        return [this, link = from("search://")] {
            leave(ui::Animated::No);
            actionForLinkURL(link, {}, LogPage::Discover);
        };
    if (!url.startsWith("http"))
        return [url] { actionForLinkURL(url, {}, LogPage::None); }; // Also "back://".
    return {};
}

bool IWantH5ViewController::shouldLoad(ui::WebPage &page, const QString &url, bool)
{
    if (const auto wish = wishIn(url)) {
        // The link is refused either way, but a page that isn't in front doesn't get its wish, so
        // it can't open screens over another.
        if (VLUIUtils::isInFront(page))
            wish();
        return false;
    }
    const QString address = decorated(url);
    // Comes before the load below, so the signed address isn't requested for a stranger's link.
    if (address != url && isStrangersAction(page, url))
        return false;
    // A link that stays in its frame goes on undecorated, as page.load would replace the whole
    // page.
    if (address == url || page.linkSource().staysInFrame)
        return true;
    address_ = url;
    page.load({ address });
    return false;
}
