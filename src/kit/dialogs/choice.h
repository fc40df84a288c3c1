#pragma once

#include "base/action.h"

#include <QString>

// A button of an alert, a sheet or an empty page.
struct Choice {
    QString title = {};
    Action<> action = {};
};
