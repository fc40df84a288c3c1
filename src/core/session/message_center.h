#pragma once

#include "base/action.h"

// News from the server that concerns the whole client. Here: its switches and its time.
// What needs the account's services, such as unread counts, joins this namespace from there.
namespace VLMessageCenter {

inline constexpr auto configDidLoad = "notification get config did load"; // A notice, with the reply's dictionary.

// Keys of the user defaults.
inline constexpr auto VoiceSearchKey = "outlets voice search isopen";
inline constexpr auto RecommendationKey = "recomment_product_isopen";

void getConfig(); // Stores the switches and posts the notice. A failure changes nothing.

inline constexpr double NoTimeStamp = -1;
void getTimeStamp(Action<double> done); // The server's seconds since 1970, or NoTimeStamp.

}
