/*
 * Turns the query of a list into the request for one page of ten products, with page, size and
 * shop type written as text. The shop type All becomes a null string.
 */
#include "features/old_lists/list_query.h"

QString shopTypeName(ShopType type)
{
    // The names must stand in the order of the ShopType numbers, which serve as the index.
    return QStringList { "全部商品", "Velora自营", "入驻商家" }.value(int(type));
}

Merchandise ParamObj::generateParams(int page) const
{
    constexpr int PageSize = 10;
    Merchandise merchandise {
        .cid = cid,
        .page = QString::number(page),
        .pagesize = QString::number(PageSize),
        .sorttype = strSortType,
        .brandid = unlessEmpty(choices.brandid),
        .lowp = unlessEmpty(choices.lowp),
        .highp = unlessEmpty(choices.highp),
        .shop_type = choices.shop_type == ShopType::All ? QString() : QString::number(int(choices.shop_type)),
        .is_promo = choices.is_promo,
        .is_stock = choices.is_stock,
        .is_bestsell = choices.is_bestsell,
        .is_new = choices.is_new,
        .is_out = choices.is_out,
    };
    // The two lists run side by side: entry k of arrIds is a value of the attribute at entry k of
    // superIds.
    for (const AttIDObj &attribute : choices.aryAttIDObj) {
        merchandise.superIds.append(attribute.attSuperID);
        merchandise.arrIds.append(attribute.attID);
    }
    return merchandise;
}
