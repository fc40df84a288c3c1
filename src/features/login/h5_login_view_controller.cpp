/*
 * Shows the shop's login or registration page and turns the links it follows into actions.
 * shouldLoad() catches three schemes: one closes the screen, one brings a session, and one starts
 * a login with another service. A session link leads through pageDidLogIn() to a request for the
 * account, and its reply begins the session and finishes the screen. Every way out passes through
 * finish(), which runs once and reports after the dismissal.
 */
#include "features/login/h5_login_view_controller.h"

#include "base/configuration.h"
#include "base/text.h"
#include "core/request/identity.h"
#include "core/session/user_info.h"
#include "core/support/links.h"
#include "device/apps.h"
#include "kit/dialogs/alert_view.h"
#include "kit/palette.h"
#include "kit/web/link_check.h"
#include "shell/login_presenter.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"
#include "shell/we_chat.h"
#include "ui/controls/button.h"
#include "ui/overlays/progress_overlay.h"
#include "ui/screens/navigation_controller.h"
#include "ui/touch/keys.h"
#include "ui/views/window.h"

#include <QUrl>

static QString pageAddress(const char *prefix)
{
    // The leading slash replaces the whole path of the prefix: /a/b becomes /success.html on the
    // same host.
    const QUrl success = QUrl(Client::prefix(Prefix::Login)).resolved(QUrl("/success.html"));
    // One arg() call with all values fills the places in a single pass, so a percent sign and
    // digit inside a value isn't taken for another place.
    return QString("%1?sid=%2&burl=%3&client_version=%4&udid=%5&appkey=%6")
        .arg(Client::prefix(prefix), Configuration::value("web_login.sid").text(), success.toString(),
            Client::version(), Utilities::vlUniqueIdentifier(), Configuration::value("web_login.appkey").text());
}

static QStringList loginHosts()
{
    return { VLFunction::hostOf(Client::prefix(Prefix::Login)), VLFunction::hostOf(Client::prefix(Prefix::Register)) };
}

// Split first: a nickname may hold an escaped "&sessionID=".
static QString valueIn(const QString &link, const char *key)
{
    // With nickname=a%26sessionID%3Db the split sees a single property, and only afterwards does
    // its value become a&sessionID=b.
    return unescape(VLFunction::getProperty(key, link));
}

static void loginWithWeiXin()
{
    // Returns nothing to the page. The resulting code belongs in sendWinXinAuthCode(), which opens
    // the login page again with it.
    if (WeChat::canLogIn())
        return WeChat::sendAuthRequest("snsapi_userinfo", WeChat::LoginState);
    const auto turnToWeiXinAppStore = Action<>::unowned([] { device::open(WeChat::installAddress()); });
    VLAlertView::callAlert(
        "提示", "您尚未安装微信，是否现在下载安装？", { "确定", turnToWeiXinAppStore }, { { "取消" } });
}

static void welcomeNewCustomer()
{
    if (VLUIUtils::selectedTab())
        VLUIUtils::selectedTab()->push(screens().registrationSuccess());
}

H5LoginAndRegisterViewController::H5LoginAndRegisterViewController(Type type, Action<bool> completion)
    : type_(type)
    , completion_(std::move(completion))
{
}

void H5LoginAndRegisterViewController::viewDidLoad()
{
    constexpr double Top = ui::StatusBar::Height;
    view().setBackground(Palette::white);
    view().add(webView_).setFrame(view().bounds().adjusted(0, Top, 0, 0));
    webView_->setResizing(ui::FlexibleSize);
    // The same hosts are asked about in shouldLoad(), so both go through loginHosts().
    webView_->setUp({ .hosts = loginHosts(), .retry = { this, &H5LoginAndRegisterViewController::loadPage } });
    webView_->setDelegate(this);

    auto &closeButton = view().add(make<ui::Button>(QRectF(view().width() - 48, Top, 48, 42)));
    closeButton.setImage("cart_close_icon");
    ui::Keys::setRole(closeButton, ui::Keys::Role::Cancel);
    closeButton.on(ui::Tapped, { this, [this] { finish(false); } });

    loadPage();
}

void H5LoginAndRegisterViewController::loadPage()
{
    // May run later than this method, once whenStrangerIsOut() lets it. It first takes down the
    // overlay that is put up below for that time.
    const auto load = [this] {
        stopWaiting();
        webView_->load({ pageAddress(type_ == Type::Login ? Prefix::Login : Prefix::Register) });
    };
    if (!whenStrangerIsOut({ this, load }))
        ui::ProgressOverlay::show(*webView_, "玩命加载中...");
}

void H5LoginAndRegisterViewController::stopWaiting()
{
    ui::ProgressOverlay::hideAll(*webView_);
}

void H5LoginAndRegisterViewController::sendWinXinAuthCode(const QString &code)
{
    // Without a code the page stays as it is.
    if (code.isEmpty())
        return;
    // Clears earlier overlays first, so that they don't pile up.
    stopWaiting();
    ui::ProgressOverlay::show(*webView_, "玩命加载中...");
    // Uses the login address even when the screen was opened for registering. The code is escaped,
    // as it may hold characters that would split the query.
    webView_->page().load({ pageAddress(Prefix::Login) + "&weixin_token=" + escapeValue(code) });
}

bool H5LoginAndRegisterViewController::shouldLoad(ui::WebPage &page, const QString &url, bool)
{
    const QString scheme = url.section(':', 0, 0);
    if (scheme != "loginback" && scheme != "loginsuccess" && scheme != "loginthird")
        return true;
    // Links of these schemes count only while the screen is still open and the page belongs to the
    // login hosts. They are dropped rather than loaded, since no page stands behind them.
    if (isFinished_ || !isLinkSentBy(loginHosts(), page))
        return false;

    stopWaiting();
    if (scheme == "loginback")
        finish(false);
    else if (scheme == "loginsuccess")
        pageDidLogIn(url);
    else if (valueIn(url, "type") == "weixin")
        loginWithWeiXin();
    return false;
}

void H5LoginAndRegisterViewController::pageDidLogIn(const QString &link)
{
    // From here on the server takes the client for another customer's. Until it has said whose, it is nobody's.
    VLUserInfo &session = VLUserInfo::sharedUserInfo();
    attempt_.begin();
    // Clears before the new token goes in, so that nothing of the previous customer is kept beside
    // it.
    session.clearUserInfo();
    session.tokenId = valueIn(link, "sessionID");
    session.saveUserInfo();

    // A second link may follow a failed one; without the reset, an own account could get the
    // earlier outside nickname.
    outsideUser_.reset();
    if (!valueIn(link, "type").isEmpty())
        outsideUser_ = { valueIn(link, "nickname"), valueIn(link, "headimgurl") };
    // Adds up over several links: once one has announced a registration, the welcome stays due
    // even if a retry doesn't repeat it.
    isNewCustomer_ |= flagOf(valueIn(link, "isregister"));

    // Drops the answer to an earlier link, which would belong to another token. With an empty
    // token no new request follows.
    loginService_.cancelService();
    if (!session.tokenId.isEmpty())
        loginService_.signInForH5({ this, &H5LoginAndRegisterViewController::loginDataDidLoad });
}

void H5LoginAndRegisterViewController::loginDataDidLoad(const VLUserLogin &reply)
{
    // The screen stays open, so the customer can try again on the page.
    if (reply.hasError)
        return showLoginToast(reply.getErrorMsg());

    // A copy, because the reply is const and the nickname may be replaced.
    VLUserModel user = *reply.userInfo;
    if (outsideUser_) {
        user.nickname = outsideUser_->nickname;
        beginSession(user, LoginType::Outside, outsideUser_->faceURL);
    } else {
        beginSession(user, LoginType::Own);
    }
    finish(true);
}

void H5LoginAndRegisterViewController::finish(bool isLoggedIn)
{
    // Only the first call gets past this, be it from the close button, a link, a reply or
    // makeWay().
    if (std::exchange(isFinished_, true))
        return;
    loginService_.cancelService();
    attempt_.giveUp();
    // Those who wait also hear of a completion that is dropped, so that must outlast the screen.
    const bool isWelcome = isLoggedIn && isNewCustomer_;
    const bool isRegistrationGivenUp = !isLoggedIn && type_ == Type::Register;
    // Copies its flags and takes the completion along, so it needs nothing of the screen when it
    // runs after the dismissal. Closing a registration asks who is logged in and then reports
    // false; a finished one shows the welcome instead.
    const auto report = [=, completion = std::exchange(completion_, {})] {
        if (isRegistrationGivenUp) // As after each login.
            VLUIUtils::askWhoIsLoggedIn();
        isWelcome ? welcomeNewCustomer() : completion(isLoggedIn);
    };
    dismiss(ui::Animated::Yes, Action<>::unowned(report));
}
