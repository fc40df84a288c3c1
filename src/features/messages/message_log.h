#pragma once

#include "core/logs/log_names.h"

// The numbers by which the log server knows these screens, and what is done on them.
namespace MessageLog {

inline constexpr LogPage FeedbackPage { 1042 };
inline constexpr LogEvent SendFeedback { 4050 };
inline constexpr LogEvent ChooseFeedbackKind { 4076 };

inline constexpr LogPage CentrePage { 1505 };
inline constexpr LogEvent SystemTab { 5118 };
inline constexpr LogEvent PersonalTab { 5119 };
inline constexpr LogEvent OpenSettings { 5120 };
inline constexpr LogEvent SystemOff { 5121 };
inline constexpr LogEvent PersonalOff { 5122 };

}
