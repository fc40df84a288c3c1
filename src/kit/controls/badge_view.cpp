/*
 * Starts hidden and follows the unread counts of VLMessageCenter: a count of 0 for its own link
 * hides it, another one shows it. With an empty link it observes nothing.
 */
#include "kit/controls/badge_view.h"

#include "base/notices.h"
#include "services/messages/message_center.h"

VLBadgeView::VLBadgeView(QRectF frame, const QString &linkURL)
    : ImageView(frame, "kefu_tishi")
    , linkURL_(linkURL)
{
    setHidden(true);
    if (!linkURL.isEmpty())
        observe(VLMessageCenter::unreadCountsDidLoad, { this, &VLBadgeView::receiveUnreadMsgCount });
}

void VLBadgeView::receiveUnreadMsgCount(const Value &counts)
{
    // A notice may be about other links only.
    if (const Value count = counts[linkURL_.toUtf8()]; !count.isAbsent())
        setHidden(count.integer() == 0);
}
