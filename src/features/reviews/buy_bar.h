#pragma once

#include "ui/screens/view_controller.h"

// For the screens that open from a product's page and keep its buy bar, in their viewDidLoad().
// Puts the bar at the bottom, in place of the tab bar, and gives the view for all that lies above it.
ui::View &addContentAbove(const Ref<ui::View> &buyBar, ui::ViewController &screen);
