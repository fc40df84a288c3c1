/*
 * Shows an outside service's login page and catches the redirect with which it answers.
 * startOver() loads the address; shouldLoad() stops a redirect to either return address and passes
 * it on. A microblog's code goes to the engine for a token, and responds() then opens the compose
 * screen or reports the login, while the wallet's redirect names the user itself. hasAnswer_ is
 * set while an accepted answer is being dealt with, so a second one is ignored until startOver()
 * or responds() clears it.
 */
#include "shell/share/oauth2_vc.h"

#include "base/configuration.h"
#include "base/notices.h"
#include "base/text.h"
#include "core/request/identity.h"
#include "core/request/model.h"
#include "core/support/links.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/loading_view.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "kit/web/link_check.h"
#include "net/cookies.h"
#include "shell/share/share_content_vc.h"
#include "ui/screens/navigation_controller.h"

#include <QRegularExpression>
#include <QUrl>

static QString loginServerAddress()
{
    return Configuration::value("outside.login_server").text();
}

static QString walletLoginAddress()
{
    const Value wallet = Configuration::value("outside.alipay");
    const QString query = QString("partner=%1&return_url=%2/login_third_alipay/callback_alipay.php&service=%3")
                              .arg(wallet["partner"].text(), loginServerAddress(), "wap.user.common.login");
    // The digest covers the query exactly as it is sent, with the key appended, so the query can't
    // be altered after this. The address carries the digest, not the key.
    return QString("%1/gateway.do?%2&sign=%3&sign_type=MD5")
        .arg(wallet["gateway"].text(), query, Utilities::md5(query + wallet["key"].text()).toLower());
}

// "https://shop.example.evil.test" and "https://shop.example@evil.test" begin like "https://shop.example", too.
static bool liesUnder(const QString &root, const QString &url)
{
    const auto originOf = [](const QUrl &address) {
        // An address without a port gets the usual one of its scheme, so https with no port equals
        // https with port 443.
        return std::tuple(address.scheme(), address.host(), address.port(address.scheme() == "https" ? 443 : 80));
    };
    const QUrl base(root), address(url);
    // An empty host, as from a missing setting, matches nothing.
    return !base.host().isEmpty() && originOf(address) == originOf(base) && address.path().startsWith(base.path());
}

// From the query, or from behind a "#".
static QString redirectParameter(const QString &url, const QString &name)
{
    static const QRegularExpression separators("[?&#]");
    // "back?state=1#code=abc" falls into "back", "state=1" and "code=abc". A name that occurs
    // twice gives its first value, a missing one a null string.
    for (const QString &piece : url.split(separators)) {
        if (piece.startsWith(name + '='))
            return unescape(piece.sliced(name.size() + 1));
    }
    return {};
}

// The cast needs Sina and Tencent to have the same numbers in both enumerations. engine_ is made
// from service_, so service_ must stay declared before it.
VLOAuth2VC::VLOAuth2VC(OutsideAccount account)
    : service_(account == OutsideAccount::Alipay ? std::nullopt : std::optional(Weibo(account)))
    , engine_(service_ ? VLWeiBoEngine::forService(*service_) : nullptr)
{
    setTitle("登录");
    setHidesTabBarWhenViewWillAppear(*this);
}

VLOAuth2VC::VLOAuth2VC(Weibo service, const SharedItem &item, Weak<ui::ViewController> opener)
    : VLOAuth2VC(OutsideAccount(service))
{
    setTitle(service == Weibo::Sina ? "新浪微博" : "腾讯微博");
    item_ = item;
    opener_ = std::move(opener);
}

void VLOAuth2VC::viewDidLoad()
{
    view().setBackground(Palette::white);
    fillWith(view(), webView_);
    webView_->setUp({ .hosts = serviceHosts(), .retry = { this, &VLOAuth2VC::startOver } });
    webView_->setDelegate(this);
    net::Cookies::clear(); // So the service asks who it is, and the account can be switched.
    startOver();
}

void VLOAuth2VC::startOver()
{
    setAnswered(false);
    webView_->load({ startAddress() });
}

QString VLOAuth2VC::startAddress() const
{
    return engine_ ? engine_->authorizeAddress() : walletLoginAddress();
}

// Some services sign people in on another host of theirs.
QStringList VLOAuth2VC::serviceHosts() const
{
    const char *const section = !service_ ? "alipay" : service_ == Weibo::Sina ? "sina" : "tencent";
    QStringList hosts { VLFunction::hostOf(startAddress()) };
    for (const Value &host : Configuration::value(QString("outside.%1.hosts").arg(section)).elements())
        hosts.append(host.text().toLower());
    return hosts;
}

bool VLOAuth2VC::shouldLoad(ui::WebPage &page, const QString &url, bool)
{
    const bool endsWeibo = liesUnder(VLWeiBoEngine::redirectAddress(), url);
    if (!endsWeibo && !liesUnder(loginServerAddress(), url))
        return true;
    // The service may redirect again while the first answer is being dealt with; that one is
    // dropped without loading.
    if (hasAnswer_)
        return false;
    if (!isLinkSentBy(serviceHosts(), page))
        refuseAnswer();
    else if (endsWeibo)
        weiboDidRedirect(url);
    else
        walletDidRedirect(url);
    return false;
}

void VLOAuth2VC::refuseAnswer()
{
    VLAlertView::callAlert(
        {}, "无法确认授权来自该帐号服务，请重试", { "重试", { this, &VLOAuth2VC::startOver } }, { { "取消" } });
}

void VLOAuth2VC::setAnswered(bool isAnswered)
{
    hasAnswer_ = isAnswered;
    if (isAnswered) {
        webView_->conclude();
        VLLoadingView::showFromView(view());
    } else {
        VLLoadingView::closeFromView(view());
    }
}

void VLOAuth2VC::weiboDidRedirect(const QString &url)
{
    if (!engine_)
        return;
    setAnswered(true);
    engine_->getAccessTokenWithCode(redirectParameter(url, "code"), { this, &VLOAuth2VC::responds });
}

void VLOAuth2VC::walletDidRedirect(const QString &url)
{
    // For a microblog, or without a user id, the redirect is stopped and nothing else happens.
    if (const QString userId = redirectParameter(url, "user_id"); !service_ && !userId.isEmpty())
        logInAs("alipay", userId);
}

void VLOAuth2VC::responds(bool isAuthorized)
{
    setAnswered(false);
    // The customer may have left or gone on while the token was fetched. Then nothing is pushed or
    // posted.
    if (!navigationController() || navigationController()->top() != this)
        return;
    if (!isAuthorized && !webView_->hasPage()) // Asking a service that refuses unasked would never end.
        webView_->showFailure(VLModel());
    else if (!isAuthorized)
        webView_->reload();
    else if (item_)
        compose();
    else
        logInAs(service_ == Weibo::Sina ? "sina" : "qq", WeiboAccounts::shared().at(*service_).userId);
}

void VLOAuth2VC::logInAs(const char *thirdName, const QString &openId)
{
    // The loading view stays up and further redirects are ignored until the screen goes or
    // startOver() is called.
    setAnswered(true);
    notify(getThirdLoginTokenNotice, Value::dictionary({ { "third_name", thirdName }, { "openId", openId } }));
}

void VLOAuth2VC::compose()
{
    // Leaving the stack may drop the last other reference to this screen, yet opener_ is read
    // after that. The compose screen is pushed first, as only then are the other two covered.
    const Ref<VLOAuth2VC> keep = this;
    ui::NavigationController &stack = *navigationController();
    stack.push(make<VLShareContentVC>(*service_, *item_));
    stack.removeCovered(*this);
    if (opener_)
        stack.removeCovered(*opener_.get());
}
