#include "kit/tables/table_view_v2.h"

#include "base/text.h"

// Refreshing and loading more. The rows are kept in table_view_v2_rows.cpp.

static constexpr double ReturnToTopDelay = 0.5;

VLTableViewV2::VLTableViewV2(QRectF frame)
    : View(frame)
    , moreFooterView_(make<VLTMoreFooterView>(width(), Action<>(this, [this] { tableTrigger(ListTrigger::LoadMore); })))
    , refreshCoverView_(
          make<VLTRefreshCoverView>(bounds(), Action<>(this, [this] { beginLoading(ListTrigger::Refresh); })))
{
    add(tableView_).setResizing(ui::FlexibleSize);
    tableView_->setDataSource(this);
    tableView_->setDelegate(this);
    refreshCoverView_->setResizing(ui::FlexibleSize);
    dragRefreshControll_->on(ui::Changed, { this, &VLTableViewV2::dragRefreshAction });
}

void VLTableViewV2::setRefreshDateParams(const RefreshDateParams &params)
{
    refreshDateParams_ = params;
    if (params.placeholder.isEmpty())
        return;
    showRefreshTitle(params.placeholder);
    keepInside(*tableView_, dragRefreshControll_, true);
}

void VLTableViewV2::showRefreshTitle(const QString &text)
{
    ui::StyledText title(text);
    if (refreshDateParams_->color.isValid())
        title.setColor(refreshDateParams_->color);
    if (refreshDateParams_->font)
        title.setFont(*refreshDateParams_->font);
    dragRefreshControll_->setTitle(title);
}

void VLTableViewV2::refreshTable()
{
    const Ref<VLTableViewV2> keep = this;
    markRowsShown();
    tableView_->reload();
    doneLoading(); // Only now: a scroll step at the end of the old rows would ask for yet another page.
    showEnds();
}

void VLTableViewV2::showEnds()
{
    const bool loadsMore = loadMoreStyle_ != LoadMoreStyle::None;
    const bool refreshes = refreshStyle_ == RefreshStyle::Pull;
    tableView_->setFooterView(loadsMore ? moreFooterView_ : nullptr);
    const bool isFilled = tableView_->contentSize().height() > tableView_->height();
    keepInside(*tableView_, dragRefreshControll_, refreshes);
    keepInside(*tableView_, logoHeaderView_, !refreshes && logoHeaderView_->logo());
    keepInside(*tableView_, logoFooterView_, !loadsMore && isFilled && logoFooterView_->logo());
}

void VLTableViewV2::showTapRefreshCover()
{
    clearDatas();
    refreshTable();
    refreshCoverView_->setFrame(bounds());
    add(refreshCoverView_);
}

void VLTableViewV2::tableTrigger(ListTrigger trigger)
{
    if (trigger == ListTrigger::Refresh ? refreshStyle_ != RefreshStyle::None : loadMoreStyle_ != LoadMoreStyle::None)
        beginLoading(trigger);
}

void VLTableViewV2::dragRefreshAction()
{
    if (loading_ || refreshStyle_ == RefreshStyle::None)
        dragRefreshControll_->endRefreshing();
    else
        beginLoading(ListTrigger::Refresh);
}

void VLTableViewV2::beginLoading(ListTrigger trigger)
{
    if (loading_)
        return;
    const Ref<VLTableViewV2> keep = this;
    loading_ = trigger;
    if (trigger == ListTrigger::LoadMore) {
        moreFooterView_->startWaiting();
    } else {
        if (refreshCoverView_->superview())
            refreshCoverView_->startWaiting();
        if (dragRefreshControll_->superview() && !dragRefreshControll_->isRefreshing()) {
            dragRefreshControll_->beginRefreshing();
            tableView_->setContentOffset({ 0, -dragRefreshControll_->height() }, ui::Animated::Yes);
        }
    }
    delegate_->VLTableViewV2DidTrigger(trigger, *this);
}

void VLTableViewV2::doneLoading()
{
    const Ref<VLTableViewV2> keep = this;
    if (loading_ == ListTrigger::Refresh)
        endRefresh();
    moreFooterView_->stopWaiting();
    loading_.reset();
}

void VLTableViewV2::endRefresh()
{
    refreshCoverView_->stopWaiting();
    refreshCoverView_->removeFromSuperview();
    if (!dragRefreshControll_->isRefreshing())
        return;
    if (const auto &params = refreshDateParams_)
        showRefreshTitle(params->head + dateText(Clock::date(), params->format) + params->tail);
    dragRefreshControll_->endRefreshing();
    after(ReturnToTopDelay, { this, [this] { tableView_->setContentOffset({ 0, 0 }, ui::Animated::Yes); } });
}

void VLTableViewV2::didScroll(ui::ScrollView &list)
{
    delegate_->VLTableViewV2DidScroll(*this);
    const double lastOffset = list.contentSize().height() - list.height();
    const bool isNearEnd = lastOffset >= 0 && list.contentOffset().y() >= lastOffset - VLTMoreFooterView::Height;
    if (loadMoreStyle_ == LoadMoreStyle::Automatic && isNearEnd)
        beginLoading(ListTrigger::LoadMore);
}

void VLTableViewV2::didEndDragging(ui::ScrollView &, bool willDecelerate)
{
    delegate_->VLTableViewV2DidEndDragging(*this, willDecelerate);
}

void VLTableViewV2::didEndDecelerating(ui::ScrollView &)
{
    delegate_->VLTableViewV2DidEndDecelerating(*this);
}
