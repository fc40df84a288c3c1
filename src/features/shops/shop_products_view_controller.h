/*
 * Declares the product list of one shop, which can be opened from a ready listing or from a link.
 * The listing fixes category and keyword for the screen's lifetime, while the order may change
 * through the sort bar.
 */
#pragma once

#include "features/shops/shop_listing.h"
#include "kit/tables/table_view_v2.h"
#include "services/content/shop_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"

// Products of one shop, page by page.
class ShopProductsViewController : public ui::ViewController, public ForAnybody, public VLTableViewV2Delegate {
public:
    ShopProductsViewController(const QString &shopID, const ShopListing &listing);
    ShopProductsViewController(const QString &shopID, const QString &linkURL);

private:
    void viewDidLoad() override;
    void VLTableViewV2DidTrigger(ListTrigger trigger, VLTableViewV2 &) override;

    void setUpLoader();
    void sortTabViewDidSelectSort(const QString &key);
    void shopSearch(int page);
    void shopSearchDidLoad(const VLSearchstore &page);
    void showRows();
    void openProduct(const Shared<Storeproduct> &product);

    const QString shopID_;
    // False for new arrivals, whose order can't be changed.
    const bool hasSortBar_;
    // Sent with each page. Only sortType changes after construction.
    ShopQuery query_;
    VLShopService service_;
    Loader loader_ { this, &ShopProductsViewController::shopSearch };
    const Ref<VLTableViewV2> list_ = make<VLTableViewV2>(QRectF(0, 0, 320, 480));
};
