#pragma once

class QPoint;
class QWidget;

namespace ui::desktop {

// Drives by hand what a computer lacks: network states, pushes, links from other apps, shaking. Returns at once.
void showDeviceMenu(QWidget &window, QPoint onDesktop);

}
