/*
 * Tells of a failed purchase by a queued alert if its outcome is unknown, else by a toast with the
 * failure's own message.
 */
#include "kit/dialogs/failed_purchase.h"

#include "core/request/outcome.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/toast.h"

void tellPurchaseFailed(const VLModel &failure, const QString &doubt)
{
    if (isOutcomeUnknown(failure))
        VLAlertView::callAlertWhenFree("网络异常，没有收到结果", doubt, { "确定" });
    else
        VLToast::showToast(failure.getErrorMsg());
}
