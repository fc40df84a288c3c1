#pragma once

void fillScreens(); // Tells screens() how to make each screen that Velora has.
