/*
 * Keeps the unread marks of all screens in step by posting notices. One shared object asks for the
 * counts, remembers what it last announced and posts the differences that screens need to hear.
 * Read marks go out through a second shared service. Their success notice makes the counter ask
 * again, so new counts come from the server and aren't worked out here.
 */
#include "services/messages/message_center.h"

#include "base/debug.h"
#include "base/notices.h"
#include "services/account/user_service.h"
#include "services/messages/message_service.h"

namespace VLMessageCenter {

namespace {

// Has a service of its own, so that cancelling a request for counts leaves read marks under way
// alone.
struct ReadMarks : Object {
    VLMessageService service;
};

class UnreadCounts : public Object {
public:
    UnreadCounts() { observe(messageWasRead, { this, &UnreadCounts::refresh }); }

    void refresh()
    {
        service_.cancelService();
        service_.getCmsMessagecount({ this, &UnreadCounts::didLoad });
    }

    // Cancels first, or a late reply could bring back the counts just cleared. Announcing an empty
    // set then sends "0" to each link that had a count.
    void clear()
    {
        service_.cancelService();
        announce({});
    }

private:
    void didLoad(const VLCMSmessage &reply)
    {
        if (reply.hasError)
            return;
        Value counts;
        for (const auto &entry : reply.unread) {
            if (!entry->link_url.isNull() && !entry->unread_count.isNull())
                counts.set(entry->link_url.toUtf8(), entry->unread_count);
        }
        announce(counts);
    }

    // The server only names links that have messages, so those that had some are told that they have none.
    void announce(const Value &counts)
    {
        Value news = counts;
        // Stores the new counts and walks the old ones. If {a: 3, b: 1} is followed by {a: 2}, the
        // news is {a: 2, b: 0}, but `counts_` keeps only {a: 2}, so b isn't reported again next
        // time.
        for (const auto &[link, count] : std::exchange(counts_, counts).entries()) {
            if (counts[link].isAbsent())
                news.set(link, "0");
        }
        if (news)
            notify(unreadCountsDidLoad, news);
    }

    VLUserService service_;
    Value counts_; // As last announced.
};

}

void refreshCMSUnreadCount()
{
    debugLine("获取系统未读消息数量");
    singleInstance<UnreadCounts>().refresh();
}

void refreshCMSUnreadCountAfterDelay(double seconds)
{
    after(seconds, Action<>::unowned(refreshCMSUnreadCount));
}

void clearAllUnreadMessageState()
{
    singleInstance<UnreadCounts>().clear();
    notify(unreadMessagesDidClear);
}

void readMessage(const QString &typeId, const QString &msgId, const QString &relationId)
{
    debugLine("设定一个关联ID为已读");
    const Value ids = Value::dictionary({ { "message_type_id", typeId },
        { "msg_id", VLMessageService::idOrZero(msgId) }, { "relation_id", VLMessageService::idOrZero(relationId) } });
    // Holds its own copy of the ids, as the reply comes after this function has returned. With a
    // null type the service sends nothing, so no notice follows.
    const auto announce = Action<const VLModel &>::unowned([ids](const VLModel &reply) {
        if (!reply.hasError)
            notify(messageWasRead, ids);
    });
    singleInstance<ReadMarks>().service.readMessage(typeId, msgId, relationId, announce);
}

}
