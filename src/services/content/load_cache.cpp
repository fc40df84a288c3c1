#include "services/content/load_cache.h"

#include "base/debug.h"

LoadCache &LoadCache::sharedCache()
{
    return singleInstance<LoadCache>();
}

void LoadCache::saveCMSDataToCache(const VLCmsInfo &page, const QString &pageId)
{
    if (!pageId.isEmpty())
        pages_.insert(pageId, Shared<VLCmsInfo>::create(page));
}

Shared<VLCmsInfo> LoadCache::loadCMSDataFromCacheForID(const QString &pageId) const
{
    return pages_.value(pageId);
}

void LoadCache::clearCMSDataChache()
{
    pages_.clear();
}

void LoadCache::cacheCMSDataByPageID(const QString &pageId)
{
    if (pageId.isEmpty() || pages_.contains(pageId) || loadingIds_.contains(pageId))
        return;
    loadingIds_.insert(pageId);
    service_.listCmsInfo(pageId, { this, [this, pageId](const VLCmsInfo &page) { cmsDataDidLoad(page, pageId); } });
}

void LoadCache::shutUpAllCMSCacheServices()
{
    service_.cancelService();
    loadingIds_.clear();
}

void LoadCache::cmsDataDidLoad(const VLCmsInfo &page, const QString &pageId)
{
    loadingIds_.remove(pageId);
    if (page.hasError)
        return;
    saveCMSDataToCache(page, pageId);
    debugLine("LoadCache读取完成:pageid=" + pageId);
}
