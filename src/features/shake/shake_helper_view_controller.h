#pragma once

#include "kit/web/page_frame.h"
#include "services/content/cms_service.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"

// The rules of the shake game, which the shop keeps as a composed page. Without them it leaves by itself.
class VLShakeHelperViewController : public ui::ViewController {
public:
    VLShakeHelperViewController();

private:
    void viewDidLoad() override;
    void viewWillAppear() override { loader_.refresh(); }
    void requestRules();
    void cmsInfosDidLoad(const VLCmsInfo &page);
    void rulesDidFail(const VLModel &failure);

    VLCmsService cmsService_;
    Loader loader_ { this, &VLShakeHelperViewController::requestRules };
    const Ref<PageFrame> webView_ = make<PageFrame>();
};
