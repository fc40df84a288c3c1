#pragma once

#include "ui/views/view.h"

// Moves a view's position, swinging about the goal before it comes to rest.
namespace UIFactory {

void setVerticalBounceFor(ui::View &view, double toY, int bounces, double seconds);
void setHorizonBounceFor(ui::View &view, double toX, int bounces, double seconds); // Spare.

}
