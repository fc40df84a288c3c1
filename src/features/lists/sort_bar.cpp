/*
 * Shows the five sort tabs and turns the selected one into a SortType. The bar keeps no sort order
 * itself: the caller passes the current one to sortTypeAfterTap() and gives the result back to
 * showDirectionOf() for the arrow.
 */
#include "features/lists/sort_bar.h"

namespace {

// Indexes into tabTitles(), so both must keep the same order.
enum Tab { Default, Sales, Rating, Price, Newest };

QStringList tabTitles()
{
    return { "默认", "销量", "评分", "价格⇅", "最新" };
}

}

SortBar::SortBar(Action<> tapped)
    : View({ 0, 0, 320, 43 })
    , tabs_(make<VLSegmentedControl>(tabTitles(), bounds()))
{
    setClips(true);
    add(tabs_).setSendActionWhenSelected(true);
    tabs_->on(ui::Changed, { this, [tapped] { tapped(); } });
}

QString SortBar::selectedName() const
{
    return tabTitles()[tabs_->selectedSegmentIndex()].remove(u'⇅');
}

SortType SortBar::sortTypeAfterTap(SortType before, bool isSearch) const
{
    switch (tabs_->selectedSegmentIndex()) {
    case Sales:
        return SortType::MostSold;
    case Rating:
        return SortType::BestRated;
    case Price:
        // Default gives Cheapest, the next tap Dearest, and the one after that Cheapest again.
        return before == SortType::Cheapest ? SortType::Dearest : SortType::Cheapest;
    case Newest:
        return isSearch ? SortType::NewArrivals : SortType::Newest;
    default:
        return SortType::Default;
    }
}

void SortBar::showDirectionOf(SortType sortType)
{
    // Resetting all titles first takes away an arrow that an earlier price order has left.
    tabs_->resetItems(tabTitles());
    if (tabs_->selectedSegmentIndex() == Price)
        tabs_->setTitle(sortType == SortType::Cheapest ? "价格↑" : "价格↓", Price);
}

void SortBar::setCollapsed(bool collapsed)
{
    isCollapsed_ = collapsed;
    tabs_->setHideSegments(collapsed);
}
