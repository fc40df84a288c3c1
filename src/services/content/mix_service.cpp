#include "services/content/mix_service.h"

void VLMixService::getMixData(const Query &query, Action<const VLMixInfo &> done)
{
    const Params params { { "page_no", query.pageIndex }, { "img_size", "b" },
        { "channel_id", unlessEmpty(query.channelId) }, { "page_code", unlessEmpty(query.pageCode) },
        { "sort", unlessEmpty(query.sort) }, { "tab_index", unlessEmpty(query.tabIndex) } };
    asynRead({ "channel", params }, done);
}
