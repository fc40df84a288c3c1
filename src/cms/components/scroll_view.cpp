/*
 * Wraps a scroller and keeps what lies at its ends in step with its position. Each move reaches
 * followPull, which places the two logos and shifts the brand pictures. Components are added first
 * and then measured by fixContentSize, which also collects the brand views and calls followPull.
 * Refreshing is a cycle of its own: the control's change event sends the refresh link to the
 * target, and doneLoading ends the control's wait and removes the cover.
 */
#include "cms/components/scroll_view.h"

#include "base/text.h"
#include "cms/components/brand_view.h"
#include "core/support/views.h"
#include "kit/refreshing/refresh_view.h"

namespace {

// Tells of every move without taking the place of the delegate.
class WatchedScrollView : public ui::ScrollView {
public:
    WatchedScrollView(QRectF frame, Action<> moved)
        : ScrollView(frame)
        , moved_(std::move(moved))
    {
    }

private:
    void didMove() override { moved_(); }

    const Action<> moved_;
};

// A logo hugs the content until there is more room than it needs, and then stays in the middle of that.
double gapBeside(const ui::View &logo, double revealed)
{
    // With a logo 40 high, 30 revealed gives no gap, and 60 revealed gives 10 on either side.
    return std::max(revealed - logo.height(), 0.0) / 2;
}

}

CMSScrollView::CMSScrollView(QRectF frame, Weak<CMSTarget> target)
    : View(frame)
    , scrollView_(make<WatchedScrollView>(bounds(), Action<>(this, &CMSScrollView::followPull)))
    , target_(std::move(target))
{
    scrollView_->setResizing(ui::FlexibleSize);
    scrollView_->setAlwaysBounces(Qt::Vertical);
    add(scrollView_);
}

// Defined here, where the classes that the header merely declares are complete.
CMSScrollView::~CMSScrollView() = default;

void CMSScrollView::addComponent(const Ref<View> &view)
{
    components_.append(view);
    scrollView_->add(view);
}

void CMSScrollView::fixContentSize()
{
    // Starting from the view's own height keeps the end of short content, and the footer logo with
    // it, at or below the lower edge.
    double bottom = height();
    for (const Ref<View> &component : components_)
        bottom = std::max(bottom, component->frame().bottom());
    scrollView_->setContentSize({ width(), bottom });
    // A brand view added after this call doesn't follow pulls until the next one.
    brandViews_ = VLFunction::findAllSpecifyViewByClass<CMSBrandView>(*scrollView_);
    followPull();
}

void CMSScrollView::setHeaderLogo(const ui::Image &logo)
{
    showLogo(headerLogo_, logo);
}

void CMSScrollView::setFooterLogo(const ui::Image &logo)
{
    showLogo(footerLogo_, logo);
}

void CMSScrollView::showLogo(const Ref<ui::ImageView> &view, const ui::Image &logo)
{
    if (!logo)
        return;
    // Shrinks a logo that is too wide but never enlarges one: in a width of 320, 640 x 100 becomes
    // 320 x 50, and one 160 wide keeps its size and starts at x = 80.
    const QSizeF size = logo.size() * std::min(width() / logo.size().width(), 1.0);
    view->setImage(logo);
    // The y of 0 is provisional; followPull sets the real one at the next move or fixContentSize.
    view->setFrame({ QPointF((width() - size.width()) / 2, 0), size });
    scrollView_->add(view);
}

void CMSScrollView::enableRefresh(const RefreshDateParams &params)
{
    refreshDateParams_ = params;
    pullRefreshControl_ = make<RefreshView>();
    pullRefreshControl_->on(ui::Changed, { this, &CMSScrollView::refreshDidBegin });
    scrollView_->add(pullRefreshControl_);
}

void CMSScrollView::showTapRefreshCover()
{
    const auto triggerRefresh = [this] {
        if (pullRefreshControl_)
            pullRefreshControl_->beginRefreshing();
    };
    // A cover that already shows is kept, so repeated calls don't stack them.
    if (refreshCoverView_)
        return;
    refreshCoverView_ = make<VLTRefreshCoverView>(bounds(), Action<>(this, triggerRefresh));
    add(refreshCoverView_).setResizing(ui::FlexibleSize);
}

void CMSScrollView::refreshDidBegin()
{
    if (refreshCoverView_)
        refreshCoverView_->startWaiting();
    target_->callTargetTrigger(CMSRefreshLink);
}

void CMSScrollView::doneLoading()
{
    // Does nothing unless a refresh is running, so a cover stays up when a load ends that the
    // control didn't begin.
    if (!pullRefreshControl_ || !pullRefreshControl_->isLoading())
        return;
    if (const auto cover = std::exchange(refreshCoverView_, nullptr))
        cover->removeFromSuperview();
    pullRefreshControl_->endRefreshing();
}

ui::StyledText CMSScrollView::lastRefreshDateAttributed(RefreshText which) const
{
    const RefreshDateParams &params = refreshDateParams_;
    const QString now = params.head + dateText(Clock::date(), params.format) + params.tail;
    ui::StyledText text(which == RefreshText::Placeholder ? params.placeholder : now);
    // An invalid colour or an absent font leaves the text's own in place.
    if (params.color.isValid())
        text.setColor(params.color);
    if (params.font)
        text.setFont(*params.font);
    return text;
}

void CMSScrollView::followPull()
{
    // The offset is negative while the page is pulled down. At -60 a header logo 40 high goes to y
    // = -50, with 10 free above and below it.
    const double offset = scrollView_->contentOffset().y();
    const double end = scrollView_->contentSize().height();
    headerLogo_->setY(-headerLogo_->height() - gapBeside(*headerLogo_, -offset));
    // What is revealed below is the lower edge of the visible part less the end of the content: at
    // offset 560, height 500 and end 1000 that is 60.
    footerLogo_->setY(end + gapBeside(*footerLogo_, offset + scrollView_->height() - end));
    // Scrolling down counts as no pull, so brand pictures keep their resting position then.
    for (const Ref<CMSBrandView> &brand : brandViews_)
        brand->fixBrandPosition(std::max(-offset, 0.0));
}
