/*
 * Puts text on the system clipboard, returning early on an empty one.
 */
#include "device/clipboard.h"

#include <QClipboard>
#include <QGuiApplication>

void device::copyText(const QString &text)
{
    if (!text.isEmpty())
        QGuiApplication::clipboard()->setText(text);
}
