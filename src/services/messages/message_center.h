#pragma once

#include "core/session/message_center.h"

#include <QString>

// Unread marks, for all screens at once. A request that fails posts nothing.
namespace VLMessageCenter {

// Notices.
inline constexpr auto unreadCountsDidLoad = "notification unread message count"; // With the counts, as texts by link.
inline constexpr auto unreadMessagesDidClear = "notification clear all unread message";
// With "message_type_id", "msg_id" and "relation_id", as they were sent.
inline constexpr auto messageWasRead = "a message has been handled for notification";

void refreshCMSUnreadCount(); // Replaces a request that is under way.
void refreshCMSUnreadCountAfterDelay(double seconds); // Spare.
void clearAllUnreadMessageState(); // For the next customer.

void readMessage(const QString &typeId, const QString &msgId, const QString &relationId); // The last two may be null.

}
