#pragma once

#include "base/action.h"

#include <QDateTime>

// Whether the 9.9 channel has something new, for the red dot on the entries that lead there.
namespace NineNineNews {

inline constexpr auto IsReadKey = "is_read_last_update"; // A user default. Opening the channel sets it.

// Calls `hasNews` if there are any: at once if that is already known, else after asking the server, if it is time to.
void check(const QString &pageId, Action<> hasNews);

bool isNeedUpdate(const QDateTime &lastCheck, const QDateTime &now); // `lastCheck` is invalid if there was none.

}
