/*
 * Counts new notifications, fetches the personal or the system messages, and reads or sets the
 * switch for each kind. Both lists use one action and one reader, and differ only in the type they
 * send. The reader flattens the reply's groups into a single list, as the counter adds its groups
 * into a single sum.
 */
#include "services/messages/msg_center_service.h"

static VLHaveMsg assembleCount(const Value &reply)
{
    constexpr qint64 Most = std::numeric_limits<int>::max();
    // Adds in 64 bits and limits each count to the range of an int, so a negative count takes
    // nothing away and the final cast can't overflow: 3, -1 and 4 give 7.
    qint64 sum = 0;
    for (const Value &count : reply["hasNew"].values())
        sum += std::clamp<qint64>(count.integer(), 0, Most);
    VLHaveMsg news;
    news.hasNew = int(std::min(sum, Most));
    return news;
}

static Shared<VLMsg> messageFrom(const Value &entry)
{
    const auto message = recordFrom<VLMsg>(entry);
    // Kept as a number for sorting: as texts, "9" would come before "10" in descending order.
    message.edit().m_id = entry["id"].integer();
    return message;
}

static VLMsgList assembleMessages(const Value &reply)
{
    VLMsgList list;
    for (const Value &category : reply["data"].values())
        list.contents += recordsFrom(category, messageFrom);
    std::ranges::sort(list.contents, std::greater(), [](const Shared<VLMsg> &message) { return message->m_id; });
    return list;
}

static VLSetMsg assembleSwitches(const Value &reply)
{
    VLSetMsg switches;
    // A switch missing from the reply stays on, as both fields start as true.
    if (const Value person = reply["status"]["person"])
        switches.person = person.flag();
    if (const Value system = reply["status"]["public"])
        switches.system = system.flag();
    return switches;
}

void VLMsgCenterService::getIsNotHaveMsg(Action<const VLHaveMsg &> done)
{
    asynRead({ "news_notification_check" }, done, assembleCount);
}

void VLMsgCenterService::getMyMessage(Action<const VLMsgList &> done)
{
    asynRead({ "news_notification_get", { { "type", int(Kind::Personal) } } }, done, assembleMessages);
}

void VLMsgCenterService::getSysMessage(Action<const VLMsgList &> done)
{
    asynRead({ "news_notification_get", { { "type", int(Kind::System) } } }, done, assembleMessages);
}

void VLMsgCenterService::getSettingStatus(Action<const VLSetMsg &> done)
{
    asynRead({ "news_notification_switch", { { "act", "get" } } }, done, assembleSwitches);
}

// The numbers of `Kind` are sent as they are, so they must keep their values.
void VLMsgCenterService::setSettingStatus(bool isOn, Kind kind, Action<const VLModel &> done)
{
    asynGet({ "news_notification_switch", { { "act", "set" }, { "type", int(kind) }, { "status", int(isOn) } } }, done);
}
