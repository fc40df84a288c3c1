/*
 * Builds the five tabs and keeps the tab bar, its cart count and the screens' heights in step. The
 * constructor installs a hook through which appearing screens pass; for a screen directly in a
 * tab's stack it shows or hides the bar as that screen last asked. A tap runs shouldSelect, then
 * didSelect, which logs the screen that shouldSelect noted. The VLUIUtils functions reach the same
 * object through a weak pointer, so they can be called when there is none.
 */
#include "shell/tab_bar_controller.h"

#include "base/notices.h"
#include "core/logs/logger.h"
#include "core/logs/user_operate_log.h"
#include "kit/tab_bar_flag.h"
#include "shell/cart_badge.h"
#include "shell/current_customer.h"
#include "shell/navigation_controller.h"
#include "shell/screens.h"
#include "ui/views/image_view.h"

// In the order of Tab, whose values serve as indexes here and into the screens.
static constexpr const char *TabNames[] = { "首页", "搜索", "分类", "购物车", "我的Velora" };
static constexpr int TabCount = std::size(TabNames);
static constexpr double LowestScreenTop = 64; // A screen that begins further down doesn't reach the tab bar's room.
static constexpr double HiddenBarDistance = 50;

static Weak<VLTabBarController> currentTabs;

VLTabBarController *VLTabBarController::current()
{
    return currentTabs.get();
}

VLTabBarController::VLTabBarController()
    : cartCountLbl_(make<CartBadge>())
{
    // First, because the hook and the helpers below find the tabs through it.
    currentTabs = this;
    CurrentCustomer::shared(); // It hears of a new customer before the screens do.
    VLNavigationController::styleTitles();
    // Installed before the tabs are made, so their first screens pass through it too.
    setAppearHook(screenWillAppear);
    FunctionStack::setTopScreenFinder(VLUIUtils::topScreen);

    const Screens &all = ::screens();
    QList<Ref<ui::ViewController>> tabs;
    // Must follow the order of Tab: tab() and select() turn its values into positions.
    for (const auto &root : { all.home(), all.search(), all.categories(), all.cart(), all.account() })
        tabs.append(make<VLNavigationController>(root));
    setScreens(tabs);
}

VLTabBarController::~VLTabBarController() = default;

void VLTabBarController::viewDidLoad()
{
    for (int index = 0; index < TabCount; ++index) {
        // Tab 0 gets "icon01" and, when selected, "icon01_s".
        const QString icon = QString("icon0%1").arg(index + 1);
        setTab(index, icon, QString(icon + "_s"), { 0, 7, 0, -7 });
    }
    tabBar().add(cartCountLbl_);
}

ui::NavigationController &VLTabBarController::tab(Tab tab) const
{
    return *as<ui::NavigationController>(screens().at(int(tab)));
}

void VLTabBarController::setCartBadge(const QString &count, ui::Animated animated)
{
    // Compared before showOnAll runs, since that changes the text getCartBadge reads. Zero or an
    // unchanged count doesn't pulse.
    const bool isNews = integerOf(count) != 0 && count != getCartBadge();
    CartBadge::showOnAll(count);
    // Worked out anew each time from the current width: at 320 the badge's x is 3.68 * 64 =
    // 235.52.
    cartCountLbl_->setPosition({ (int(Tab::Cart) + 0.68) * view().width() / TabCount, 12 });
    if (isNews && animated == ui::Animated::Yes)
        ui::play(*cartCountLbl_, "pulse", { .property = ui::Property::Scale, .values = { 1, 1.4, 1 }, .seconds = 0.5 });
}

QString VLTabBarController::getCartBadge() const
{
    return cartCountLbl_->text();
}

void VLTabBarController::screenWillAppear(ui::ViewController &screen)
{
    CurrentCustomer::shared().remember();
    // Containers, modal flows and screens inside other screens have no say in the tab bar.
    auto *const stack = dynamic_cast<ui::NavigationController *>(screen.parent());
    if (current() && stack && stack->parent() == current() && stack->screens().contains(Ref(&screen))
        && screen.view().y() <= LowestScreenTop)
        current()->setTabBarHidden(screen, hidesTabBarWhenViewWillAppear(screen));
}

// The wish is stored first, so the screen gets the same bar when it next appears. With a view 568
// high and a bar of 49, a shown bar stands at 519 and the screen ends there; hidden, the screen
// ends at 568 and the bar waits at 618.
void VLTabBarController::setTabBarHidden(ui::ViewController &screen, bool hidden)
{
    setHidesTabBarWhenViewWillAppear(screen, hidden);
    const double bottom = view().height() - (hidden ? 0 : tabBar().height());
    screen.view().setHeight(bottom - screen.view().y());
    tabBar().setY(hidden ? bottom + HiddenBarDistance : bottom);
}

void VLTabBarController::fadeTabBarAway(double seconds)
{
    // The copy stays behind and fades, so the real bar can be moved at once.
    const auto ghost = make<ui::ImageView>(tabBar().frame(), tabBar().snapshot());
    view().add(ghost);
    ui::animate(seconds, [&] { ghost->setAlpha(0); }, { .done = { ghost.get(), &ui::View::removeFromSuperview } });
}

bool VLTabBarController::shouldSelect(int index)
{
    // selected() is still the old tab here, which is why the left screen is noted now and not in
    // didSelect.
    const auto stack = tab(Tab(selected())).screens();
    leftRoot_ = stack.first();
    // A second tap on the home tab sends the notice only at its first screen. Deeper down, and on
    // the other tabs, it goes back to the first screen.
    if (Tab(index) == Tab::Home && selected() == index && stack.size() == 1)
        notify(homeTappedAgainNotice);
    else if (selected() == index)
        tab(Tab(index)).popToRoot();
    return true;
}

void VLTabBarController::didSelect(int index)
{
    UserOperateLog::addLogWithSource(
        LogPage::TabBar, LogEvent::SelectTab, QString("tab=") + TabNames[index], leftRoot_.get());
}

namespace VLUIUtils {

ui::NavigationController *selectedTab()
{
    const VLTabBarController *const tabs = VLTabBarController::current();
    return tabs ? dynamic_cast<ui::NavigationController *>(tabs->selectedScreen()) : nullptr;
}

ui::ViewController *topScreen()
{
    return selectedTab() ? selectedTab()->top() : nullptr;
}

// Asks through viewIfLoaded, so that the question doesn't itself load a view.
bool isInFront(const ui::View &view)
{
    const ui::ViewController *const top = topScreen();
    return top && top->viewIfLoaded() && view.isInside(*top->viewIfLoaded()) && !top->presented();
}

void tabBarSelectIndex(Tab tab, Stack stack, ui::Animated animated)
{
    VLTabBarController *const tabs = VLTabBarController::current();
    if (!tabs)
        return;
    tabs->select(int(tab));
    if (stack == Stack::PopToRoot)
        tabs->tab(tab).popToRoot(animated);
}

void setCartBadge(const QString &count)
{
    // Null text for "0" and for negative counts, which is how the badge disappears.
    if (VLTabBarController *const tabs = VLTabBarController::current())
        tabs->setCartBadge(integerOf(count) < 1 ? QString() : count);
}

void addProductsToCart(const QString &added)
{
    constexpr qint64 Plenty = 1'000'000; // The count may come from a server.
    // The bound keeps the sum from overflowing. Badge "2" and added "3" give "5".
    if (const VLTabBarController *const tabs = VLTabBarController::current())
        setCartBadge(QString::number(integerOf(tabs->getCartBadge()) + std::clamp(integerOf(added), -Plenty, Plenty)));
}

}
