#pragma once

#include "base/clock.h"
#include "features/home/recommendations/product_recommend_view.h"
#include "services/content/ads_service.h"
#include "shell/loading/sending.h"

// While the home screen shows, this brings up a recommended product from time to time.
class ProductRecommendTask : public Object {
public:
    static ProductRecommendTask &sharedInstance();

    void start(); // Unless the shop has switched it off.
    void stop();
    void setIsShow(bool isShow); // Off, the timer runs on but nothing comes up.
    static int getCurrentDate(); // Spare. Today, as the number 20140305.

private:
    void tickEvery(double seconds);
    void requestProductRecommend();
    void recommendDidLoad(const VLADList &reply);
    void didChoose(VLProductRecommendView::Choice choice);
    void addCollect();

    Timer timer_;
    bool isShow_ = false;
    bool hasRun_ = false; // Until then the first wait is shorter.
    VLAdsService adsService_;
    Sending wishing_ { this };
    Shared<CommonProduct> product_; // The last one shown.
};
