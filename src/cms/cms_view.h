#pragma once

#include "cms/base_view.h"
#include "core/logs/log_names.h"
#include "services/content/cms_service.h"
#include "shell/loading/loader.h"

class VLCMSView;

struct CMSViewDelegate {
    virtual ~CMSViewDelegate() = default;

    virtual void refreshContentViewFinished(VLCMSView &) {} // It has loaded its page by itself; building follows.
    virtual void contentViewDidBuild(VLCMSView &) {} // After every building: the place to ask for the new scroller.
};

// A page that the server composes, for any screen to hold. When first shown it loads the page, unless it was given
// the data. It opens the page's links itself.
class VLCMSView : public ui::View, public CMSBaseViewDelegate {
public:
    VLCMSView(QRectF frame, const QString &cmsPageID, LogPage logPageID = LogPage::None);

    void setDelegate(Weak<CMSViewDelegate> delegate) { delegate_ = std::move(delegate); }
    void setLinkURL(const QString &link) { linkURL_ = link; } // That opened the page. Decides on the fallback template.
    void setCmsData(const Value &data); // A reply's `dictOriginalData`. Also replaces a page that shows.
    void refreshCMSData();

    const QString &cmsPageID() const { return cmsPageID_; }
    const Value &cmsData() const { return cmsData_; }
    CMSBaseView &contentView() const { return *contentView_; }

private:
    void display() override;
    void requestPage();
    void cmsDataDidLoad(const VLCmsInfo &reply);
    void layoutContentView();
    Value getForceTemplete() const;
    void addBadgeToIcons();
    void handleLinkURL(const QString &link);

    void cmsBaseViewDidBuild(CMSBaseView &) override;
    void cmsBaseViewDidSelect(CMSBaseView &, const QString &link) override { handleLinkURL(link); }
    void cmsBaseViewDidGotRederectURL(CMSBaseView &, const QString &url) override { handleLinkURL(url); }

    const Ref<CMSBaseView> contentView_ = make<CMSBaseView>(bounds());
    const QString cmsPageID_;
    const LogPage logPageID_;
    QString linkURL_;
    Value cmsData_;
    VLCmsService cmsService_;
    Loader loader_ { this, &VLCMSView::requestPage };
    Timer badgeTimer_;
    Weak<CMSViewDelegate> delegate_;
};
