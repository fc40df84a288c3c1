/*
 * Pins the query text of the advert requests for pages and products, then plays two behaviours
 * through the sample shop: which products are marked as adverts, and when the home banner stops
 * asking. The banner goes by two stored defaults, a count and a day, which the last test sets by
 * hand next to a fixed clock.
 */
#include "services/content/ads_service.h"

#include "base/clock.h"
#include "base/user_defaults.h"
#include "services/wire_test.h"

TEST_F(WireTest, advertRequests)
{
    VLAdsService ads;
    // clang-format off
    expectSent({
        { [&] { ads.requestForAdsInHomePage({}, {}); }, "ad_cpc&position=209&refer=appHome&img_size=b" },
        { [&] { ads.requestForAdsInGuessYouLike({ 1, 10 }, {}); }, "ad_cpc&position=209&refer=appShoppingCart&page=1&pagesize=10&img_size=b" },
        { [&] { ads.requestForAdsInSearchWithKeyword("a&b", { 2, 6 }, {}); }, "ad_cpc&position=200&refer=appSearch&keyword=a%26b&page=2&pagesize=6&img_size=b" },
        { [&] { ads.requestForAdsInCategoryWithCategoryId("3", {}, {}); }, "ad_cpc&position=201&extra=3&refer=appCategory&img_size=b" },
        { [&] { ads.requestForAdsInCategoryForBooksWithCategoryId("3", {}, {}); }, "ad_cpc&position=206&extra=3&refer=appCategory&img_size=b" },
        { [&] { ads.requestForAdsInSingleProductWithPid("7", {}, {}); }, "get_product_alsobuy_and_adlist&product_id=7&img_size=b" },
        { [&] { ads.requestForAdsInSingleProductForBookWithPid("7", "3", {}, {}); }, "ad_cpc&position=206&refer=appProduct&product_id=7&extra=3&img_size=b" },
    });
    // clang-format on
}

TEST_F(ServiceTest, onlyProductsWithAnAdvertIdAreAdverts)
{
    // Five entries give four marks, because the 7 is no object and makes no product. An id of 0 or
    // none leaves a product unmarked, while a numeric 4 counts as well as text.
    shop.on("ad_cpc").body(R"({"products": [{"ad_id": "123"}, {"ad_id": "0"}, 7, {}], "products_b": [{"ad_id": 4}]})");
    VLAdsService service;
    const auto ads = await<VLADList>([&](auto done) { service.requestForAdsInHomePage({}, done); });
    QList<bool> marks;
    for (const auto &product : ads.products + ads.productsBottom)
        marks.append(product->is_ads);
    EXPECT_EQ(marks, QList<bool>({ true, false, false, true }));
    EXPECT_TRUE(ads.productsTop.isEmpty());
}

TEST_F(ServiceTest, homeBannersEndAtTwentyADay)
{
    const QDateTime noon(QDate(2014, 5, 13), QTime(12, 0));
    // Client and shop get the same noon, so that the stored day can be written as a plain number.
    Clock::setDate(noon);
    shop.setClock(noon.toSecsSinceEpoch());
    VLAdsService ads;
    const auto pageAskedFor = [&] {
        await<VLADList>([&](auto done) { EXPECT_TRUE(ads.requestForAdsForHomeBanner(done)); });
        const auto request = lastRequest("ad_cpc");
        return QStringList({ request.value("refer"), request.value("page"), request.value("pagesize") }).join(' ');
    };
    // With 19 banners counted today, the next request is for page 20 and is the last: the call
    // after it returns false.
    UserDefaults::set("key_bannerCount", 19);
    UserDefaults::set("key_bannerRequestDate", 20140513);
    EXPECT_EQ(pageAskedFor(), "appBanner_Home 20 1");
    EXPECT_FALSE(ads.requestForAdsForHomeBanner({}));

    // A count from the day before no longer holds, so the pages begin at 1 again.
    UserDefaults::set("key_bannerRequestDate", 20140512);
    EXPECT_EQ(pageAskedFor(), "appBanner_Home 1 1");
}
