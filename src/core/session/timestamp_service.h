#pragma once

#include "core/request/old_service.h"

// A change of the region table.
struct VLAddressInfo {
    TEXT_FIELDS(vl_id, name, parent_id, is_available, is_cod, is_to_door, action) // "add", "del", or none to update.
};

struct VLTimestamp : VLModel {
    // `version` is the newest one on offer, `timestamp` in seconds since 1970.
    TEXT_FIELDS(version, updateMsg, updateUrl, timestamp, category_check, permanent_id)
    Records<VLAddressInfo> address_result;
};

class VLTimestampService : public VLOldService {
public:
    using Done = Action<const VLTimestamp &>;

    // These keep the permanent id that the reply brings. To the first two the server may demand an update instead.
    void getTimestampForLauch(Done done);
    void getPushTimestamp(Done done);
    void getTimestamp(const Params &params, Done done);

    // These list the regions that have changed.
    void checkUpdate(const QString &lastUpdate, Done done); // A date such as "20140131", or null.
    void getUpdateMsg(Done done);
};
