/*
 * Keeps a row of slots, each with a zoomer around one page, inside a scroll view that moves page
 * by page. resetPages empties and measures the row; scrollToScrollIndex then moves to a place,
 * sets the dots and builds what is needed there through makePage. When a drag comes to rest, the
 * place is read back from the scroll position, takes the same path and is announced by didSettle.
 * In a circle, fixPositionForCircle swaps a copy for its original once the row stands still.
 */
#include "kit/pagers/pager.h"

#include "kit/palette.h"

#include <algorithm>

static constexpr double MostZoom = 4;
static constexpr QColor OtherDot = Palette::grey(220, 179);

Pager::Pager(QRectF frame)
    : View(frame)
{
    scrollView_->setResizing(ui::FlexibleSize);
    scrollView_->setPaging(true);
    scrollView_->setIndicators(false);
    scrollView_->setDelegate(this);
    add(scrollView_);

    pageCtrl_->setResizing(ui::FlexibleWidth | ui::FlexibleTop);
    pageCtrl_->setInteractive(false);
    pageCtrl_->setColors(OtherDot, Palette::red);
    add(pageCtrl_).setHidden(true);
}

void Pager::resetPages(int count)
{
    // Must come before the slots are refilled: after that the old zoomers could no longer be found
    // and would stay in the row.
    for (int index = 0; index < scrollCount(); ++index)
        clearPageForScrollIndex(index);
    pageCount_ = std::max(count, 0);
    // Three pages in a circle take five places, which hold pages 2, 0, 1, 2, 0. isCircle goes by
    // this surplus, not by the setting, so a changed setting can't upset a row that is already
    // laid out.
    slots_.fill({}, pageCount_ + (circleEnabled_ && count > 1 ? 2 : 0));
    currentScrollIndex_ = scrollIndexForPageIndex(0);
    pageCtrl_->setCount(pageCount_);
    pageCtrl_->setHidden(!pageCtrlEnabled_ || count < 2);
    placeRow();
}

void Pager::loadAllPages()
{
    for (int index = 0; index < scrollCount(); ++index)
        loadPageForScrollIndex(index);
}

void Pager::loadPagesAround(int scrollIndex)
{
    loadPageForScrollIndex(scrollIndex - 1);
    loadPageForScrollIndex(scrollIndex + 1);
    if (!isCircle())
        return;
    // The neighbour is a copy: the jump to its original must find that ready.
    if (scrollIndex == 1)
        loadPageForScrollIndex(pageCount_);
    if (scrollIndex == pageCount_)
        loadPageForScrollIndex(1);
}

void Pager::loadPageForScrollIndex(int scrollIndex)
{
    if (scrollIndex < 0 || scrollIndex >= scrollCount())
        return;
    if (const Ref<ui::ScrollView> built = slots_[scrollIndex].zoomer) {
        if (built->zoom() != 1)
            built->setZoom(1);
        return;
    }
    const Ref<View> page = makePage(pageIndexForScrollIndex(scrollIndex));
    if (scrollIndex >= scrollCount() || slots_[scrollIndex].zoomer)
        return; // Whoever made the page has had all pages replaced.

    const auto zoomer = make<ui::ScrollView>();
    zoomer->setIndicators(false);
    zoomer->setClips(zoomEnabled_);
    zoomer->setZoomLimits(1, MostZoom);
    zoomer->setDelegate(this);
    slots_[scrollIndex] = { zoomer, page };
    placePage(scrollIndex);
    // Without a page the empty zoomer still fills the slot, so makePage isn't asked again at each
    // scroll.
    if (page)
        zoomer->add(page);
    scrollView_->add(zoomer);
}

void Pager::clearPageForScrollIndex(int scrollIndex)
{
    const Slot slot = slots_.value(scrollIndex);
    if (!slot.zoomer)
        return;
    // The local copy of the slot keeps the zoomer and the page alive until they are detached.
    slots_[scrollIndex] = {};
    slot.zoomer->removeSubviews();
    slot.zoomer->removeFromSuperview();
}

Ref<ui::View> Pager::pageAt(int scrollIndex) const
{
    return slots_.value(scrollIndex).page;
}

void Pager::scrollToScrollIndex(int scrollIndex, ui::Animated animated)
{
    const Ref<Pager> keep = this;
    currentScrollIndex_ = scrollIndex;
    pageCtrl_->setCurrent(currentPageIndex());
    scrollView_->setContentOffset({ pageSize_.width() * scrollIndex, 0 }, animated);
    loadPageForScrollIndex(scrollIndex);
    loadPagesAround(scrollIndex);
    // An animated scroll leaves this to didEndScrollAnimation, as a jump now would cut it short.
    if (animated == ui::Animated::No)
        fixPositionForCircle();
}

void Pager::scrollToNextPage()
{
    // Leaves a copy first, so that there is a place to the right: with three pages in a circle,
    // place 4 becomes 1 and the scroll goes to 2.
    fixPositionForCircle();
    scrollToScrollIndex(currentScrollIndex_ + 1 < scrollCount() ? currentScrollIndex_ + 1 : 0, ui::Animated::Yes);
}

void Pager::followScrolling()
{
    // The centre decides: with pages 300 wide and an offset of 160 it lies at 310, so place 1 is
    // current.
    currentScrollIndex_ = scrollIndexAt(scrollView_->visibleContent().center().x());
    pageCtrl_->setCurrent(currentPageIndex());
}

int Pager::scrollIndexAt(double x) const
{
    if (slots_.isEmpty() || pageSize_.width() <= 0)
        return 0;
    return std::clamp(int(x / pageSize_.width()), 0, scrollCount() - 1);
}

int Pager::scrollIndexForPageIndex(int pageIndex) const
{
    return std::clamp(pageIndex, 0, std::max(pageCount_ - 1, 0)) + (isCircle() ? 1 : 0);
}

int Pager::pageIndexForScrollIndex(int scrollIndex) const
{
    // Adding the count keeps the remainder from being negative at place 0: with three pages, (0 -
    // 1 + 3) % 3 is 2, the last page.
    return isCircle() ? (scrollIndex - 1 + pageCount_) % pageCount_ : scrollIndex;
}

void Pager::layout()
{
    // Without this check each layout would scroll again and could break off a movement under way.
    if (pageSize_ == scrollView_->size())
        return;
    const int shown = currentScrollIndex_;
    placeRow();
    scrollToScrollIndex(shown, ui::Animated::No);
}

void Pager::didEndDecelerating(ui::ScrollView &view)
{
    if (scrollView_ != &view || slots_.isEmpty())
        return;
    followScrolling();
    // Builds the neighbours of the new place and leaves a copy, so that didSettle finds the row in
    // its final state.
    scrollToScrollIndex(currentScrollIndex_, ui::Animated::No);
    didSettle();
}

void Pager::didEndScrollAnimation(ui::ScrollView &view)
{
    if (scrollView_ == &view)
        fixPositionForCircle();
}

ui::View *Pager::viewForZooming(ui::ScrollView &view)
{
    const auto slot = std::ranges::find_if(slots_, [&](const Slot &each) { return each.zoomer == &view; });
    return zoomEnabled_ && slot != slots_.end() ? slot->page.get() : nullptr;
}

void Pager::fixPositionForCircle()
{
    const int original = scrollIndexForPageIndex(currentPageIndex());
    // The nested call finds the original already current, so this goes no deeper than one step.
    if (original != currentScrollIndex_)
        scrollToScrollIndex(original, ui::Animated::No);
}

void Pager::placeRow()
{
    pageSize_ = scrollView_->size();
    scrollView_->setContentSize({ pageSize_.width() * scrollCount(), pageSize_.height() });
    for (int index = 0; index < scrollCount(); ++index)
        placePage(index);
}

void Pager::placePage(int scrollIndex)
{
    const Slot slot = slots_[scrollIndex];
    if (!slot.zoomer)
        return;
    slot.zoomer->setFrame({ QPointF(pageSize_.width() * scrollIndex, 0), pageSize_ });
    if (!slot.page)
        return;
    slot.page->setFrame(slot.zoomer->bounds());
    slot.zoomer->setZoom(1); // Also renews its content size.
}
