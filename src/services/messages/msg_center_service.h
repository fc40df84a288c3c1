#pragma once

#include "core/request/old_service.h"

// A message of the message centre. `jump` is the link that a tap opens.
struct VLMsg : TextsAsSent {
    TEXT_FIELDS(title, content, jump, creation_date, template_id)

    qint64 m_id = 0;
};

struct VLMsgList : VLModel {
    Records<VLMsg> contents; // The largest id first.
};

struct VLHaveMsg : VLModel {
    int hasNew = 0; // How many.
};

// Which messages are switched on.
struct VLSetMsg : VLModel {
    bool person = true;
    bool system = true;
};

// The screen "消息中心": the shop's announcements, the customer's own messages, and a switch for each.
class VLMsgCenterService : public VLOldService {
public:
    enum class Kind { System = 0, Personal = 1 };

    void getIsNotHaveMsg(Action<const VLHaveMsg &> done);
    void getMyMessage(Action<const VLMsgList &> done);
    void getSysMessage(Action<const VLMsgList &> done);
    void getSettingStatus(Action<const VLSetMsg &> done);
    void setSettingStatus(bool isOn, Kind kind, Action<const VLModel &> done);
};
