#pragma once

#include <functional>

// Lets the program run until the condition holds. False if it never does: the time is generous, for busy machines.
[[nodiscard]] bool eventually(const std::function<bool()> &condition, double seconds = 30);

// Lets the program run for a while of real time. Only for showing that something does not happen.
void runFor(double seconds);
