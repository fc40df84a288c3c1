#pragma once

#include "core/request/old_service.h"

// A channel's page, or a further part of its list. All of it is in `dictOriginalData`.
struct VLMixInfo : VLModel {};

class VLMixService : public VLOldService {
public:
    // Empty texts aren't sent. Pages count from 1, and the server decides on their size.
    struct Query {
        QString pageCode;
        QString channelId = {};
        QString tabIndex = {};
        QString sort = {};
        int pageIndex = 1;
    };

    void getMixData(const Query &query, Action<const VLMixInfo &> done);
};
