#pragma once

#include "shell/links/link_data.h"

// Every link ends here: from CMS pages, web pages, pushes, other programs and our own buttons.
// routes.cpp says what each scheme does. A link that fits none, or lacks what its scheme needs, does nothing. For any
// other target what covers the window gives way first, so it opens in sight: at once, or when an alert has been read
// and a change that is under way has ended.
namespace VLUIUtils {

// Logs the link as opened on the screen that is on top of the selected tab.
void actionForLinkURL(const QString &link, LinkData data = {});

// Logs it as opened on that page; with LogPage::None, not at all.
void actionForLinkURL(const QString &link, const QString &curSourceID, LogPage curLogPageNum, LinkData data = {});

// The router proper: logs only what the data says.
void showViewControllerByCMSlink(const QString &link, const LinkData &data = {});

}
