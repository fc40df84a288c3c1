#pragma once

#include "services/content/cms_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"
#include "ui/web/web_page.h"

// The shop's help: HTML inside composed pages, which link to each other by "page_id".
class H5HelpViewController : public ui::ViewController, public ForAnybody, public ui::WebDelegate {
public:
    H5HelpViewController();

private:
    void viewDidLoad() override;
    bool shouldLoad(ui::WebPage &, const QString &url, bool) override;

    void requestPage();
    void listCMSDataDidLoad(const VLCmsInfo &page);

    QString pageId_ = CmsPage::Help;
    VLCmsService cmsService_;
    Loader loader_ { this, &H5HelpViewController::requestPage };
    const Ref<ui::WebPage> webView_ = make<ui::WebPage>();
};
