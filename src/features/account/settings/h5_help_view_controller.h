/*
 * Declares a web screen that stays in place while its content changes: the id it holds decides
 * which page the loader's next request brings.
 */
#pragma once

#include "kit/web/page_frame.h"
#include "services/content/cms_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"

// The shop's help: HTML inside composed pages, which link to each other by "page_id".
class H5HelpViewController : public ui::ViewController, public ForAnybody, public ui::WebDelegate {
public:
    H5HelpViewController();

private:
    void viewDidLoad() override;
    bool shouldLoad(ui::WebPage &, const QString &url, bool) override;

    void requestPage();
    void listCMSDataDidLoad(const VLCmsInfo &page);

    // Has to be set before the loader is started, since requestPage() takes no argument and reads
    // it from here.
    QString pageId_ = CmsPage::Help;
    VLCmsService cmsService_;
    Loader loader_ { this, &H5HelpViewController::requestPage };
    const Ref<PageFrame> webView_ = make<PageFrame>();
};
