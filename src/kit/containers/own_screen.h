#pragma once

#include "ui/screens/navigation_controller.h"

// For a screen that closes after a reply or a delay: takes it off its stack, also when another lies on it by then.
inline void closeOwnScreen(ui::ViewController &screen, ui::Animated animated = ui::Animated::Yes)
{
    ui::NavigationController *const stack = screen.navigationController();
    if (stack && stack->top() != &screen)
        stack->removeCovered(screen);
    else
        screen.leave(animated);
}
