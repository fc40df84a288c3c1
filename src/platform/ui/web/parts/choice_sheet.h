#pragma once

#include "base/action.h"

#include <QStringList>

namespace ui::web {

// The phone's picker for a page's list of choices. `chosen` hears the row after "完成", and nothing after "取消".
void showChoices(const QStringList &titles, int selected, Action<int> chosen);

}
