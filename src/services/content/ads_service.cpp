/*
 * Fetches adverts and recommended products for several places in the client. The public methods
 * choose an action and the parameters of their place, and request() adds the paging and the
 * picture size; assembleAds() then turns the reply into three product lists with the paid ones
 * marked. Only the home banner keeps state, a count and a day in UserDefaults, which limit how
 * often it asks.
 */
#include "services/content/ads_service.h"

#include "base/user_defaults.h"
#include "services/content/date_utils.h"

static constexpr auto AdvertsAction = "ad_cpc";

namespace Position {
enum : int { Search = 200, Category = 201, Books = 206, Recommended = 209 };
}

static constexpr int BannersADay = 20;
static constexpr auto BannerCountKey = "key_bannerCount";
static constexpr auto BannerDayKey = "key_bannerRequestDate";

static Shared<CommonProduct> advertFrom(const Value &entry)
{
    const auto product = recordFrom<CommonProduct>(entry);
    // Paid and ordinary products can share a list; an ad_id that reads as a number other than 0
    // tells them apart.
    product.edit().is_ads = integerOf(product->ad_id) != 0;
    return product;
}

static VLADList assembleAds(const Value &reply)
{
    VLADList ads;
    Utilities::setValueForModel(ads, reply);
    // The three lists are built apart from the texts, since each entry must pass through
    // advertFrom() to get its is_ads.
    ads.products = recordsFrom(reply["products"], advertFrom);
    ads.productsTop = recordsFrom(reply["products_t"], advertFrom);
    ads.productsBottom = recordsFrom(reply["products_b"], advertFrom);
    return ads;
}

static QString unlessZero(int number)
{
    // A null text stands for a value that isn't set, where "0" would ask for page 0.
    return number == 0 ? QString() : QString::number(number);
}

void VLAdsService::requestForAdsInHomePage(AdPaging paging, AdsAction done)
{
    // The home page, the cart and the home banner share this position, so only refer tells them
    // apart.
    request(AdvertsAction, { { "position", Position::Recommended }, { "refer", "appHome" } }, paging, done);
}

void VLAdsService::requestForAdsInGuessYouLike(AdPaging paging, AdsAction done)
{
    request(AdvertsAction, { { "position", Position::Recommended }, { "refer", "appShoppingCart" } }, paging, done);
}

void VLAdsService::requestForAdsInSearchWithKeyword(const QString &keyword, AdPaging paging, AdsAction done)
{
    const Params place { { "position", Position::Search }, { "refer", "appSearch" }, { "keyword", keyword } };
    request(AdvertsAction, place, paging, done);
}

void VLAdsService::requestForAdsInCategoryWithCategoryId(const QString &categoryId, AdPaging paging, AdsAction done)
{
    const Params place { { "position", Position::Category }, { "extra", categoryId }, { "refer", "appCategory" } };
    request(AdvertsAction, place, paging, done);
}

void VLAdsService::requestForAdsInCategoryForBooksWithCategoryId(
    const QString &categoryId, AdPaging paging, AdsAction done)
{
    const Params place { { "position", Position::Books }, { "extra", categoryId }, { "refer", "appCategory" } };
    request(AdvertsAction, place, paging, done);
}

void VLAdsService::requestForAdsInSingleProductWithPid(const QString &productId, AdPaging paging, AdsAction done)
{
    request("get_product_alsobuy_and_adlist", { { "product_id", productId } }, paging, done);
}

void VLAdsService::requestForAdsInSingleProductForBookWithPid(
    const QString &productId, const QString &categoryId, AdPaging paging, AdsAction done)
{
    const Params place { { "position", Position::Books }, { "refer", "appProduct" }, { "product_id", productId },
        { "extra", categoryId } };
    request(AdvertsAction, place, paging, done);
}

bool VLAdsService::requestForAdsForHomeBanner(AdsAction done)
{
    const int today = DateUtils::getTodayDateId();
    // A count from another day is taken as 0, so nothing has to reset it at midnight.
    const bool isSameDay = UserDefaults::value(BannerDayKey).integer() == today;
    const qint64 sent = isSameDay ? UserDefaults::value(BannerCountKey).integer() : 0;
    if (sent >= BannersADay)
        return false;

    // Stored before the request goes out, so a failed request uses up its number as well. The day
    // must be stored with it, or the first count of a new day would be forgotten by the next call.
    UserDefaults::set(BannerCountKey, sent + 1);
    UserDefaults::set(BannerDayKey, today);
    const Params place { { "position", Position::Recommended }, { "refer", "appBanner_Home" } };
    // One advert a page makes the page number the advert's number: after two requests today, sent
    // is 2 and page 3 is asked for. The pages run from 1 to 20.
    request(AdvertsAction, place, { .page = int(sent + 1), .pageSize = 1 }, done);
    return true;
}

void VLAdsService::request(const QString &action, const Params &place, AdPaging paging, AdsAction done)
{
    const Params rest { { "page", unlessZero(paging.page) }, { "pagesize", unlessZero(paging.pageSize) },
        { "img_size", "b" } };
    asynRead({ action, place + rest }, done, assembleAds);
}
