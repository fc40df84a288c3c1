#pragma once

#include "cms/base_view.h"
#include "services/content/cms_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"

// A page that is drawn from a layout template, as a screen or inside one. Its title and its share button go onto the
// bar of the screen that it lies in.
class FreeViewController : public ui::ViewController, public ForAnybody, public CMSBaseViewDelegate {
public:
    // The forced template is for data that brings none along: one of TempleteEngine::bundleFile().
    FreeViewController(const QString &cmsID, const Value &cmsData, const Value &forceTemplete = {});
    explicit FreeViewController(const QString &linkURL); // Loads the page that its "page_id" names.

    bool bShowSystemNavation() const; // The template asks for the navigation bar, or there is no page.

private:
    void viewDidLoad() override;
    void viewWillAppear() override { resetSystemNavigationBar(); }
    void loadCMSData();
    void cmsDataDidLoad(const VLCmsInfo &reply);
    void setCmsData(const Value &data);
    void resetSystemNavigationBar();
    ui::NavigationItem &superNavigationItem();
    void offerShare(const QString &escapedLink);
    void callBackToManagerLinkURL(const QString &link);

    void cmsBaseViewDidBuild(CMSBaseView &canvas) override;
    void cmsBaseViewDidSelect(CMSBaseView &, const QString &link) override;
    void cmsBaseViewDidGotRederectURL(CMSBaseView &, const QString &url) override;
    void cmsBaseViewDidFinishWebLoad(CMSBaseView &, ui::WebPage &page) override;

    const Ref<CMSBaseView> contentView_ = make<CMSBaseView>();
    const QString cmsID_;
    const Value forceTemplete_;
    Value cmsData_;
    Value templete_;
    bool isBlank_ = false; // Nothing of the page could be drawn.
    VLCmsService cmsService_;
    Loader loader_ { this, &FreeViewController::loadCMSData };
};
