#pragma once

#include "features/lottery/partner_page.h"

// The partner's lottery home or, for the action "1", its list of the customer's tickets.
class LotteryViewController : public ui::ViewController, public ui::WebDelegate {
public:
    explicit LotteryViewController(const QString &actionType);

private:
    void viewDidLoad() override { page_.show(this); }
    void viewWillAppear() override { setBarHidden(true, ui::Animated::Yes); }
    bool shouldLoad(ui::WebPage &, const QString &url, bool) override;

    PartnerPage page_;
};
