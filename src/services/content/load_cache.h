#pragma once

#include "services/content/cms_service.h"

#include <QSet>

// Composed pages that have been loaded, by id, until the program ends. In memory, and on the main thread only.
class LoadCache : public Object {
public:
    static LoadCache &sharedCache();

    void saveCMSDataToCache(const VLCmsInfo &page, const QString &pageId);
    Shared<VLCmsInfo> loadCMSDataFromCacheForID(const QString &pageId) const;
    void clearCMSDataChache();

    void cacheCMSDataByPageID(const QString &pageId); // Fetches it, unless it is there or on its way.
    void shutUpAllCMSCacheServices(); // Spare.

private:
    void cmsDataDidLoad(const VLCmsInfo &page, const QString &pageId);

    VLCmsService service_;
    QHash<QString, Shared<VLCmsInfo>> pages_;
    QSet<QString> loadingIds_;
};
