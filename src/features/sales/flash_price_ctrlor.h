#pragma once

#include "kit/tables/table_view_v2.h"
#include "services/content/flash_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"

// Today's flash prices. A page that fails ends the list, unless it is the first.
class FlashPriceCtrlor : public ui::ViewController, public ForAnybody, public VLTableViewV2Delegate {
private:
    void viewDidLoad() override;
    void loadFlashList(int page);
    void overLoadFlashList(const VLModel &reply);
    void showRows(bool areAll);

    void VLTableViewV2DidTrigger(ListTrigger, VLTableViewV2 &) override { loader_.loadMore(); }

    VLFlashService flashService_;
    Loader loader_ { this, &FlashPriceCtrlor::loadFlashList };
    const Ref<VLTableViewV2> listTable_ = make<VLTableViewV2>();
};
