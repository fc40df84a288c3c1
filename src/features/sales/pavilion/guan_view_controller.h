#pragma once

#include "cms/cms_view.h"
#include "shell/current_customer.h"
#include "ui/controls/button.h"
#include "ui/screens/view_controller.h"

// A pavilion: a composed page with a search of its own.
class GuanViewController : public ui::ViewController, public ForAnybody, public CMSViewDelegate {
public:
    explicit GuanViewController(const QString &cmsPageID);

private:
    void viewDidLoad() override;
    void refreshContentViewFinished(VLCMSView &) override;
    void openSearch();

    const Ref<VLCMSView> page_;
    const Ref<ui::Button> searchButton_ = make<ui::Button>(QRectF(0, 0, 30, 44));
};
