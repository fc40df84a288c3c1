/*
 * Brings two kinds of service reply into one form, keeping their order. The values are matched to
 * Recommendation's fields by position.
 */
#include "cms/recommendations/recommendation.h"

QList<Recommendation> recommendationsIn(const Reco &reply)
{
    QList<Recommendation> all;
    for (const auto &each : reply.products)
        all.append({ each->vl_id, each->name, each->img_url, each->price, each->rangePrice, each->extraInfo() });
    return all;
}

QList<Recommendation> recommendationsIn(const ProductBestsell &reply)
{
    QList<Recommendation> all;
    // Best-sellers are given no extraInfo, so it keeps its default.
    for (const auto &each : reply.productList)
        all.append({ each->product_id, each->product_name, each->img_path, each->vlprice, each->rangePrice });
    return all;
}
