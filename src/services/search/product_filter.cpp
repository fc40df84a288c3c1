/*
 * Turns the customer's choices into request parameters. categoryParams blanks what a category list
 * doesn't take in a copy and passes that through searchParams, so the order and the rules stay in
 * one place.
 */
#include "services/search/product_filter.h"

QString VLProductFilter::sortTypeStr() const
{
    // The place in the list is the number of the SortType: BestRated is 3 and gives "score_1".
    // Keep both in step.
    static const QStringList codes
        = { "default_0", "sales_1", "sales_0", "score_1", "time_1", "time_0", "price_1", "price_0", "time_1" };
    return sortType ? codes.value(int(*sortType)) : QString();
}

QString VLProductFilter::getShopTypeString() const
{
    switch (integerOf(shopType)) {
    case 1:
        return "Velora自营";
    case 2:
        return "入驻商家";
    default:
        return "全部商品";
    }
}

Params VLProductFilter::searchParams() const
{
    Params params { { "sort_type", sortTypeStr() }, { "keyword", keyWord }, { "cid", categoryId },
        { "lowp", lowestPrice }, { "highp", highestPrice == "∞" ? QString() : highestPrice },
        { "brandid", brand ? brand->brandId : QString() }, { "shop_type", shopType } };
    for (const Attribute &attribute : attributeDict)
        params.append({ "att[]", attribute.attId + ':' + attribute.attValueId });
    return params
        + Params { { "is_promo", isPromo }, { "is_stock", isStock }, { "is_outlets", isOutlets },
              { "is_velorasale", isVeloraSale }, { "city", cityId }, { "is_presale", preSale } };
}

Params VLProductFilter::categoryParams() const
{
    VLProductFilter sent = *this;
    sent.keyWord = sent.shopType = QString();
    // A null lower price drops the upper one: null and "200" send neither. An empty lower price
    // isn't null and keeps it.
    if (lowestPrice.isNull())
        sent.highestPrice = QString();
    return sent.searchParams();
}
