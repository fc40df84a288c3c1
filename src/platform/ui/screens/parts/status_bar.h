#pragma once

namespace ui::StatusBar {

void install(); // At the launch. Until then the stage has none, whatever is set.

}
