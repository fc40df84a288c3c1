#pragma once

#include "cms/cms_view.h"
#include "features/home/pages/further_pages.h"
#include "shell/current_customer.h"
#include "ui/screens/view_controller.h"

class ProductTable;

// A CMS page that is a list of products, maybe under a banner or a row of shops.
class VLCMSProductListVC : public ui::ViewController, public ForAnybody, public CMSViewDelegate {
public:
    VLCMSProductListVC(const VLCmsInfo &firstPage, const QString &pageId, const Params &filterParams);
    ~VLCMSProductListVC() override;

private:
    void viewDidLoad() override;
    void contentViewDidBuild(VLCMSView &header) override;

    Ref<ui::View> makeHeader(); // Null if the page has none.
    Ref<ui::View> configShopView(const Records<Component63Item> &shops);
    Ref<ui::View> makeBarButtons();
    void open(const QString &link);

    const VLCmsInfo cmsInfo_;
    const QString pageId_;
    const Ref<FurtherPages<ProductListCompo>> furtherPages_;
    const Ref<ProductTable> products_;
};
