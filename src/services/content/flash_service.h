#pragma once

#include "core/request/old_service.h"

// The day's flash prices. They come in `dictOriginalData["product_list"]`.
class VLFlashService : public VLOldService {
public:
    // Pages count from 0. An empty size or number is left to the server.
    void getFlashPriceList(const QString &pagesize, const QString &pageno, Action<const VLModel &> done);
};
