#pragma once

#include "core/request/old_service.h"

class VLUserLogService : public VLOldService {
public:
    // The log is one form field, whose lines aren't escaped yet.
    void postData(QByteArray log, Action<const VLModel &> done)
    {
        log.replace('%', "%25").replace('&', "%26").replace('+', "%2B");
        asynPost({ .action = "parse_client_log", .body = log }, done);
    }

    // The finished address that registers the push token.
    void sentTokenTo(const QString &url, Action<const VLModel &> done) { asynGet({ .url = url }, done); }
};
