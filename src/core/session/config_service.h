#pragma once

#include "core/request/old_service.h"

class VLConfigService : public VLOldService {
public:
    void getConfig(Action<const VLModel &> done); // The switches stand in `dictOriginalData`.
    void sendUnionId(const QString &unionId); // The sales channel whose link opened the client.
};
