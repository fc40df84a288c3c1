#pragma once

#include "shell/tab_bar_controller.h"

// Shows a tab's first screen. The tab that the customer leaves goes back to its own, too, after `popDelay` seconds.
void leaveForTab(Tab tab, double popDelay);
void leaveForCart();
