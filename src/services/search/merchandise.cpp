/*
 * Lists the chosen values as request parameters in a fixed order, with null texts for switches
 * that are off.
 */
#include "services/search/merchandise.h"

static Param switchParam(const QString &key, bool isOn)
{
    return { key, isOn ? "1" : QString() };
}

Params Merchandise::params() const
{
    Params params { { "cid", cid }, { "pagesize", pagesize }, { "page_size", pagesize }, { "page", page },
        { "sort_type", sorttype }, { "brandid", brandid }, { "lowp", lowp }, { "highp", highp } };
    // Pairs end with the shorter list: ids "1", "2" with the single value "7" give just "1:7".
    for (qsizetype index = 0; index < std::min(superIds.size(), arrIds.size()); ++index)
        params.append({ "att[]", superIds[index] + ':' + arrIds[index] });
    return params
        + Params { switchParam("is_promo", is_promo), switchParam("is_stock", is_stock),
              switchParam("is_bestsell", is_bestsell), switchParam("is_new", is_new), { "shop_type", shop_type },
              switchParam("is_outlets", is_out) };
}
