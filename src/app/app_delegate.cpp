/*
 * Starts the client and reacts to what happens to it as a whole: activation, background, pushes,
 * links and notices from other parts. didLaunch() registers the observers, sends the first
 * requests and then builds the screens. Each activation asks the server about the login;
 * checkLogin() sends the question, loginDidCheck() weighs the answer, and
 * checkUserLoginStatusResult() writes it into the shared session. Replies may come late, so the
 * code cancels older requests and compares the token that was sent with the present one before it
 * believes them.
 */
#include "app/app_delegate.h"

#include "app/bandwidth.h"
#include "app/log_pages.h"
#include "app/opening/opening_view.h"
#include "app/opening/splash_picture.h"
#include "app/outside_links.h"
#include "app/pushes.h"
#include "app/screens.h"
#include "app/unlinked_screens.h"
#include "base/clock.h"
#include "base/configuration.h"
#include "base/files.h"
#include "base/notices.h"
#include "base/user_defaults.h"
#include "core/images/artwork.h"
#include "core/logs/logger.h"
#include "core/logs/user_operate_log.h"
#include "core/request/identity.h"
#include "core/session/server_time_helper.h"
#include "core/session/user_info.h"
#include "device/apps.h"
#include "features/account/address/location_address.h"
#include "features/checkout/payments.h"
#include "features/login/h5_login_view_controller.h"
#include "features/login/registration/register_vc.h"
#include "features/login/session.h"
#include "kit/dialogs/alert_view.h"
#include "kit/palette.h"
#include "kit/waiting/unanswered.h"
#include "net/reach.h"
#include "services/account/address_manager.h"
#include "services/messages/message_center.h"
#include "shell/app_notices.h"
#include "shell/cart_count.h"
#include "shell/current_customer.h"
#include "shell/login_presenter.h"
#include "shell/screens.h"
#include "shell/slider_view_controller.h"
#include "shell/tab_bar_controller.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/tint.h"
#include "ui/views/window.h"
#include "ui/web/web_apps.h"

static constexpr double OfflineNoteSeconds = 6; // Outlasts the splash.

static bool isFestival()
{
    // Both ends count, and they lie 1,296,000 seconds or fifteen days apart.
    const qint64 now = Clock::date().toSecsSinceEpoch();
    return now >= 1360339200 && now <= 1361635200; // The spring festival of 2013.
}

static void storeNetworkStatus()
{
    UserDefaults::set("current_net_work_status", int(net::reach()));
}

// Runs on each way out of the foreground: resigning, going to the background and terminating.
static void allowAdvertAgain()
{
    UserDefaults::set(HidesAdvertKey, 0);
}

static bool isAtHome()
{
    const VLTabBarController &tabs = *VLTabBarController::current();
    // The home tab must be in front with nothing pushed on it; a product page opened from there
    // doesn't count as home.
    return Tab(tabs.selected()) == Tab::Home && tabs.tab(Tab::Home).screens().size() == 1;
}

static std::optional<bool> isAnybodyLoggedIn(const VLModel &config)
{
    // Empty means that there was no answer, which differs from a no: a failed request must not end
    // a login.
    if (config.hasError)
        return {};
    return flagOf(config.dictOriginalData["login_status"].text());
}

static void countUnreadAnew()
{
    // The old count goes first, because a guest gets no new one and would keep the former
    // customer's.
    VLMessageCenter::clearAllUnreadMessageState();
    if (VLUserInfo::sharedUserInfo().isUserLogin())
        VLMessageCenter::refreshCMSUnreadCount();
}

vlDemoAppDelegate::vlDemoAppDelegate(Opening opening)
    : opening_(opening)
    , splashPicture_(make<SplashPicture>())
    , pushRegistration_(make<PushRegistration>())
    , outsideLinks_(make<OutsideLinks>())
{
    installArtwork();
    ui::setTint(Palette::red);
    ui::showWebApps();
    fillScreens();
    UserOperateLog::setPageTable(logPageOf);
}

vlDemoAppDelegate::~vlDemoAppDelegate() = default;

graphics::Image vlDemoAppDelegate::launchImage() const
{
    return SplashPicture::bundled();
}

void vlDemoAppDelegate::didLaunch()
{
    // Observers come before check() and displayMainView(), which start work that can post these
    // notices. Without a splash, openingDidEnd is already on its way when displayMainView()
    // returns.
    observe(net::reachDidChange, { this, storeNetworkStatus });
    observe(addCartNotice, { this, &vlDemoAppDelegate::addCart });
    observe(forceToUpdateNotice, { this, &vlDemoAppDelegate::forceToUpdate });
    observe(AppNotice::openingDidEnd, { &Payments::shared(), &Payments::checkWhatIsLeft });
    observe(AppNotice::customerHasGone, { this, [] { VLUIUtils::setCartBadge({}); } });
    observe(AppNotice::customerDidChange, { this, &vlDemoAppDelegate::dropFormerCustomersReplies });
    observe(AppNotice::loginHasLapsed, { &CartCount::shared(), &CartCount::recount });
    observe(AppNotice::loginIsUncertain, { this, &vlDemoAppDelegate::checkLogin });
    observe(AppNotice::customerDidChange, { this, countUnreadAnew });
    observe(AppNotice::loginHasLapsed, { this, countUnreadAnew });
    storeNetworkStatus();
    Utilities::initializationForiPhone();

    check();
    displayMainView();

    checkTimeStempForLaunch();
    VLServerTimeHelper::serverTime(); // Its first use sets it.
    VLLogger::uploadLogs();
    Files::removeUnfinished();
    Files::readAhead();
}

// These requests travel while the screens are being built.
void vlDemoAppDelegate::check()
{
    if (opening_ == Opening::Shown)
        splashPicture_->update();
    cartService_.setNeedCache(true);
    cartService_.listCart({ this, &vlDemoAppDelegate::cartDidLoad });
    UserOperateLog::upload();
    VLAddressManager::sharedManger().checkUpdate();
    LocationAddress::shared().updateAddressInfo();
}

void vlDemoAppDelegate::displayMainView()
{
    const auto tabs = make<VLTabBarController>();
    const auto slider = make<VLSliderViewController>();
    slider->setFrontViewController(tabs);
    ui::window().setBackground(Qt::black);
    ui::window().setRoot(slider);
    // The opening view lies over the finished tabs. If it is skipped, the end of the opening is
    // announced from here, or Payments would never hear that it may check what is left.
    if (opening_ == Opening::Shown)
        tabs->view().add(make<OpeningView>(tabs->view().bounds()));
    else
        onMainThread([] { notify(AppNotice::openingDidEnd); });
}

void vlDemoAppDelegate::didBecomeActive()
{
    // The exchange lets this happen at the first activation only. Later returns fetch the
    // configuration in willEnterForeground(), and only on the home screen.
    if (std::exchange(isPlainStart_, false))
        VLMessageCenter::getConfig();
    checkLogin();
}

void vlDemoAppDelegate::willResignActive()
{
    allowAdvertAgain();
}

void vlDemoAppDelegate::didEnterBackground()
{
    notify(AppNotice::didEnterBackground);
    allowAdvertAgain();
}

void vlDemoAppDelegate::willEnterForeground()
{
    checkBandwidth();
    UserOperateLog::upload();
    checkTimeStempForLaunch();
    // Sent on every return with 1 or 0, so that a client left running past the festival also
    // learns of its end.
    notify(AppNotice::festivalMode, Value::dictionary({ { "xmas", int(isFestival()) } }));
    if (isAtHome()) {
        VLMessageCenter::getConfig();
        notify(AppNotice::willReturnToHome);
    }
    notify(AppNotice::willEnterForeground);
}

void vlDemoAppDelegate::willTerminate()
{
    allowAdvertAgain();
}

void vlDemoAppDelegate::didReceivePush(const Value &payload)
{
    // Has to be cleared before the next activation, which would otherwise treat this as a plain
    // start and fetch the message configuration.
    isPlainStart_ = false;
    receivePush(payload);
}

void vlDemoAppDelegate::didReceiveLink(const QString &link, const QString &sender)
{
    isPlainStart_ = false;
    outsideLinks_->open(link, sender);
}

void vlDemoAppDelegate::didRegisterForPush(const QByteArray &token)
{
    pushRegistration_->setToken(token);
}

QStringList vlDemoAppDelegate::unlinkedScreens() const
{
    return UnlinkedScreens::names();
}

void vlDemoAppDelegate::showUnlinkedScreen(const QString &name)
{
    UnlinkedScreens::show(name);
}

// The server may answer with the demand for an update; the service posts that as a notice.
void vlDemoAppDelegate::checkTimeStempForLaunch()
{
    const auto sayIfOffline = [](const VLTimestamp &reply) {
        // Other errors pass without a word here; only a failed connection is worth a note to the
        // customer.
        if (reply.isNetworkFailure())
            ui::StatusBar::say(reply.getErrorMsg(), OfflineNoteSeconds);
    };
    timestampService_.cancelService();
    timestampService_.getTimestampForLauch({ this, sayIfOffline });
}

void vlDemoAppDelegate::checkLogin()
{
    // The token is copied when the question is sent, since a login may replace the one in the
    // session before the reply arrives.
    const auto didCheck = [this, token = VLUserInfo::sharedUserInfo().tokenId](const VLModel &reply) {
        if (!checkLoginStatusService_.isBusy()) // Else a newer question has taken its place.
            loginDidCheck(reply, token);
    };
    checkLoginStatusService_.cancelService();
    checkLoginStatusService_.getConfig(alwaysAnswered<VLModel>({ this, didCheck }));
}

void vlDemoAppDelegate::loginDidCheck(const VLModel &reply, const QString &token)
{
    const bool isFirst = std::exchange(isFirstCheck_, false);
    CurrentCustomer &customer = CurrentCustomer::shared();
    // Must be read before checkUserLoginStatusResult(), which may clear the very session that this
    // asks about. The comparison further down finds a lapse only because of this earlier value.
    const bool wasLoggedIn = customer.isInDoubt() || VLUIUtils::isLogin();
    checkUserLoginStatusResult(reply, token);
    if (!VLUIUtils::isLoginShown() && !outsideLinks_->isLoggingIn()) // Such a login may yet be the former customer's.
        customer.endDoubt(isAnybodyLoggedIn(reply));
    if (wasLoggedIn && !VLUIUtils::isLogin()) {
        // Only the first check of a run makes the client forget the customer; a lapse found later
        // is just announced.
        if (isFirst)
            customer.forget();
        notify(AppNotice::loginHasLapsed);
    }
    // Without its token, the server knows the client by its device, where a login may have worked unheard.
    const VLUserInfo &session = VLUserInfo::sharedUserInfo();
    // Asks once more, now without a token. That second question was sent with an empty one, so
    // this condition fails for its reply and the checks can't go round in circles.
    // loginWasChecked() waits for that reply.
    if (session.h5LoginStatus == 1 && session.tokenId.isEmpty() && !token.isEmpty())
        return checkLogin();
    // The server knows a login on this device that the client doesn't, and nobody is logging in at
    // the moment who could explain it.
    if (isAnybodyLoggedIn(reply).value_or(false) && !VLUIUtils::isLogin() && !isLoginOpen())
        logOutStranger();
    VLUIUtils::loginWasChecked(!reply.hasError);
}

// The presenter doesn't know of registrations on the account tab.
bool vlDemoAppDelegate::isLoginOpen() const
{
    // While a login is open, the server may already count somebody as logged in whom the client
    // has yet to hear of. loginDidCheck() must not log him out as a stranger, so each place where
    // a login can be in progress is asked.
    const VLTabBarController &tabs = *VLTabBarController::current();
    const auto registers = [](const auto &screen) { return bool(dynamic_cast<VLRegisterVC *>(screen.get())); };
    return VLUIUtils::isLoginShown() || outsideLinks_->isLoggingIn()
        || dynamic_cast<H5LoginAndRegisterViewController *>(tabs.presented())
        || std::ranges::any_of(tabs.tab(Tab::Account).screens(), registers);
}

void vlDemoAppDelegate::checkUserLoginStatusResult(const VLModel &reply, const QString &token)
{
    VLUserInfo &session = VLUserInfo::sharedUserInfo();
    // If the question went out with token A and the customer has since logged in with B, the reply
    // is about A and leaves the session alone.
    if (reply.hasError || session.tokenId != token) // It says nothing of a newer login.
        return;
    const Value &config = reply.dictOriginalData;
    // A session without a customer stays logged out, whatever the server says. The next step keeps
    // the two in line the other way round: without a login, the customer's id becomes "0".
    session.loginState = session.custId == "0" ? "0" : config["login_status"].text();
    if (!session.isUserLogin())
        session.custId = "0";
    // The server takes nobody for a guest who still sends the token of a login that has ended.
    if (!*isAnybodyLoggedIn(reply))
        session.tokenId = "";
    session.umtraceSwitch = config["umtrace"].text();
    session.voiceSearchSwitch = config["voice_search"].text();
    session.verifyPayPasswordSwitch = config["verify_by_paypassword"].text();
    session.saveUserInfo();
}

// A late one would undo the login, or put somebody else's count on the cart.
void vlDemoAppDelegate::dropFormerCustomersReplies()
{
    checkLoginStatusService_.cancelService();
    cartService_.cancelService();
    // The cancelled cart request will no longer set the badge, so the count is asked for again on
    // behalf of the present customer.
    CartCount::shared().recount();
}

void vlDemoAppDelegate::cartDidLoad(const VLCartInfo &cart)
{
    if (!cart.hasError)
        VLUIUtils::setCartBadge(cart.total_product_count);
}

void vlDemoAppDelegate::addCart(const Value &productId)
{
    const QString id = productId.text();
    if (id.isEmpty())
        return;
    // One entry for each product: a second request for the same id meets the Sending of the first,
    // while other products go their own way. Map entries don't move when more are added, so a
    // Sending under way keeps its address.
    Sending &addition = additions_.try_emplace(id, this).first->second;
    addition.setUp(ui::window(), { .waiting = Waiting::none(), .doubt = CartCount::Doubt });
    const auto add = [id](const CartCount::Done &done) { CartCount::shared().addItems(id, done); };
    addition.sendBy<Cart>(CartCount::thingsIn(id), {}, add);
}

void vlDemoAppDelegate::forceToUpdate()
{
    const auto openStore = [] { device::open(Configuration::value("store.client").text()); };
    // The flag is set before the alert opens and never cleared, so many replies with this demand
    // lead to one alert in a run.
    if (!std::exchange(updateAlertShowed_, true))
        VLAlertView::callAlertWhenFree(
            "升级提示", "不支持此客户端或者此版本，请进行升级！", { "确定", { this, openStore } });
}
