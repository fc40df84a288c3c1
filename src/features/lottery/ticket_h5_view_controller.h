#pragma once

#include "kit/web/web_view.h"
#include "services/content/cms_service.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"

// The web page about a ticket, whose address a composed page names.
class TicketH5ViewController : public ui::ViewController {
public:
    TicketH5ViewController(const QString &pageId, const QString &lotteryId);

    void h5BackAction(); // One step back in the page, or else out of the screen.

private:
    void viewDidLoad() override;
    void requestPage();
    void dataDidLoad(const VLCmsInfo &page);
    Params additionalParams() const;

    const QString pageId_;
    const QString lotteryId_;
    VLCmsService cmsService_;
    Loader loader_ { this, &TicketH5ViewController::requestPage };
    const Ref<VLWebView> webView_;
};
