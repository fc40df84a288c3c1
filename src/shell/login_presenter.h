#pragma once

#include "base/action.h"

namespace VLUIUtils {

bool isLogin();

// Lays the login over everything. One of the two actions runs, once, and never inside this call.
// A login that can't be shown now, because another screen is presented or still leaving, counts as given up.
void showloginViewControllerSuccess(Action<> success, Action<> failed = {});

}
