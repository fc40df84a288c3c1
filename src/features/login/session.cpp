#include "features/login/session.h"

#include "base/notices.h"
#include "core/request/outcome.h"
#include "core/session/user_info.h"
#include "kit/overlays/toast.h"
#include "kit/waiting/unanswered.h"
#include "services/account/user_service.h"
#include "shell/app_notices.h"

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

void LoginAttempt::begin()
{
    underWay_ = sessionCount;
}

void LoginAttempt::didEnd(const VLModel &reply)
{
    if (isOutcomeUnknown(reply))
        inDoubt_ = underWay_;
    underWay_ = None;
}

void LoginAttempt::giveUp()
{
    if (underWay_ != sessionCount && inDoubt_ != sessionCount)
        return;
    ++sessionCount;
    // The shop may have taken it, and would go on serving that customer.
    const auto service = std::make_shared<VLUserService>();
    const auto didLogOut = [service](const VLModel &) { notify(AppNotice::loginHasLapsed); };
    service->signOutUser(alwaysAnswered(Action<const VLModel &>::unowned(didLogOut)));
    VLUserInfo::sharedUserInfo().clearUserInfo();
}

void showLoginToast(const QString &text)
{
    VLToast::showToast(text, 2.5);
}
