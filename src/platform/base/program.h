#pragma once

#include <functional>

// The orderly end of the program, or of a test.
namespace Program {

// What must be let go of, stopped or written while Qt is still there. The steps run stage by stage.
enum class Stage { Screens, WebEngine, Network, Workers, Settings, Disk };

void atFinish(Stage stage, std::function<void()> step); // From any thread, also from an earlier step.
void finish(); // Call it before the QApplication goes.

}
