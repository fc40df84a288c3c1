#pragma once

#include "ui/screens/view_controller.h"

// Whether the tab bar shows is a matter of each screen, not of the push that brought it.
// The shell looks at this before every viewWillAppear().
struct TabBarFlag {
    bool hides = false;
};

inline void setHidesTabBarWhenViewWillAppear(ui::ViewController &screen, bool hides = true)
{
    screen.attached<TabBarFlag>().hides = hides;
}

inline bool hidesTabBarWhenViewWillAppear(ui::ViewController &screen)
{
    return screen.attached<TabBarFlag>().hides;
}
