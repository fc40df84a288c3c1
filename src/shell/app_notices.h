#pragma once

// How the application and the screens tell each other things: nobody includes the application's delegate.
namespace AppNotice {

// From the application, without data.
inline constexpr auto openingDidEnd = "opening did end"; // Splash and intro have both gone. Once, after the launch.
inline constexpr auto willEnterForeground = "will enter foreground";
inline constexpr auto willReturnToHome = "will return to home"; // Just before that, if the home screen is on top.
inline constexpr auto didEnterBackground = "did enter background";

inline constexpr auto festivalMode = "XmaxMode"; // At each return to the foreground, with "xmas": 1 or 0.

// To the application, without data, after each login and logout: pushes must reach the right customer.
inline constexpr auto customerDidChange = "customer did change";
// Without data, at a logout and when somebody else logs in: nothing of the former customer's may show or happen now.
inline constexpr auto customerHasGone = "customer has gone";

// Without data, after a lost answer that the customer is told of: a list that he may be sent to is out of date.
inline constexpr auto answerWasLost = "answer was lost";

// Without data, when the client has asked who is logged in, and it is nobody whom it knows any more: the customer goes
// on as a guest, with a guest's cart.
inline constexpr auto loginHasLapsed = "login has lapsed";
// To the application, without data: it must ask who is logged in, and then call VLUIUtils::loginWasChecked().
inline constexpr auto loginIsUncertain = "login is uncertain";

// The answers of other apps, which the application hands on.
inline constexpr auto walletDidLogIn = "wallet did log in"; // Without data. The session is filled.
inline constexpr auto weChatDidShare = "notification_send_wx_result"; // The error code: 0 for success.

}

// User defaults that the application shares with screens.
inline constexpr auto SmallImagesKey = "use small image"; // "NO": full-size pictures on a mobile network, too.
inline constexpr auto IntroducedVersionKey = "Introduction"; // The version whose intro the customer has seen.
inline constexpr auto HidesAdvertKey = "shouldHideAd"; // Back to 0 whenever the customer leaves the client.
