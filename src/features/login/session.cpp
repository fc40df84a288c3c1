#include "features/login/session.h"

#include "base/notices.h"
#include "core/request/outcome.h"
#include "core/session/user_info.h"
#include "kit/overlays/toast.h"
#include "kit/waiting/unanswered.h"
#include "services/account/user_service.h"
#include "shell/app_notices.h"
#include "shell/current_customer.h"
#include "shell/login_presenter.h"

static int sessionCount = 0; // Each that has begun, or been given up.

void beginSession(const VLUserModel &user, LoginType type, const QString &faceURL)
{
    ++sessionCount;
    VLUserInfo &session = VLUserInfo::sharedUserInfo();
    session.clearUserInfo();
    session.loginState = "1";
    session.custId = user.custid;
    session.nickName = user.nickname;
    session.vipType = user.viptype;
    session.email = user.email;
    session.phone = user.phone;
    session.mvlCode = user.mvl_code;
    session.tokenId = user.token_id;
    session.loginType = type == LoginType::Own ? "0" : "1";
    session.thirdFaceURLString = faceURL;
    session.saveUserInfo();
    notify(AppNotice::customerDidChange);
}

void endSession()
{
    VLUserInfo &session = VLUserInfo::sharedUserInfo();
    session.loginState = "0";
    session.custId = "0";
    session.loginType = "0";
    session.tokenId = "";
    session.saveUserInfo();
    VLKeyChain::load(Action<const SavedLogin &>::unowned([](const SavedLogin &saved) {
        if (!saved.userName.isNull())
            VLKeyChain::save({ saved.userName, "" });
    }));
    notify(AppNotice::customerDidChange);
}

namespace {

struct StrangersLogout : Object {
    VLUserService service;
    std::optional<QList<Action<>>> logins; // They wait for its end. None if it isn't under way.
};

}

void logOutStranger()
{
    StrangersLogout &logout = singleInstance<StrangersLogout>();
    if (logout.logins)
        return;
    logout.logins.emplace();
    const auto didLogOut = [&logout](const VLModel &) {
        if (VLUIUtils::isLogin()) { // By a way that doesn't wait. This may have ended that login.
            VLUIUtils::askWhoIsLoggedIn();
        } else {
            VLUserInfo::sharedUserInfo().clearUserInfo();
            notify(AppNotice::loginHasLapsed);
        }
        const QList<Action<>> logins = *std::exchange(logout.logins, std::nullopt);
        for (const Action<> &logIn : logins)
            logIn();
    };
    logout.service.signOutStranger(alwaysAnswered<VLModel>({ &logout, didLogOut }));
}

bool whenStrangerIsOut(const Action<> &then)
{
    StrangersLogout &logout = singleInstance<StrangersLogout>();
    if (!logout.logins) {
        then();
        return true;
    }
    logout.logins->append(then);
    return false;
}

// The session keeps both after a lapse. A nickname wouldn't do: another's name may read the same.
static bool isFormerCustomers(const QString &userName)
{
    const VLUserInfo &session = VLUserInfo::sharedUserInfo();
    const CurrentCustomer &customer = CurrentCustomer::shared();
    return !customer.id().isEmpty() && !customer.isInDoubt() && !userName.isEmpty()
        && (userName == session.phone || userName == session.email);
}

static void resumeSession()
{
    VLUserInfo &session = VLUserInfo::sharedUserInfo();
    session.loginState = "1";
    session.custId = CurrentCustomer::shared().id();
    session.saveUserInfo();
    notify(AppNotice::customerDidChange);
}

// One that is replaced by another may have worked all the same.
void LoginAttempt::begin(const QString &userName)
{
    doubt();
    underWay_ = sessionCount;
    isFormerCustomers_ = isFormerCustomers(userName);
}

void LoginAttempt::didEnd(const VLModel &reply)
{
    if (isOutcomeUnknown(reply))
        doubt();
    underWay_ = None;
}

void LoginAttempt::doubt()
{
    if (underWay_ == None)
        return;
    inDoubt_ = std::exchange(underWay_, None);
    areDoubtsFormerCustomers_ = areDoubtsFormerCustomers_ && isFormerCustomers_;
}

void LoginAttempt::giveUp()
{
    doubt();
    if (inDoubt_ != sessionCount)
        return;
    ++sessionCount;
    if (!areDoubtsFormerCustomers_) {
        VLUserInfo::sharedUserInfo().clearUserInfo();
        CurrentCustomer::shared().doubt();
    }
    // The screen may be on its way out. Whoever declines a login while he seems to be logged in is asked about anyway.
    onMainThread(areDoubtsFormerCustomers_ ? resumeSession : VLUIUtils::askWhoIsLoggedIn);
}

void showLoginToast(const QString &text)
{
    VLToast::showToast(text, 2.5);
}
