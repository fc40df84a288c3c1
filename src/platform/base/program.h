#pragma once

#include <functional>

// The process: its memory, and the orderly end of the program or of a test.
namespace Program {

// The pictures of each screen take some megabytes, and memory that the system hands out anew, page by page, can cost
// thirty times the painting. After this call the main thread's comes in large pages, and stays for the next screen.
void prepareHeap();

// What must be let go of, stopped or written while Qt is still there. The steps run stage by stage.
enum class Stage { Screens, WebEngine, Network, Workers, Settings, Disk };

void atFinish(Stage stage, std::function<void()> step); // From any thread, also from an earlier step.
void finish(); // Call it before the QApplication goes.

}
