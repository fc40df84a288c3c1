#pragma once

#include "base/notices.h"

// A server that refuses every signature makes the client give requests up, and their callbacks never run. That is told
// as soon as no awaited request is under way any more: whoever still waits for a reply then waits in vain.
// The kit's covers, toasts, pull controls and lists listen by themselves.
inline constexpr auto requestsDidLapse = "requests did lapse"; // A notice, without data.
