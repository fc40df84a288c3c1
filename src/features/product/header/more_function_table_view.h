#pragma once

#include "shell/tab_bar_controller.h"

// The "more" menu below a button of the navigation bar: shortcuts to three tabs.
void showMoreFunctions(const ui::View &barButton, Action<Tab> didSelect);
