#pragma once

#include "services/wallet/lottery_service.h"
#include "shell/loading/loader.h"
#include "ui/controls/button.h"
#include "ui/screens/view_controller.h"
#include "ui/web/web_page.h"

// A member of the screens that are all a page of the lottery partner. The shop says where that page is.
class PartnerPage {
public:
    // `key` names the address in the shop's reply.
    PartnerPage(ui::ViewController &screen, const char *key);

    void show(Weak<ui::WebDelegate> delegate); // In viewDidLoad(): fills the screen below the status bar, and loads.
    void showFailure(); // With "返回" and "刷新".
    void showBackButton(bool shows) { backBtn_->setHidden(!shows); } // While no page has a way back of its own.

private:
    void requestAddress();
    void addressDidLoad(const VLModel &reply);

    ui::ViewController &screen_;
    const char *const key_;
    VLLotteryService service_;
    Loader loader_ { &screen_, [this] { requestAddress(); } };
    const Ref<ui::View> content_ = make<ui::View>(); // The page and its covers, all below the button.
    const Ref<ui::WebPage> page_ = make<ui::WebPage>();
    const Ref<ui::Button> backBtn_ = make<ui::Button>();
};

// Turns the status bar's spinner while a page loads.
class BusyWhileLoading : public ui::WebDelegate {
public:
    ~BusyWhileLoading() override { setBusy(false); }

protected:
    void didStartLoad(ui::WebPage &) override { setBusy(true); }
    void didFinishLoad(ui::WebPage &) override { setBusy(false); }
    void didFailLoad(ui::WebPage &) override { setBusy(false); }
    void setBusy(bool isBusy);

private:
    bool isBusy_ = false;
};
