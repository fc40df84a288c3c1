#pragma once

#include "core/request/old_service.h"

// One issue. Its date also names its folder on the device.
struct Magazine {
    TEXT_FIELDS(maz_name, cover_url, zip_url, publish_date)
};

struct VLMagazineList : VLModel {
    Records<Magazine> issueList; // The oldest first.
};

class VLMagazineService : public VLOldService {
public:
    void getMagazineList(Action<const VLMagazineList &> done);
};
