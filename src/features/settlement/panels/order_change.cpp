#include "features/settlement/panels/order_change.h"

#include "core/request/outcome.h"
#include "features/settlement/settlement_rules.h"
#include "kit/overlays/toast.h"
#include "kit/panels/side_panel.h"

Action<> OrderChange::closingPanel()
{
    return Action<>::unowned([] { SidePanel::close(); });
}

LoaderOptions OrderChange::loadingOfChoices() const
{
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

void OrderChange::hear(const VLModel &reply, const Action<> &updata, const Action<> &accepted)
{
    using namespace SettlementRules;
    if (!reply.hasError || isOutcomeUnknown(reply) || endsSettlement(reply))
        updata();
    if (!reply.hasError)
        return accepted();
    VLToast::showToast(reply.getErrorMsg());
    if (endsSettlement(reply))
        SidePanel::close();
}
