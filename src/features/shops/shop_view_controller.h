#pragma once

#include "cms/base_view.h"
#include "services/content/shop_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"

inline constexpr auto UnnamedShopTitle = "店铺"; // Until the name has come, which may be never.

// A merchant's native home: its data in the template "templete_shop_home", whose local links lead into the shop.
class ShopViewController : public ui::ViewController, public ForAnybody, public CMSBaseViewDelegate {
public:
    explicit ShopViewController(const QString &shopID);

    void handleLocalLinkURL(const QString &link);

private:
    void viewDidLoad() override;
    void cmsBaseViewDidSelect(CMSBaseView &, const QString &link) override { handleLocalLinkURL(link); }
    void cmsBaseViewDidGotRederectURL(CMSBaseView &, const QString &link) override { handleLocalLinkURL(link); }

    void loadShopHome();
    void shopHomeDidLoad(const VLShopstore &shop);
    void loadShopScroll();
    void LayoutContentView(const VLModel &banners);
    void triggerShopSearch(const QString &keyword);

    const QString shopID_;
    VLShopstore shop_;
    VLShopService service_;
    Loader loader_ { this, &ShopViewController::loadShopHome };
    Loader scrollLoader_ { this, &ShopViewController::loadShopScroll };
    const Ref<CMSBaseView> contentView_ = make<CMSBaseView>();
};
