/*
 * Puts the login on the screen and hands its outcome to everybody who waits for it. presentLogin()
 * makes a list of listeners that the screen's completion carries, and endLogin() empties it and
 * tells them. When a login ends without success but somebody may be logged in all the same,
 * askWhoIsLoggedIn() can open a second list, which loginWasChecked() closes. Ends of both kinds
 * raise one counter, so shareLogin() can join a login that shows, a check under way, or one that
 * has ended since the caller noted the count.
 */
#include "shell/login_presenter.h"

#include "base/notices.h"
#include "core/session/user_info.h"
#include "kit/waiting/unanswered.h"
#include "shell/app_notices.h"
#include "shell/current_customer.h"
#include "shell/navigation_controller.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"

namespace {

using LoginListeners = QList<Action<bool>>;

std::weak_ptr<LoginListeners> listenersOfShownLogin; // The login's completion holds them.
std::optional<LoginListeners> futureGuests; // They wait for loginWasChecked(). None if nothing is being checked.
enum class Outcome { GivenUp, LoggedIn, OnlyChecked, Unanswered }; // The last two are those of checks.
int endedLogins = 0; // And checks.
Outcome lastOutcome = Outcome::GivenUp;

}

static Ref<ui::ViewController> makeLogin(const Action<bool> &completion)
{
    if (VLUserInfo::sharedUserInfo().h5LoginStatus == 1)
        return screens().webLogin(completion);
    return make<VLNavigationController>(screens().nativeLogin(completion));
}

bool VLUIUtils::isLogin()
{
    return VLUserInfo::sharedUserInfo().isUserLogin();
}

static void tell(const LoginListeners &listeners, bool isLoggedIn)
{
    for (const Action<bool> &listener : listeners)
        listener(isLoggedIn);
}

static void noteOutcome(Outcome outcome)
{
    ++endedLogins;
    lastOutcome = outcome;
}

static void endLogin(const std::shared_ptr<LoginListeners> &listeners, bool isLoggedIn)
{
    // A login that never got onto the screen isn't the shown one, so its end neither counts nor
    // hides a login that does show. The reset comes before the listeners are told: one that asks
    // isLoginShown() must get false.
    if (listeners == listenersOfShownLogin.lock()) {
        listenersOfShownLogin.reset();
        noteOutcome(isLoggedIn ? Outcome::LoggedIn : Outcome::GivenUp);
    }
    const bool isByPage = VLUserInfo::sharedUserInfo().h5LoginStatus == 1; // Whose answer only the page hears.
    // Asked before the listeners hear of the failure, so that one which then calls
    // whenLoginIsChecked() can already be made to wait.
    if (!isLoggedIn && (VLUIUtils::isLogin() || isByPage || CurrentCustomer::shared().isInDoubt()))
        VLUIUtils::askWhoIsLoggedIn();
    // The list is emptied first, so a second call of the completion tells nobody again.
    tell(std::exchange(*listeners, {}), isLoggedIn);
}

void VLUIUtils::askWhoIsLoggedIn()
{
    // A list that exists is kept, since those in it still wait for the answer. The notice below
    // goes out for a guest, too.
    if (!futureGuests && !CurrentCustomer::shared().id().isEmpty())
        futureGuests.emplace();
    notify(AppNotice::loginIsUncertain);
}

bool VLUIUtils::isLoginBeingChecked()
{
    return futureGuests && !isLoginShown();
}

void VLUIUtils::whenLoginIsChecked(const Action<> &then)
{
    if (futureGuests)
        futureGuests->append(Action<bool>::unowned([then](bool) { then(); }));
    else
        then();
}

void VLUIUtils::loginWasChecked(bool isAnswered)
{
    if (!futureGuests)
        return;
    // Taken out before anyone is told, so a listener that asks again starts a new list. They hear
    // true even without an answer, which lets them go on instead of giving up.
    const LoginListeners listeners = *std::exchange(futureGuests, std::nullopt);
    noteOutcome(isAnswered ? Outcome::OnlyChecked : Outcome::Unanswered);
    tell(listeners, true);
}

static void presentLogin(ui::ViewController *root, Action<> success, Action<> failed)
{
    const auto listeners = std::make_shared<LoginListeners>();
    listeners->append(Action<bool>::unowned([success, failed](bool isLoggedIn) { (isLoggedIn ? success : failed)(); }));
    const auto completion = Action<bool>::unowned([listeners](bool isLoggedIn) { endLogin(listeners, isLoggedIn); });
    // Both ways of failing, no free root and a refused present(), end in the same completion. It
    // is posted, so it doesn't run inside this call.
    const auto login = root && !root->presented() ? makeLogin(completion) : nullptr;
    if (login && root->present(login))
        listenersOfShownLogin = listeners;
    else
        onMainThread([completion] { completion(false); });
}

void VLUIUtils::showloginViewControllerSuccess(Action<> success, Action<> failed)
{
    presentLogin(VLTabBarController::current(), std::move(success), std::move(failed));
}

void VLUIUtils::showloginViewControllerSuccess(Action<> success, Action<> failed, ui::ViewController &root)
{
    presentLogin(&root, std::move(success), std::move(failed));
}

void VLUIUtils::whenLoggedIn(const Action<> &then)
{
    if (isLogin())
        then();
    else
        showloginViewControllerSuccess(then);
}

void VLUIUtils::logInOrLeave(ui::ViewController &screen, Action<> then)
{
    showloginViewControllerSuccess(std::move(then), { &screen, [&screen] { screen.leave(); } });
}

bool VLUIUtils::isLoginShown()
{
    return !listenersOfShownLogin.expired();
}

int VLUIUtils::endedLoginCount()
{
    return endedLogins;
}

bool VLUIUtils::hasLoginToShare(int endedBefore)
{
    return isLoginShown() || isLoginBeingChecked() || endedLogins != endedBefore;
}

bool VLUIUtils::hasOnlyCheckToShare(int endedBefore)
{
    return isLoginBeingChecked()
        || (!isLoginShown() && endedLogins != endedBefore && lastOutcome == Outcome::OnlyChecked);
}

// A login that ends in a registration calls nobody, but somebody is logged in all the same.
static Action<bool> alwaysTold(Action<bool> done)
{
    const auto waiting = std::make_shared<Action<bool>>(std::move(done));
    // Whoever calls first takes the action out, so the drop that follows a regular answer finds
    // nothing left to tell.
    const auto tell = [waiting](bool isLoggedIn) { std::exchange(*waiting, {})(isLoggedIn); };
    const auto hope = whenDropped([tell] { tell(VLUIUtils::isLogin()); });
    return Action<bool>::unowned([tell, hope](bool isLoggedIn) { tell(isLoggedIn); });
}

void VLUIUtils::shareLogin(int endedBefore, Action<bool> done, ui::ViewController *root)
{
    done = alwaysTold(std::move(done));
    const auto telling = [done](bool isLoggedIn) { return Action<>::unowned([=] { done(isLoggedIn); }); };
    // The order matters: a login on the screen goes before a check, and an old result counts only
    // if neither is going on. With `endedBefore` 3 and endedLogins 4 the last outcome answers:
    // GivenUp gives false, the other three give true.
    if (const auto listeners = listenersOfShownLogin.lock())
        listeners->append(done);
    else if (futureGuests)
        futureGuests->append(done);
    else if (endedLogins != endedBefore)
        onMainThread([done, goesOn = lastOutcome != Outcome::GivenUp] { done(goesOn); });
    else
        presentLogin(root ? root : VLTabBarController::current(), telling(true), telling(false));
}
