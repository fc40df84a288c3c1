#pragma once

#include "core/support/links.h"

// A link is a scheme, "://" and the rest: mostly pairs, which VLFunction::getProperty() reads. Nothing here unescapes.
namespace VLUIUtils {

QString getParameterInLinkUrl(const QString &link); // The bare value behind "://"; empty without one.

// Of "ticket://page_id=88|99": 88 and 99. Null if the link lacks it.
QString getTicketIdFormLinkURL(const QString &link);
QString getLotteryIdFormLinkURL(const QString &link);

bool shouldChangeToLowerCaseForURL(const QString &link);
QString routedForm(const QString &link); // As the router sees it.

}
