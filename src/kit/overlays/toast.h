#pragma once

#include "base/action.h"

#include <QString>

struct VLModel;
namespace ui {
class View;
}

// A dark box in the middle of the window, above everything else.
namespace VLToast {

inline constexpr double UntilClosed = 0;

// A message that lets touches through. It replaces every toast that is up, also a waiting one.
void showToast(const QString &text, double closeAfterDelay = 2);
void showShopsReason(const VLModel &failure); // Beside a cover that names none. Nothing if the shop gave none.

// A turning wheel, with a caption if there is one. The window takes no touches until closeToast(), or until
// the action is called, which closes this toast and no other.
Action<> showMaskToast(const QString &text = {});

void closeToast(); // The waiting toast if there is one, else the message.

void keepClearOf(ui::View &view); // A message that would hide it, or a label's words, shows below it, or else above.

}

namespace UIFactory {

void showErrorMsg(const QString &message); // A toast, for two seconds.

}
