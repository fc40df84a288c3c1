#include "core/session/timestamp_service.h"

#include "core/request/identity.h"
#include "device/profile.h"

static VLTimestamp assembledTimestampModel(const Value &reply)
{
    VLTimestamp time;
    Utilities::setValueForModel(time, reply);
    if (time.permanent_id.size() > 1)
        Client::setupPermanentId(reply);
    return time;
}

static VLTimestamp assembledUpdateMsgModel(const Value &reply)
{
    VLTimestamp time;
    Utilities::setValueForModel(time, reply);
    time.address_result = recordsFrom<VLAddressInfo>(reply["address_result"]);
    return time;
}

void VLTimestampService::getTimestampForLauch(Done done)
{
    // A computer has no advertising identifier, so there is no "idfa".
    const QString url = unsignedAddress("get_timestamp") + '&' + formBody({ { "idfv", device::profile().number } });
    asynRead({ .url = url }, done, assembledTimestampModel);
}

void VLTimestampService::getPushTimestamp(Done done)
{
    const Params params { { "action", "get_timestamp" }, { "user_client", Client::kind() },
        { "client_version", Client::version() }, { "udid", Utilities::vlUniqueIdentifier() } };
    asynRead({ .url = Client::prefix(Prefix::Push) + '?' + formBody(params) }, done, assembledTimestampModel);
}

void VLTimestampService::getTimestamp(const Params &params, Done done)
{
    asynRead({ "get_time", params }, done, assembledTimestampModel);
}

void VLTimestampService::checkUpdate(const QString &lastUpdate, Done done)
{
    const Params params { { "address_check", lastUpdate.isNull() ? "20111201" : lastUpdate } };
    asynRead({ "get_time", params }, done, assembledUpdateMsgModel);
}

void VLTimestampService::getUpdateMsg(Done done)
{
    asynRead({ .url = unsignedAddress("get_time") }, done, assembledUpdateMsgModel);
}
