#pragma once

#include "ui/screens/tab_bar_controller.h"

namespace ui {
class Label;
}

enum class Tab { Home, Search, Category, Cart, Account };

// The five tabs, each a VLNavigationController, and the count on the cart's.
class VLTabBarController : public ui::TabBarController {
public:
    // A notice, without data: the home tab was tapped while its first screen showed.
    static constexpr auto homeTappedAgainNotice = "home tab tapped again";

    static VLTabBarController *current(); // Null before the launch has made it.
    VLTabBarController(); // Takes the tabs' first screens from screens().
    ~VLTabBarController() override;

    ui::NavigationController &tab(Tab tab) const;

    void setCartBadge(const QString &count, ui::Animated animated = ui::Animated::Yes);
    QString getCartBadge() const; // As it reads: "0" while hidden, "99+" from 100.

    // For a screen that changes its mind while it shows. Gives it the bar's room, or takes that back.
    void setTabBarHidden(ui::ViewController &screen, bool hidden);
    void fadeTabBarAway(double seconds); // Leaves a fading picture of the bar where it now is.

private:
    static void screenWillAppear(ui::ViewController &screen);

    void viewDidLoad() override;
    bool shouldSelect(int index) override;
    void didSelect(int index) override;

    const Ref<ui::Label> cartCountLbl_;
    Weak<ui::ViewController> leftRoot_; // Of the tab from which the customer has just come.
};

// Without tabs these do nothing, or give null.
namespace VLUIUtils {

ui::NavigationController *selectedTab();
ui::ViewController *topScreen(); // Of the selected tab.
bool isInFront(const ui::View &view); // In the top screen, and nothing is presented over that.

enum class Stack { Keep, PopToRoot };
void tabBarSelectIndex(Tab tab, Stack stack = Stack::Keep, ui::Animated animated = ui::Animated::No);

void setCartBadge(const QString &count); // Below 1 there is no badge.
void addProductsToCart(const QString &added); // Raises the badge.

}
