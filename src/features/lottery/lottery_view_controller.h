#pragma once

#include "features/lottery/partner_page.h"

// The partner's lottery home or, for the action "1", its list of the customer's tickets.
class LotteryViewController : public ui::ViewController, public BusyWhileLoading {
public:
    explicit LotteryViewController(const QString &actionType);

private:
    void viewDidLoad() override { page_.show(this); }
    void viewWillAppear() override { setBarHidden(true, ui::Animated::Yes); }
    void viewWillDisappear() override { setBusy(false); }

    bool shouldLoad(ui::WebPage &, const QString &url, bool) override;
    void didFinishLoad(ui::WebPage &page) override;
    void didShowErrorPage(ui::WebPage &) override { page_.showBackButton(true); }
    void didFailLoad(ui::WebPage &page) override;

    PartnerPage page_;
};
