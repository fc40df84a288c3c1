#pragma once

#include "kit/dialogs/choice.h"

#include <QList>

// A light band across the blurred window, with a title, a message and buttons. Each of them may be missing.
namespace VLAlertView {

// `confirm` is the right one of two buttons, or the lowest of more. Without it there are none, and the alert leaves by
// itself. While an alert is up or fading, also inside one of its actions, another is dropped: this is for the answer to
// a tap, which can be tapped again. If there is a choice, it also gives way, unanswered, to what must come in sight.
void callAlert(const QString &title, const QString &message, const Choice &confirm = {},
    const QList<Choice> &others = {}, Qt::Alignment alignment = Qt::AlignHCenter);

// For news that the customer must hear, such as the outcome of a request. It shows at once if the window is free of
// alerts and sheets, else waits in line; it is never dropped, also if its screen has gone.
void callAlertWhenFree(const QString &title, const QString &message, const Choice &confirm = {},
    const QList<Choice> &others = {}, Qt::Alignment alignment = Qt::AlignHCenter);

// For a question that must be asked before something goes on. It waits in line as well, and gives way as above.
void askWhenFree(
    const QString &title, const QString &message, const Choice &confirm = {}, const QList<Choice> &others = {});

}
