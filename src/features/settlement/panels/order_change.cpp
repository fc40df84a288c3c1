/*
 * Connects a panel's requests to the settlement behind it. A refusal that ends the settlement runs
 * updata and closes the panel; for any other refusal, a sent change shows the server's message and
 * leaves the panel open.
 */
#include "features/settlement/panels/order_change.h"

#include "features/settlement/settlement_rules.h"
#include "kit/overlays/toast.h"
#include "kit/panels/side_panel.h"

OrderChange::OrderChange(ui::ViewController *panel, Action<> updata)
    : panel_(*panel)
    , updata_(std::move(updata))
    , sending_(panel)
{
}

void OrderChange::closePanel()
{
    SidePanel::close();
}

void OrderChange::hearRefusal(const VLModel &reply)
{
    VLToast::showToast(reply.getErrorMsg());
    if (SettlementRules::endsSettlement(reply))
        SidePanel::close();
}

Action<const VLModel &> OrderChange::refused() const
{
    // The lambda holds its own copy of updata and calls a static method, so it does not need this
    // object itself.
    const auto refused = [updata = updata_](const VLModel &reply) {
        if (SettlementRules::endsSettlement(reply))
            updata();
        hearRefusal(reply);
    };
    return { &panel_, refused };
}

void OrderChange::setUp(const Waiting &waiting)
{
    sending_.setUp({ .waiting = waiting,
        .isHarmlessTwice = true,
        .login = SendingOptions::Login::Never,
        .refused = refused(),
        .reload = updata_ });
}

LoaderOptions OrderChange::loadingOfChoices() const
{
    // Shows no message itself, since the toast option below already asks for one.
    const auto didFail = [updata = updata_](const VLModel &reply) {
        if (SettlementRules::endsSettlement(reply)) {
            updata();
            SidePanel::close();
        }
    };
    return { .failure = FailureCover::line(),
        .toast = LoaderOptions::Toast::Always,
        .login = LoaderOptions::Login::Never,
        .didFail = Action<const VLModel &>::unowned(didFail) };
}
