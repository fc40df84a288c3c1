#pragma once

#include <functional>

// The process: its memory, and the orderly end of the program or of a test.
namespace Program {

// Memory that the system hands out anew costs more than painting into it, and the pictures of each screen take some
// megabytes. After this call, what one screen gives back stays with the program for the next.
void keepFreedMemory();

// What must be let go of, stopped or written while Qt is still there. The steps run stage by stage.
enum class Stage { Screens, WebEngine, Network, Workers, Settings, Disk };

void atFinish(Stage stage, std::function<void()> step); // From any thread, also from an earlier step.
void finish(); // Call it before the QApplication goes.

}
