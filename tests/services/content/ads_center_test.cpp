/*
 * Opens adverts one after another and compares the query text that the centre builds from their
 * ids.
 */
#include "services/content/ads_center.h"

#include "services/product/common_product.h"

#include <gtest/gtest.h>

TEST(AdsCenter, namesTheLastFiveAdvertsOnceEach)
{
    // Opening 1, 2, 1 gives 2,1, as a repeated id moves to the end; a sixth id pushes out the
    // oldest.
    const struct {
        QStringList opened;
        QString text;
    } cases[] = {
        { {}, "" },
        { { "1", "2", "1" }, "&order_follow_source=vlapp_iphone|2,1" },
        { { "1", "2", "3", "4", "5", "6" }, "&order_follow_source=vlapp_iphone|2,3,4,5,6" },
        { { "", "7&a=b" }, "&order_follow_source=vlapp_iphone|,7%26a%3Db" },
    };
    for (const auto &[opened, text] : cases) {
        VLAdsCenter center;
        CommonProduct advert;
        for (const QString &id : opened) {
            advert.ad_id = id;
            center.addAd(advert);
        }
        EXPECT_EQ(center.calculateString(), text);
    }
}
