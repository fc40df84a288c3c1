#pragma once

#include "kit/dialogs/choice.h"

#include <QList>

// A few actions and "取消" on a panel that rises from the bottom of the blurred window.
namespace VLActionSheet {

// The title may be empty. While a sheet is up, another is dropped.
void callWithTitle(const QString &title, const QList<Choice> &choices);

}
