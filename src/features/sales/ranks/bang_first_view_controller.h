/*
 * Declares a screen whose loader is bound to requestIndex and which holds the service to ask and a
 * table; indexDidLoad takes the reply.
 */
#pragma once

#include "kit/tables/table_view_v2.h"
#include "services/product/bang_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"

// The index of rank lists.
class VLBangFirstViewController : public ui::ViewController, public ForAnybody {
private:
    void viewDidLoad() override;
    void requestIndex();
    void indexDidLoad(const VLModel &reply);

    VLBangService service_;
    Loader loader_ { this, &VLBangFirstViewController::requestIndex };
    const Ref<VLTableViewV2> list_ = make<VLTableViewV2>();
};
