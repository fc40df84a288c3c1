/*
 * Composes a nested template into a tagged view, then grows that view, never shrinking it, to fit
 * grids that outgrew their plan.
 */
#include "cms/components/sub_view.h"

#include "cms/composition.h"

CMSSubView::CMSSubView(QRectF frame, int tag, const Value &templete, const Value &data, const CMSContext &context)
    : View(frame)
{
    setClips(true);
    setTag(tag); // Its own components may name it.
    const CMSComposition composition(*this, templete["layoutInfo"].elements(), data, context);
    setHeight(std::max(height(), composition.neededHeight()));
}
