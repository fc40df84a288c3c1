#include "shell/login_presenter.h"

#include "core/session/user_info.h"
#include "shell/navigation_controller.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"

static Ref<ui::ViewController> makeLogin(const Action<bool> &completion)
{
    if (VLUserInfo::sharedUserInfo().h5LoginStatus == 1)
        return screens().webLogin ? screens().webLogin(completion) : nullptr;
    return screens().nativeLogin ? make<VLNavigationController>(screens().nativeLogin(completion)) : nullptr;
}

bool VLUIUtils::isLogin()
{
    return VLUserInfo::sharedUserInfo().isUserLogin();
}

void VLUIUtils::showloginViewControllerSuccess(Action<> success, Action<> failed)
{
    const auto completion = Action<bool>::unowned([success, failed, isAnswered = false](bool isLoggedIn) mutable {
        if (!std::exchange(isAnswered, true))
            (isLoggedIn ? success : failed)();
    });
    VLTabBarController *const tabs = VLTabBarController::current();
    const auto login = tabs && !tabs->presented() ? makeLogin(completion) : nullptr;
    if (!login || !tabs->present(login))
        onMainThread([completion] { completion(false); });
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
