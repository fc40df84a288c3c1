#pragma once

#include "cms/target.h"
#include "kit/web/web_view.h"

class CMSTWebToolBarView;

// A web page or a piece of HTML inside a page. It reports where it is sent, and goes there all the same.
class CMSWebView : public VLWebView {
public:
    // The address comes first. The HTML may be an address, too.
    CMSWebView(QRectF frame, const QString &webURL, const QString &htmlString, Weak<CMSTarget> target);
    ~CMSWebView() override;

    void addToolBar(); // It slides in once there is somewhere to go back or forward to.

private:
    void display() override;
    bool shouldLoad(ui::WebPage &page, const QString &url, bool tapped) override;
    void didStartLoad(ui::WebPage &page) override;
    void didFinishLoad(ui::WebPage &page) override;
    void didFailLoad(ui::WebPage &page) override;
    void didShowErrorPage(ui::WebPage &page) override;
    void updateToolBar(ui::WebPage &page, bool isLoading);

    const QString webURL_;
    const QString htmlString_;
    const Weak<CMSTarget> target_;
    Ref<CMSTWebToolBarView> toolBar_;
};
