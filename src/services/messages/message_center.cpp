#include "services/messages/message_center.h"

#include "base/debug.h"
#include "base/notices.h"
#include "services/account/user_service.h"
#include "services/messages/message_service.h"

namespace VLMessageCenter {

namespace {

struct UnreadServices : Object {
    VLUserService counts;
    VLMessageService readMarks;
};

void unreadCountDidLoad(const VLCMSmessage &reply)
{
    Value counts;
    for (const auto &entry : reply.unread) {
        if (!entry->link_url.isNull() && !entry->unread_count.isNull())
            counts.set(entry->link_url.toUtf8(), entry->unread_count);
    }
    if (counts)
        notify(unreadCountsDidLoad, counts);
}

}

void refreshCMSUnreadCount()
{
    debugLine("获取系统未读消息数量");
    VLUserService &service = singleInstance<UnreadServices>().counts;
    service.cancelService();
    service.getCmsMessagecount(Action<const VLCMSmessage &>::unowned(unreadCountDidLoad));
}

void refreshCMSUnreadCountAfterDelay(double seconds)
{
    after(seconds, Action<>::unowned(refreshCMSUnreadCount));
}

void clearAllUnreadMessageState()
{
    notify(unreadMessagesDidClear);
}

void readMessage(const QString &typeId, const QString &msgId, const QString &relationId)
{
    debugLine("设定一个关联ID为已读");
    const Value ids = Value::dictionary({ { "message_type_id", typeId },
        { "msg_id", VLMessageService::idOrZero(msgId) }, { "relation_id", VLMessageService::idOrZero(relationId) } });
    const auto announce = Action<const VLModel &>::unowned([ids](const VLModel &reply) {
        if (!reply.hasError)
            notify(messageWasRead, ids);
    });
    singleInstance<UnreadServices>().readMarks.readMessage(typeId, msgId, relationId, announce);
}

}
