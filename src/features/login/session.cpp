#include "features/login/session.h"

#include "base/notices.h"
#include "core/request/outcome.h"
#include "core/session/user_info.h"
#include "kit/overlays/toast.h"
#include "shell/app_notices.h"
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
    VLUserInfo::sharedUserInfo().clearUserInfo();
    onMainThread(VLUIUtils::askWhoIsLoggedIn); // The screen may be on its way out.
}

void showLoginToast(const QString &text)
{
    VLToast::showToast(text, 2.5);
}
