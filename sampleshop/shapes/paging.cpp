/*
 * Works out which stretch of a list one page covers, and tells it in two JSON forms.
 */
#include "sampleshop/shapes/paging.h"

#include "sampleshop/json.h"

namespace sampleshop {

Paging::Paging(qsizetype total, int page, int size)
    : total(total)
    , page(std::max(page, 1))
    , size(size < 1 ? UsualSize : size)
{
}

// Of 25 things at 10 a page, page 3 runs from 20 to 25; on page 4 both ends are 25, so it is
// empty.
qsizetype Paging::first() const
{
    return std::min((page - 1) * size, total);
}

qsizetype Paging::end() const
{
    return std::min(page * size, total);
}

Json Paging::shapeA() const
{
    return { { "total_num", total }, { "page_total", pageCount() }, { "current_page", page }, { "pagesize", size } };
}

// An empty list gives 0 for both "start" and "end".
Json Paging::shapeB() const
{
    return {
        { "total", total },
        { "page_count", pageCount() },
        { "page", page },
        { "pagesize", size },
        { "start", std::min(first() + 1, end()) },
        { "end", end() },
        { "next", page < pageCount() ? page + 1 : page },
        { "prev", page > 1 ? page - 1 : page },
    };
}

}
