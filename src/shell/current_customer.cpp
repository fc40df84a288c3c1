/*
 * Tracks whose session the client shows and clears away what belongs to a customer once he has
 * gone. A change of customer ends in changeHands(), which compares the former id with the
 * session's, announces the departure and closes personal screens. A lapsed login with nothing
 * personal open merely marks him as away, and the clearing up waits for changeHands(). `turn_`
 * goes up once for each departure, at the lapse or at the change.
 */
#include "shell/current_customer.h"

#include "base/notices.h"
#include "base/user_defaults.h"
#include "core/session/user_info.h"
#include "kit/dialogs/dialog.h"
#include "kit/panels/slide_layer.h"
#include "shell/app_notices.h"
#include "shell/tab_bar_controller.h"
#include "ui/views/window.h"

static constexpr auto LastIdKey = "last customer";

static QString loggedInCustomer()
{
    const VLUserInfo &session = VLUserInfo::sharedUserInfo();
    return session.isUserLogin() ? session.custId : QString();
}

// A stack is as personal as what it shows.
static bool isForAnybody(ui::ViewController &screen)
{
    // One personal screen makes the whole stack personal.
    const auto *const stack = dynamic_cast<ui::NavigationController *>(&screen);
    if (stack)
        return std::ranges::all_of(stack->screens(), [](const auto &each) { return isForAnybody(*each); });
    return dynamic_cast<ForAnybody *>(&screen);
}

// The first screen of a tab stays, and empties itself.
static QList<Ref<ui::ViewController>> personalScreensIn(const ui::NavigationController &tab)
{
    // Relies on a tab having at least its first screen.
    QList<Ref<ui::ViewController>> screens = tab.screens().sliced(1);
    screens.removeIf([](const auto &screen) { return isForAnybody(*screen); });
    return screens;
}

static bool isPersonal(const VLSlideLayer &panel)
{
    // A panel with a bare page counts as personal without asking the page; one with neither stack
    // nor page doesn't.
    return panel.slipNav() ? !isForAnybody(*panel.slipNav()) : bool(panel.slipPage());
}

// Whoever presents the lowest personal screen. Null if there is none.
static ui::ViewController *presenterOfPersonalScreen(ui::ViewController &tabs)
{
    // If the tabs present A, which is for anybody, and A presents a personal B, the result is A:
    // dismissing from there closes B and keeps A.
    ui::ViewController *presenter = &tabs;
    while (presenter->presented() && isForAnybody(*presenter->presented()))
        presenter = presenter->presented();
    return presenter->presented() ? presenter : nullptr;
}

static bool isPersonalScreenOpen()
{
    VLTabBarController *const tabs = VLTabBarController::current();
    const auto hasPersonalScreen
        = [](const auto &tab) { return !personalScreensIn(*as<ui::NavigationController>(tab)).isEmpty(); };
    return isPersonal(VLSlideLayer::sharedLayer()) || isPersonal(VLSlideLayer::upperLayer())
        || (tabs && (presenterOfPersonalScreen(*tabs) || std::ranges::any_of(tabs->screens(), hasPersonalScreen)));
}

static void dropPersonalThings()
{
    VLSlideLayer::upperLayer().closeSlideLayer();
    VLSlideLayer::sharedLayer().closeSlideLayer();
    VLTabBarController *const tabs = VLTabBarController::current();
    if (!tabs)
        return;
    for (const auto &each : tabs->screens()) {
        const auto tab = as<ui::NavigationController>(each);
        // Works on a copy of the list, as the stack shrinks meanwhile. Going upwards, covered
        // screens are taken out from below, and a personal one on top is popped.
        for (const auto &screen : personalScreensIn(*tab))
            screen == tab->top() ? tab->pop(ui::Animated::No) : tab->removeCovered(*screen);
    }
    // What lies over it goes, too: also a login, which still reports, but no longer to that screen.
    if (ui::ViewController *const presenter = presenterOfPersonalScreen(*tabs))
        presenter->dismiss(ui::Animated::No);
}

CurrentCustomer &CurrentCustomer::shared()
{
    return singleInstance<CurrentCustomer>();
}

CurrentCustomer::CurrentCustomer()
    : id_(loggedInCustomer())
    , lastId_(UserDefaults::value(LastIdKey).text())
{
    observe(AppNotice::customerDidChange, { this, &CurrentCustomer::changeHands });
    observe(AppNotice::loginHasLapsed, { this, &CurrentCustomer::loginDidLapse });
}

void CurrentCustomer::remember()
{
    // Fills in a customer when none is known, but never replaces one: that is for changeHands(),
    // which needs the former id.
    if (id_.isEmpty())
        id_ = loggedInCustomer();
}

void CurrentCustomer::loginDidLapse()
{
    // With something personal open, nothing is marked, so that changeHands() will still close it.
    // `id_` stays as it is, to recognise him if he returns.
    if (isAway_ || isPersonalScreenOpen())
        return;
    isAway_ = true;
    ++turn_;
}

void CurrentCustomer::endDoubt(std::optional<bool> isAnybodyLoggedIn)
{
    // Without an answer, the doubt noted earlier decides. Hands change only if the session has no
    // customer either.
    if (isAnybodyLoggedIn.value_or(isInDoubt_) && loggedInCustomer().isEmpty())
        changeHands();
    isInDoubt_ = false;
}

void CurrentCustomer::changeHands()
{
    isInDoubt_ = false;
    const QString former = std::exchange(id_, loggedInCustomer());
    // A guest is stored as "0", which differs from the empty text of a client that has stored
    // nothing.
    lastId_ = id_.isEmpty() ? "0" : id_;
    UserDefaults::set(LastIdKey, lastId_);
    const bool wasAway = std::exchange(isAway_, false);
    // A guest who logs in, or the same customer coming back, leaves nothing to clear.
    if (former.isEmpty() || former == id_)
        return;
    // loginDidLapse() has already counted the departure of one who was away.
    if (!wasAway)
        ++turn_;
    notify(AppNotice::customerHasGone);
    Dialog::closeAll(); // They may have come before he was away.
    // He was marked away with no personal screen open, so what is open now came later and stays.
    if (!wasAway)
        dropPersonalThings();
}
