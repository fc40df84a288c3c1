#pragma once

// For the layer itself. Everybody else has onMainThread() and onWorkerThread().
namespace Threads {

void deliverToMainThread(); // Runs the work that waits for the main thread now.
void waitForWorkers();
bool isBusy(); // A worker works, or work waits for the main thread.

}
