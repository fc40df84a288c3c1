/*
 * Declares a load in up to two requests, tied together by one loader.
 */
#pragma once

#include "cms/recommendations/recommendation.h"
#include "services/product/bang_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"

// "猜你喜欢": personal recommendations, or the best-sellers for a customer who has none.
class GuessYouLikeViewController : public ui::ViewController, public ForAnybody {
public:
    GuessYouLikeViewController();

private:
    void viewDidLoad() override;

    void requestData();
    void requestBestSellers();
    // May turn to requestBestSellers instead of showing its reply.
    void listReco(const Reco &reply);
    void show(const QList<Recommendation> &products);

    VLBangService recoService_;
    // Each load begins at requestData, so the login state is checked anew.
    Loader loader_ { this, &GuessYouLikeViewController::requestData };
};
