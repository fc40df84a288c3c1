#include "core/session/server_time_helper.h"

#include "base/clock.h"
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
    return Clock::date().addMSecs(share().offset_.value_or(0));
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
        offset_ = qint64(serverSeconds * 1000) - Clock::date().toMSecsSinceEpoch();
}
