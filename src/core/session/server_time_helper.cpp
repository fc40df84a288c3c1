#include "core/session/server_time_helper.h"

#include "base/notices.h"
#include "core/request/identity.h"
#include "core/request/ml_service.h"

static constexpr double MostSecondsAhead = 3600;

VLServerTimeHelper &VLServerTimeHelper::share()
{
    return singleInstance<VLServerTimeHelper>();
}

VLServerTimeHelper::VLServerTimeHelper()
{
    observe(syncNotice, { this, &VLServerTimeHelper::sync });
    sync();
}

QDateTime VLServerTimeHelper::serverTime()
{
    return share().clock_.value_or(ServerClock()).time();
}

void VLServerTimeHelper::sync()
{
    const auto didAnswer = [this, askedAt = Client::timestamp()](
                               const Value &reply) { takeReading(reply["timestamp"].real(), askedAt); };
    VLMLService::readWithAction("get_time", {}, { this, didAnswer });
}

void VLServerTimeHelper::takeReading(double serverSeconds, qint64 askedAt)
{
    if (serverSeconds > 0 && serverSeconds - askedAt <= MostSecondsAhead)
        clock_ = ServerClock(serverSeconds);
}
