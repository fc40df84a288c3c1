/*
 * Lays a reload cover over the host and shows the failure's message. Covers are found again by
 * their class, so callers needn't keep a reference to close them.
 */
#include "features/account/retry_cover.h"

#include "core/request/model.h"
#include "core/support/views.h"
#include "kit/overlays/toast.h"
#include "kit/tables/reload_covers.h"
#include "kit/view_parts.h"

void RetryCover::show(ui::View &host, const VLModel &failure, Action<> retry)
{
    // Otherwise a second failure would stack another cover on the first.
    close(host);
    host.add(make<VLRefreshView>(QRectF(0, 50, host.width(), UIFactory::screenHeight() - 128), retry));
    UIFactory::showErrorMsg(failure.getErrorMsg());
}

void RetryCover::close(ui::View &host)
{
    for (const auto &cover : VLFunction::findAllSpecifyViewByClass<VLRefreshView>(host))
        cover->removeFromSuperview();
}
