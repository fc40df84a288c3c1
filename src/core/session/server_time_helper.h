#pragma once

#include "base/value.h"
#include "core/session/server_clock.h"

// The server's clock, which timed sales count down against. It takes a reading when first asked for.
class VLServerTimeHelper : public Object {
public:
    static constexpr auto syncNotice = "serverTimeHelperSyncKey"; // Post it to have another reading taken.

    static VLServerTimeHelper &share();
    VLServerTimeHelper();

    static QDateTime serverTime(); // The device's time until a reading has been accepted.
    bool didGetServerTime() const { return clock_.has_value(); }
    void sync();

private:
    void takeReading(double serverSeconds, qint64 askedAt);

    std::optional<ServerClock> clock_;
};
