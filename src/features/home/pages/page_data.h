#pragma once

#include "services/content/cms_components.h"
#include "ui/controls/button.h"

// What the screens of CMS pages read from the reply itself, for want of a record.

Value firstComponent(const Value &pageData, CmsKind kind); // Absent if it has none.

QString shareLink(const Value &pageData); // Null if the page offers nothing to share.
Ref<ui::Button> makeShareButton(const Value &pageData, double width); // For the bar. Null likewise.

// The web page that the data names learns which client asks.
Value withClientQuery(const Value &pageData);
