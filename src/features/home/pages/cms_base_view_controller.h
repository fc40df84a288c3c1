#pragma once

#include "base/clock.h"
#include "services/content/cms_service.h"
#include "shell/loading/loader.h"
#include "shell/screens.h"

// The screen for any CMS page. It loads the page; its template or else its first component decides what shows it.
class CMSBaseViewController : public ui::ViewController {
public:
    explicit CMSBaseViewController(const CmsPageLink &link);

private:
    void viewDidLoad() override;
    void viewWillAppear() override;
    bool hidesBar() const;

    Params filterParams() const;
    void update();
    void dataDidLoad(const VLCmsInfo &reply);

    // Each is false if the page has nothing to show.
    bool showPage(const VLCmsInfo &page);
    bool showByTemplete(const Value &pageData, const QString &ownTemplete, const Value &forcedTemplete);
    bool showByFirstComponent(const VLCmsInfo &page);
    bool showCoupons(const VLCmsInfo &page);

    void showTopic(const Value &pageData);
    void embed(const Ref<ViewController> &child);
    void offerWebBackButton();
    void h5BackAction();
    void handOverTo(const QString &link);
    void delayPop();

    const CmsPageLink link_;
    VLCmsService cmsService_;
    Loader loader_ { this, &CMSBaseViewController::update };
    Ref<ViewController> child_;
    QString handOverLink_; // Of the screen that takes this one's place.
    Timer handOverTimer_;
};
