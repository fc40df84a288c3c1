#pragma once

#include "core/logs/user_log_service.h"
#include "core/session/timestamp_service.h"

// Tells the push server where to reach this device, and who is logged in on it.
class PushRegistration : public Object {
public:
    PushRegistration();
    void setToken(const QByteArray &token);

private:
    void sendTokenToServer();
    void pushTimestampDidLoad(const VLTimestamp &reply);

    VLTimestampService pushTimestampService_;
    VLUserLogService sendTokenService_;
};

// Opens the link of a push that has started the client or brought it back. Any other push shows as a banner.
void receivePush(const Value &payload);
void receivedActionMenuPush(const Value &notice); // Takes its "msg_dic" for a push.
