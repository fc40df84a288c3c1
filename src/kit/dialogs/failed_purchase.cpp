#include "kit/dialogs/failed_purchase.h"

#include "base/clock.h"
#include "core/request/outcome.h"
#include "kit/dialogs/alert_view.h"
#include "kit/dialogs/dialog.h"
#include "kit/overlays/toast.h"
#include "ui/views/window.h"

// The alert that has asked whether to buy may still be fading, and would keep this one out.
static void alertWhenFree(const QString &doubt)
{
    if (overlaysOn<Dialog>(ui::window()).isEmpty())
        VLAlertView::callAlert("网络异常，没有收到结果", doubt, { "确定" });
    else
        after(0.1, Action<>::unowned([doubt] { alertWhenFree(doubt); }));
}

void tellPurchaseFailed(const VLModel &failure, const QString &doubt)
{
    if (isOutcomeUnknown(failure))
        alertWhenFree(doubt);
    else
        VLToast::showToast(failure.getErrorMsg());
}
