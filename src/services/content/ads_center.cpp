/*
 * Remembers the ids of the last few opened adverts in one shared object, turns them into a
 * parameter for the checkout, and reports clicks to an advert's own address.
 */
#include "services/content/ads_center.h"

#include "base/action.h"
#include "base/text.h"
#include "core/support/data.h"
#include "core/support/links.h"
#include "net/http.h"
#include "services/product/common_product.h"

static constexpr int MostAdverts = 5;

VLAdsCenter &VLAdsCenter::sharedInstance()
{
    static VLAdsCenter center;
    return center;
}

void VLAdsCenter::addAd(const CommonProduct &advert)
{
    // Opening an advert again moves it to the end instead of doubling it: a, b, c becomes b, c, a.
    adIds_.removeOne(advert.ad_id);
    adIds_.append(advert.ad_id);
    if (adIds_.size() > MostAdverts)
        adIds_.removeFirst();
}

void VLAdsCenter::clickAd(const CommonProduct &advert)
{
    // The task gets its own copy of the url, as it may outlive the advert.
    if (VLFunction::isWebAddress(advert.callback_url))
        onWorkerThread([url = advert.callback_url] { net::fetch({ url }); });
}

QString VLAdsCenter::calculateString() const
{
    if (adIds_.isEmpty())
        return "";
    // Ids 12 and 34 end the text as "|12,34".
    QString text = "&order_follow_source=vlapp_iphone|";
    for (int index = 0; index < adIds_.size(); ++index) {
        if (VLFunction::checkStringValid(adIds_[index]))
            text += (index == 0 ? "" : ",") + escapeValue(adIds_[index]);
    }
    return text;
}
