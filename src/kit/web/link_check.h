#pragma once

#include "core/support/links.h"
#include "ui/web/web_page.h"

// For shouldLoad(), before a link may log somebody in: whether nobody but these hosts can have sent it. The page that
// shows doesn't tell that, for a stranger's frame in it or a stranger's redirect could slip the customer an account.
inline bool isLinkSentBy(const QStringList &hosts, const ui::WebPage &page)
{
    const QStringList &senders = page.linkSource().senders;
    const auto isTrusted = [&](const QString &sender) { return VLFunction::isWebAddressOn(hosts, sender); };
    return !senders.isEmpty() && std::ranges::all_of(senders, isTrusted);
}
