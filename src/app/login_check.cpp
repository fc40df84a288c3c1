/*
 * Records in the session whether a reply was refused; after a refusal it requests a sign-out and
 * clears the session once that is answered.
 */
#include "app/login_check.h"

#include "base/notices.h"
#include "core/session/user_info.h"
#include "shell/app_notices.h"

void LoginCheck::dataDidLoad(const VLModel &reply)
{
    VLUserInfo &session = VLUserInfo::sharedUserInfo();
    session.loginState = reply.hasError ? "0" : "1";
    session.saveUserInfo();
    if (reply.hasError)
        logoutService_.signOutUser({ this, &LoginCheck::didSignOut });
}

void LoginCheck::didSignOut(const VLModel &reply)
{
    VLUserInfo &session = VLUserInfo::sharedUserInfo();
    if (session.isUserLogin()) // Somebody has logged in meanwhile.
        return;
    // Cleared even if the sign-out failed; the notice goes out just when it succeeded.
    session.clearUserInfo();
    if (!reply.hasError)
        notify(AppNotice::customerDidChange);
}
