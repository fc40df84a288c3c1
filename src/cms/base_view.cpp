/*
 * Builds the components of a page from a template and its data, and hands their reports to the
 * delegate. The constructor and refreshBaseView only store the two values; display does the work
 * later, throwing away all old components and composing new ones. References to components from
 * before a building are therefore out of date after it.
 */
#include "cms/base_view.h"

#include "cms/components/linked_views.h"
#include "cms/components/scroll_view.h"
#include "cms/components/timer_label.h"
#include "cms/composition.h"
#include "cms/templates/engine.h"
#include "core/support/views.h"

using VLFunction::findAllSpecifyViewByClass;

CMSBaseView::CMSBaseView(QRectF frame, const Value &templete, const Value &data)
    : View(frame)
    , templete_(templete)
    , templeteData_(data)
{
}

void CMSBaseView::refreshBaseView(const Value &templete, const Value &data)
{
    templete_ = templete;
    templeteData_ = data;
    requestDisplay();
}

void CMSBaseView::refreshSeverTimestamp(double seconds)
{
    // Written as a negated range so that NaN is turned away too.
    constexpr double LatestSeconds = 1e11;
    if (!(seconds > 0 && seconds < LatestSeconds))
        return;
    // The clock is set before the labels refresh, so one that asks serverTime() gets the new time.
    serverClock_ = ServerClock(seconds);
    for (const auto &label : findAllSpecifyViewByClass<CMSTimerLabel>(*this))
        label->refreshData();
}

void CMSBaseView::doneLoading()
{
    for (const auto &scroller : findAllSpecifyViewByClass<CMSScrollView>(*this))
        scroller->doneLoading();
    for (const auto &button : findAllSpecifyViewByClass<CMSActivityButton>(*this))
        button->stopAnimating();
}

Ref<CMSScrollView> CMSBaseView::scroller() const
{
    return findAllSpecifyViewByClass<CMSScrollView>(*this).value(0);
}

void CMSBaseView::display()
{
    // With nothing given and nothing shown the delegate isn't told. If old components are still
    // there it goes on, to clear them.
    if (!templete_ && !templeteData_ && subviews().isEmpty())
        return;
    // Holding the old scroller keeps it alive past removeSubviews, since its offset is read after
    // the new one is built.
    const Ref<CMSScrollView> old = scroller();
    removeSubviews();

    CMSComposition composition(*this, TempleteEngine::layoutInfo(templete_, templeteData_), templeteData_, { this });
    if (TempleteEngine::isDataDrive(templete_))
        composition.reverseDepth();
    isBlank_ = composition.isBlank();

    if (const Ref<CMSScrollView> fresh = scroller(); fresh && old)
        fresh->scrollView().setContentOffset(fresh->scrollView().nearestRest(old->scrollView().contentOffset()));
    // Comes last: the delegate may ask for isBlank() and scroller(), which must already be those
    // of the new page.
    delegate_->cmsBaseViewDidBuild(*this);
}

void CMSBaseView::callTargetTrigger(const QString &link)
{
    if (!link.isEmpty())
        delegate_->cmsBaseViewDidSelect(*this, link);
}

void CMSBaseView::callTargetRederect(const QString &url)
{
    delegate_->cmsBaseViewDidGotRederectURL(*this, url);
}

void CMSBaseView::callTargetWebFinishLoad(ui::WebPage &page)
{
    delegate_->cmsBaseViewDidFinishWebLoad(*this, page);
}
