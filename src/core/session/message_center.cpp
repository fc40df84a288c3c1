#include "core/session/message_center.h"

#include "base/debug.h"
#include "base/notices.h"
#include "base/user_defaults.h"
#include "core/session/config_service.h"
#include "core/session/timestamp_service.h"
#include "core/session/user_info.h"

namespace VLMessageCenter {

namespace {

struct Services : Object {
    VLConfigService config;
    VLTimestampService time;
};

void overGetConfig(const VLModel &reply)
{
    const Value &switches = reply.dictOriginalData;
    if (reply.hasError || !switches)
        return;

    VLUserInfo &session = VLUserInfo::sharedUserInfo();
    session.h5LoginStatus = int(switches["h5_login_status"].integer());
    session.saveUserInfo();
    UserDefaults::set(VoiceSearchKey, switches["voice_search"].flag());
    if (const Value recommendation = switches["home_pop_div"])
        UserDefaults::set(RecommendationKey, recommendation);
    notify(configDidLoad, switches);
}

}

void getConfig()
{
    debugLine("获取配置开关");
    VLConfigService &service = singleInstance<Services>().config;
    service.cancelService();
    service.getConfig(Action<const VLModel &>::unowned(overGetConfig));
}

void getTimeStamp(Action<double> done)
{
    if (!done)
        return;
    singleInstance<Services>().time.getUpdateMsg(Action<const VLTimestamp &>::unowned(
        [done](const VLTimestamp &reply) { done(reply.timestamp.isNull() ? NoTimeStamp : realOf(reply.timestamp)); }));
}

}
