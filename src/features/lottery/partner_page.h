#pragma once

#include "kit/web/page_frame.h"
#include "services/wallet/lottery_service.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"

// A member of the screens that are all a page of the lottery partner. The shop says where that page is.
class PartnerPage {
public:
    // `key` names the address in the shop's reply.
    PartnerPage(ui::ViewController &screen, const char *key);

    void show(Weak<ui::WebDelegate> delegate); // In viewDidLoad(): fills the screen, and loads.

private:
    void requestAddress();
    void addressDidLoad(const VLModel &reply);

    ui::ViewController &screen_;
    const char *const key_;
    VLLotteryService service_;
    Loader loader_ { &screen_, [this] { requestAddress(); } };
    const Ref<PageFrame> page_ = make<PageFrame>();
};
