/*
 * Feeds the base pager from a data source and reports to a delegate. A reload asks for the count,
 * empties the row and scrolls to the first page, which makes the base class build it through
 * makePage. The loading style then decides which other pages are built or dropped. What the
 * customer drags comes back through didSettle and didEndDragging.
 */
#include "kit/pagers/page_scroll_view.h"

#include "kit/palette.h"

static constexpr double BackingHeight = 12;
static constexpr double FarPull = 60;

VLPageScrollView::VLPageScrollView(QRectF frame)
    : Pager(frame)
{
    pcBackView_->setBackground(Palette::grey(0, 77));
    pcBackView_->setRadius(BackingHeight / 2);
    pcBackView_->setInteractive(false);
    add(pcBackView_);
    pageCtrl().bringToFront();
}

void VLPageScrollView::setPcBackEnabled(bool enabled)
{
    pcBackEnabled_ = enabled;
    placeBacking();
}

void VLPageScrollView::reloadPages()
{
    // The data source runs code that may let go of this view, which is still needed until the
    // scroll below is done.
    const Ref<View> keep = this;
    resetPages(dataSource_->numberOfPagesInPageScrollView(*this));
    placeBacking();
    if (loadingStyle_ == LoadingStyle::All)
        loadAllPages();
    scrollToPageIndex(0, ui::Animated::No);
}

void VLPageScrollView::scrollToPageIndex(int pageIndex, ui::Animated animated)
{
    scrollToScrollIndex(scrollIndexForPageIndex(pageIndex), animated);
}

void VLPageScrollView::layout()
{
    Pager::layout();
    placeBacking();
}

void VLPageScrollView::display()
{
    // An owner that has loaded the pages already keeps them, and the page that it chose.
    if (pageCount() == 0)
        reloadPages();
}

Ref<ui::View> VLPageScrollView::makePage(int pageIndex)
{
    return dataSource_->viewForPageAtIndex(*this, pageIndex);
}

void VLPageScrollView::loadPagesAround(int scrollIndex)
{
    if (loadingStyle_ == LoadingStyle::Neighbours) {
        if (!ingoreMemory_) {
            // At place 5 this drops 3 and 7, and the base class then builds 4 and 6. Places beyond
            // the row are ignored.
            clearPageForScrollIndex(scrollIndex - 2);
            clearPageForScrollIndex(scrollIndex + 2);
        }
        Pager::loadPagesAround(scrollIndex);
    } else if (loadingStyle_ == LoadingStyle::CurrentOnly && !ingoreMemory_) {
        clearPageForScrollIndex(scrollIndex + 1);
    }
}

void VLPageScrollView::didSettle()
{
    delegate_->vlPageScrollViewDidChangeToPageIndex(*this, currentPageIndex());
}

void VLPageScrollView::didEndDragging(ui::ScrollView &view, bool)
{
    // The zoomers of the pages share this delegate, and a circle has no end to pull beyond.
    if (&view != &scrollView() || isCircle())
        return;
    const QRectF inSight = view.visibleContent();
    if (currentPageIndex() == 0) {
        if (inSight.left() < -FarPull)
            delegate_->vlPageScrollViewOverFirstPage(*this);
    } else if (currentPageIndex() == pageCount() - 1 && inSight.right() > view.contentSize().width() + FarPull) {
        // Three pages 300 wide make a row of 900, so the right edge in sight must pass 960.
        delegate_->vlPageScrollViewOverLastPage(*this);
    }
}

// The count of dots sets the width, so this must run again whenever the pages are replaced or the
// dots move.
void VLPageScrollView::placeBacking()
{
    pcBackView_->setHidden(!pcBackEnabled_ || pageCount() < 2);
    pcBackView_->setSize({ ui::PageDots::sizeFor(pageCount()).width() + 20, BackingHeight });
    pcBackView_->setPosition(pageCtrl().position());
}
