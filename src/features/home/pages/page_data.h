#pragma once

#include "base/value.h"
#include "ui/controls/button.h"

// What the screens of CMS pages read from the reply itself, for want of a record.

namespace CmsKind {
inline constexpr int WebPage = 136;
inline constexpr int ListHead = 204;
inline constexpr int ShareData = 214;
}

Value firstComponent(const Value &pageData, int kind); // Absent if it has none.

QString shareLink(const Value &pageData); // Null if the page offers nothing to share.
Ref<ui::Button> makeShareButton(const Value &pageData, double width); // For the bar. Null likewise.

// The web page that the data names learns which client asks.
Value withClientQuery(const Value &pageData);
