#pragma once

#include "services/content/shop_service.h"
#include "shell/current_customer.h"
#include "shell/links/link_data.h"
#include "shell/loading/loader.h"

// Stands in for a shop until the server has said whether its home is native or a web page.
class ShopProloadViewController : public ui::ViewController, public ForAnybody {
public:
    ShopProloadViewController(const QString &shopId, const LinkData &logData);

private:
    void viewDidLoad() override;
    void viewDidAppear() override;
    void viewWillDisappear() override { isOnShow_ = false; }

    void requestShowType();
    void showTypeDidLoad(const ShopShowType &reply);
    void giveWay();

    const QString shopId_;
    const LinkData logData_;
    std::optional<qint64> showType_;
    bool isOnShow_ = false;
    VLShopService service_;
    Loader loader_ { this, &ShopProloadViewController::requestShowType };
};
