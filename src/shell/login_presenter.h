#pragma once

#include "base/action.h"

namespace ui {
class ViewController;
}

namespace VLUIUtils {

bool isLogin();

// Lays the login over everything. One of the two actions runs, once, and never inside this call.
// A login that can't be shown now, because another screen is presented or still leaving, counts as given up.
void showloginViewControllerSuccess(Action<> success, Action<> failed = {});

// The same over a screen that is presented itself, such as an editor.
void showloginViewControllerSuccess(Action<> success, Action<> failed, ui::ViewController &root);

// At once for a customer who is logged in, otherwise after the login. Never, if that is given up.
void whenLoggedIn(const Action<> &then);

// For a screen that has nothing to show to a guest, also when the server has forgotten the login: giving up leaves it.
void logInOrLeave(ui::ViewController &screen, Action<> then);

bool isLoginShown();

// Several requests meet the same lapsed session, one after the other, and one login must do for all of them.
int endedLoginCount();
// Gives the outcome of the login that shows, or of one that has ended since the count was `endedBefore`. Only if there
// is neither does it show one, over `root` as above. `done` never runs inside this call.
void shareLogin(int endedBefore, Action<bool /*isLoggedIn*/> done, ui::ViewController *root = nullptr);
bool hasLoginToShare(int endedBefore);
// Whether that is only a check of who is logged in, as below, and not one without an answer. A request goes out again
// after it, and may then bring a login: nobody has asked for one yet.
bool hasOnlyCheckToShare(int endedBefore);

// After a login that was given up. The shop may have taken it all the same, and takes nobody for a guest before the
// client has asked who is logged in. So what it refuses until then waits like for a login. For a guest nothing waits:
// what he has begun is for anybody.
void askWhoIsLoggedIn();
bool isLoginBeingChecked(); // And no login shows that would end this.
void whenLoginIsChecked(const Action<> &then); // At once, unless that question is under way.
void loginWasChecked(
    bool isAnswered); // From the application, once what AppNotice::loginIsUncertain asks for has ended.

}
