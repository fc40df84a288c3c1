/*
 * Switches to a tab and resets the one left behind, unless they are the same.
 */
#include "features/product/leave_for_tab.h"

#include "ui/screens/navigation_controller.h"

void leaveForTab(Tab tab, double popDelay)
{
    // Read before the switch, since selectedTab() then gives the new one.
    ui::NavigationController *const left = VLUIUtils::selectedTab();
    VLUIUtils::tabBarSelectIndex(tab, VLUIUtils::Stack::PopToRoot);
    if (left != VLUIUtils::selectedTab())
        after(popDelay, { left, [left] { left->popToRoot(ui::Animated::No); } });
}

void leaveForCart()
{
    leaveForTab(Tab::Cart, 0.5);
}
