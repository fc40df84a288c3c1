#pragma once

#include "core/request/old_service.h"
#include "services/product/common_product.h"

// Products for one place in the client. The paid ones have `is_ads`.
struct VLADList : VLModel {
    TEXT_FIELDS(ad_style, logUrl)

    Records<CommonProduct> products;
    Records<CommonProduct> productsTop; // For the top of a list …
    Records<CommonProduct> productsBottom; // … and for its end.
};

// What is 0 is left to the server.
struct AdPaging {
    int page = 0;
    int pageSize = 0;
};

class VLAdsService : public VLOldService {
public:
    using AdsAction = Action<const VLADList &>;

    void requestForAdsInHomePage(AdPaging paging, AdsAction done);
    void requestForAdsInGuessYouLike(AdPaging paging, AdsAction done);
    void requestForAdsInSearchWithKeyword(const QString &keyword, AdPaging paging, AdsAction done);
    void requestForAdsInCategoryWithCategoryId(const QString &categoryId, AdPaging paging, AdsAction done);
    void requestForAdsInCategoryForBooksWithCategoryId(const QString &categoryId, AdPaging paging, AdsAction done);

    // What others have bought with it, and adverts among that.
    void requestForAdsInSingleProductWithPid(const QString &productId, AdPaging paging, AdsAction done);
    void requestForAdsInSingleProductForBookWithPid(
        const QString &productId, const QString &categoryId, AdPaging paging, AdsAction done);

    // Today's next single advert. After the twentieth it answers false, and nobody is called.
    bool requestForAdsForHomeBanner(AdsAction done);

private:
    void request(const QString &action, const Params &place, AdPaging paging, AdsAction done);
};
