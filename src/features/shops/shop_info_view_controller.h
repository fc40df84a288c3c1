#pragma once

#include "services/content/shop_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"

// Who a merchant is and what it promises, in the template "templete_shop_info". Its links do nothing.
class ShopInfoViewController : public ui::ViewController, public ForAnybody {
public:
    static QString getColorStringForServiceID(const QString &id); // As templates write colours.

    explicit ShopInfoViewController(const QString &shopId);

private:
    void viewDidLoad() override;
    void getShopInfo();
    void layoutContents(const VLShopstore &shop);

    const QString shopId_;
    VLShopService service_;
    Loader loader_ { this, &ShopInfoViewController::getShopInfo };
};
