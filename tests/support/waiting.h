#pragma once

#include <functional>

// How many seconds a test waits for what ought to come. Generous, for busy machines; VELORA_PATIENCE=2 makes a test
// that is meant to fail say so soon.
double patience();

// Another patience, as long as it lives: for what isn't meant to come.
class Impatience {
public:
    explicit Impatience(double seconds);
    ~Impatience();

private:
    const double usual_ = patience();
};

// Lets the program run until the condition holds. False if it never does.
[[nodiscard]] bool eventually(const std::function<bool()> &condition, double seconds = patience());

// The same for what the program does only after some seconds. They pass ten times as fast as real ones, and not faster:
// web pages and servers live in real time, and the shop refuses a client that is ten minutes ahead.
[[nodiscard]] bool inDueTime(const std::function<bool()> &condition);

// Lets the program run for a while of real time. Only for showing that something does not happen.
void runFor(double seconds);
