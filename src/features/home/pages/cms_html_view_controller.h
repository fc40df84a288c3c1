#pragma once

#include "kit/web/page_frame.h"
#include "services/content/cms_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"

// A CMS page whose components carry HTML. Its links to anything but the web are the client's own.
class CMSHtmlViewController : public ui::ViewController, public ForAnybody, public ui::WebDelegate {
public:
    explicit CMSHtmlViewController(const QString &pageID);

    void update(); // It loads its page by itself.
    void updateHtmlContentWithHtml(const QString &html, const QString &title);
    void updateHtmlContent(const VLCmsInfo &page);
    void updateHtmlContentWithComponent65(const VLCmsInfo &page); // A review in full.

private:
    void viewDidLoad() override;
    void requestPage();
    void dataDidLoad(const VLCmsInfo &page);
    bool shouldLoad(ui::WebPage &, const QString &url, bool) override;

    const QString pageID_;
    VLCmsService cmsService_;
    Loader loader_ { this, &CMSHtmlViewController::requestPage };
    const Ref<PageFrame> webView_ = make<PageFrame>();
};
