#pragma once

#include "kit/overlays/toast.h"
#include "services/content/cms_service.h"

// Fetches what follows the first page of a CMS page's list. `Component` is the record that holds the list.
template <class Component>
class FurtherPages : public Object {
public:
    using Loaded = Action<const Component &, bool /*hasMore*/>;

    FurtherPages(const QString &pageId, const Params &filterParams, Loaded loaded)
        : pageId_(pageId)
        , filterParams_(filterParams)
        , loaded_(std::move(loaded))
    {
    }

    // After a failure, the same page again.
    void loadMoreData()
    {
        if (!cmsService_.isBusy())
            cmsService_.listCmsInfo(pageId_, page_, filterParams_, { this, &FurtherPages::dataDidLoad });
    }

private:
    void dataDidLoad(const VLCmsInfo &reply)
    {
        if (reply.hasError)
            return VLToast::showToast(reply.getErrorMsg());
        if (const Shared<Component> list = reply.componentsOf<Component>().value(0))
            loaded_(*list, integerOf(list->page_count) >= ++page_);
    }

    const QString pageId_;
    const Params filterParams_;
    const Loaded loaded_;
    VLCmsService cmsService_;
    int page_ = 2;
};
