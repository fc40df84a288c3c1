#pragma once

#include "core/logs/user_operate_log.h"
#include "features/product/rows/row_plan.h"
#include "features/product/together/partner_selection.h"
#include "services/content/ads_service.h"
#include "services/product/review_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"

class CollectButton;
class ProductPurchase;
class ProductPageTable;
class SelectExpressView;
class VLScrollerImageView;

// The page of one product. It shows as soon as the product has come; reviews, the merchant's ratings and
// recommendations follow one after the other, and each may fail unnoticed. Buying is ProductPurchase's.
class SingleProductViewController : public ui::ViewController, public ForAnybody, public UserOperateLogPageSource {
public:
    explicit SingleProductViewController(const QString &productId);
    ~SingleProductViewController() override;

    LogPageEntry logPageEntry() const override { return { LogPage::Product }; }
    LogPageData logPageData() const override { return { LogPage::Product, productId_ }; }

    const Shared<PartnerSelection> &partnerSelection() const { return partnerSelection_; } // For buying together.

private:
    void viewDidLoad() override;
    void viewWillDisappear() override;

    void getProductInfo();
    void productDataDidLoad(const ProductV2 &product);
    void reviewDataDidLoad(const VLProductReviewsInfo &reviews);
    void shopDSRDataDidLoad(const ShopDSR &ratings);
    void getAdsProducts();
    void adsDataDidLoad(const VLADList &ads);

    Ref<ui::View> makeHeader();
    void showMainView(std::optional<RowKind> changed = {});
    void showRows(std::optional<RowKind> changed);
    void loadSendTime();
    void deliveryDidChange();
    void buyBarDidAppear();

    void didSelectRow(const ProductRow &row);
    void openPromotion(const Shared<PromoModelV2> &promotion);
    void openAuthorWorks();
    void openRankList();
    void openWebPage(const QString &title);
    void openBigImage();
    void clickTryReadButton();
    void clickShareButton();
    void log(LogEvent event) const;

    const QString productId_;
    ProductPageContent content_;
    const Shared<PartnerSelection> partnerSelection_ = Shared<PartnerSelection>::create();
    VLProductService productService_;
    VLReviewService reviewService_;
    VLAdsService adsService_;
    Loader loader_ { this, &SingleProductViewController::getProductInfo };

    const Ref<ProductPageTable> tableView_;
    Ref<CollectButton> collectButton_;

    // Null until the product has come.
    Ref<ProductPurchase> purchase_;
    Ref<VLScrollerImageView> scrollImageView_;
    Ref<SelectExpressView> selectExpressView_;
    QString regionId_; // Of the delivery area that the page shows.
};
