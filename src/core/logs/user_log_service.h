#pragma once

#include "core/request/old_service.h"

class VLUserLogService : public VLOldService {
public:
    void postData(const QByteArray &log, Action<const VLModel &> done)
    {
        asynPost({ .action = "parse_client_log", .body = log }, done);
    }

    // The finished address that registers the push token.
    void sentTokenTo(const QString &url, Action<const VLModel &> done) { asynGet({ .url = url }, done); }
};
