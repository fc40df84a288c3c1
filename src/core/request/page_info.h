#pragma once

#include "core/request/record.h"

// The paging of a list reply, in whichever words the action uses.
struct CommonPageInfo {
    TEXT_FIELDS(total_num, page_total, current_page, page, pageindex, pagesize, start, end, next, prev, ps, pages_num,
        sort, promo_type)
    static constexpr Alias aliases[]
        = { { "total", "total_num" }, { "page_count", "page_total" }, { "pagecount", "page_total" } };

    void didFill()
    {
        if (current_page.isNull())
            current_page = page.isNull() ? pageindex : page;
    }
};
