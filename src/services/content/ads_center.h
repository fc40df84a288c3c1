#pragma once

#include <QStringList>

struct CommonProduct;

// The adverts that the customer has opened lately, so that an order can be credited to them. Not kept over a restart.
class VLAdsCenter {
public:
    static VLAdsCenter &sharedInstance();

    void addAd(const CommonProduct &advert);
    static void clickAd(const CommonProduct &advert); // Tells the advert's server, and waits for no answer.

    QString calculateString() const; // For the end of the checkout's address. Empty without adverts.

private:
    QStringList adIds_; // The oldest first.
};
