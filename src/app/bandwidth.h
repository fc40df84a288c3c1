#pragma once

void checkBandwidth(); // Small pictures on a mobile network, unless the customer has said no; and tells them so.
void showNetStatus(); // Says in the status bar what network there is.
