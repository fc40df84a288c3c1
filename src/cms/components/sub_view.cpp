#include "cms/components/sub_view.h"

#include "cms/composition.h"

CMSSubView::CMSSubView(QRectF frame, const Value &templete, const Value &data, const CMSContext &context)
    : View(frame)
{
    setClips(true);
    const CMSComposition composition(*this, templete["layoutInfo"].elements(), data, context);
    setHeight(height() + composition.growth());
}
