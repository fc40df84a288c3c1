#include "shell/current_customer.h"

#include "base/notices.h"
#include "core/session/user_info.h"
#include "kit/panels/slide_layer.h"
#include "shell/app_notices.h"
#include "shell/tab_bar_controller.h"
#include "ui/views/window.h"

static QString loggedInCustomer()
{
    const VLUserInfo &session = VLUserInfo::sharedUserInfo();
    return session.isUserLogin() ? session.custId : QString();
}

// A stack is as personal as what it shows.
static bool isForAnybody(ui::ViewController &screen)
{
    const auto *const stack = dynamic_cast<ui::NavigationController *>(&screen);
    if (stack)
        return std::ranges::all_of(stack->screens(), [](const auto &each) { return isForAnybody(*each); });
    return dynamic_cast<ForAnybody *>(&screen);
}

// The first screen of a tab stays, and empties itself.
static void dropPersonalScreens(ui::NavigationController &stack)
{
    const auto screens = stack.screens();
    for (const auto &screen : screens.sliced(1, std::max<qsizetype>(screens.size() - 2, 0))) {
        if (!isForAnybody(*screen))
            stack.removeCovered(*screen);
    }
    if (screens.size() > 1 && !isForAnybody(*screens.last()))
        stack.pop(ui::Animated::No);
}

CurrentCustomer &CurrentCustomer::shared()
{
    return singleInstance<CurrentCustomer>();
}

CurrentCustomer::CurrentCustomer()
    : id_(loggedInCustomer())
{
    observe(AppNotice::customerDidChange, { this, &CurrentCustomer::sessionDidChange });
}

void CurrentCustomer::remember()
{
    if (id_.isEmpty())
        id_ = loggedInCustomer();
}

void CurrentCustomer::sessionDidChange()
{
    const QString former = std::exchange(id_, loggedInCustomer());
    if (!former.isEmpty() && former != id_)
        changeHands();
}

void CurrentCustomer::changeHands()
{
    notify(AppNotice::customerHasGone);
    dropFormerScreens();
}

void CurrentCustomer::dropFormerScreens()
{
    VLSlideLayer::upperLayer().closeSlideLayer();
    VLSlideLayer::sharedLayer().closeSlideLayer();
    VLTabBarController *const tabs = VLTabBarController::current();
    if (!tabs)
        return;
    for (const auto &tab : tabs->screens())
        dropPersonalScreens(*as<ui::NavigationController>(tab));

    formerScreens_.clear();
    for (ui::ViewController *screen = tabs->presented(); screen; screen = screen->presented()) {
        if (isForAnybody(*screen))
            continue;
        screen->view().setHidden(true);
        formerScreens_.append(screen);
    }
    if (!formerScreens_.isEmpty() && !formerScreens_.last().get()->presented())
        dismissFormerScreens();
}

void CurrentCustomer::dismissFormerScreens()
{
    for (const auto &former : std::exchange(formerScreens_, {})) {
        if (ui::ViewController *const screen = former.get())
            screen->dismiss(ui::Animated::No);
    }
}
