#pragma once

#include "core/request/outcome.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/toast.h"

// For something that costs the customer anew each time it is sent. A refusal is a toast. If the shop may have acted all
// the same, an alert stays until it is read, and its `doubt` says where to look before trying again.
inline void tellPurchaseFailed(const VLModel &failure, const QString &doubt)
{
    if (isOutcomeUnknown(failure))
        VLAlertView::callAlert("网络异常，没有收到结果", doubt, { "确定" });
    else
        VLToast::showToast(failure.getErrorMsg());
}
