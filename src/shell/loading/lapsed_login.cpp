/*
 * Compares the customer's number from before the login with the one after it, and sends again only
 * if they match.
 */
#include "shell/loading/lapsed_login.h"

#include "core/request/model.h"
#include "core/session/user_info.h"
#include "shell/login_presenter.h"
#include "ui/views/view.h"

bool logInAgainAfter(const VLModel &reply, const ui::View &sender, Action<> sendAgain)
{
    if (reply.errorCode != ErrorCode::LoginNeeded || !sender.isInWindow())
        return false;
    // The number is taken now, because the login may change it.
    const auto didLogIn = [sendAgain, customer = VLUserInfo::sharedUserInfo().custId] {
        if (customer == VLUserInfo::sharedUserInfo().custId)
            sendAgain();
    };
    VLUIUtils::showloginViewControllerSuccess(Action<>::unowned(didLogIn));
    return true;
}
