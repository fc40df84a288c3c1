/*
 * Turns lists of addresses or images into pages, and reports page changes, taps and finished
 * downloads to its delegate. Both refresh functions end in refresh(), which stores the pictures,
 * rebuilds the pages, goes to the start page and starts the timer. The timer is stopped by a drag,
 * or by a touch if taps are enabled. It starts again through resumeAutoPlay(), once the finger has
 * left or the scrolling has settled.
 */
#include "kit/pagers/image_page_scroll_view.h"

VLImagePageScrollView::VLImagePageScrollView(QRectF frame)
    : Pager(frame)
    , spinner_(make<ui::Spinner>(bounds()))
{
    add(spinner_).setResizing(ui::FlexibleSize);
    spinner_->start();
    tap_->addTo(scrollView());
    tap_->on({ this, [this] { didTap(tap_->in(scrollView())); } });
    // Taps are off until setTapEnabled(), which also decides whether a mere touch holds the timer.
    tap_->setEnabled(false);
}

void VLImagePageScrollView::setRoundRectEnabled(bool enabled)
{
    setRadius(enabled ? 6 : 0);
    setClips(enabled);
}

void VLImagePageScrollView::setAutoPlayTimeInterval(double seconds)
{
    autoPlayTimeInterval_ = seconds;
    // The stored value keeps resumeAutoPlay() from starting it again. A positive value doesn't
    // touch a running timer, which keeps its old interval until resumeAutoPlay() sets it anew.
    if (seconds <= 0)
        timer_.stop();
}

void VLImagePageScrollView::refreshPagesForImageURLs(const QStringList &urls, int startIndex)
{
    refresh(PagerPicture::listOf(urls), startIndex);
}

void VLImagePageScrollView::refreshPagesForImages(const QList<ui::Image> &images, int startIndex)
{
    refresh(PagerPicture::listOf(images), startIndex);
}

void VLImagePageScrollView::scrollToPageIndex(int pageIndex, ui::Animated animated, Report report)
{
    // Between the last page and the first, a circle takes the short way: to the copy next door.
    int target = scrollIndexForPageIndex(pageIndex);
    // With five pages, the first stands at scroll index 1 and the last at 5. From 5 to the first
    // page the target becomes 6, and from 1 to the last it becomes 0, one step instead of four.
    if (isCircle() && target == 1 && currentScrollIndex() == pageCount())
        target = pageCount() + 1;
    else if (isCircle() && target == pageCount() && currentScrollIndex() == 1)
        target = 0;
    scrollToScrollIndex(target, animated);
    if (report == Report::Yes)
        reportPage();
}

ui::Image VLImagePageScrollView::gotCurrentPageImage() const
{
    // Gives an empty image if there is no current page or it is of another class.
    const auto view = as<VLURLImageView>(currentPage());
    return view ? view->photo() : ui::Image();
}

Ref<VLURLImageView> VLImagePageScrollView::createImageViewWithFrame(QRectF frame)
{
    return make<VLURLImageView>(frame);
}

void VLImagePageScrollView::refresh(const QList<PagerPicture> &pictures, int startIndex)
{
    // Stops even for an empty list, which otherwise changes nothing and reports nothing.
    spinner_->stop();
    if (pictures.isEmpty())
        return;
    // Stored before any page is built, since makePage() reads from it.
    pictures_ = pictures;
    resetPages(pictures.size());
    // The start page asks for its picture first.
    scrollToScrollIndex(scrollIndexForPageIndex(startIndex), ui::Animated::No);
    // The other pages follow at once only if pages are to be kept; otherwise loadPagesAround()
    // brings them as the pager moves.
    if (ignoreMemory_)
        loadAllPages();
    resumeAutoPlay();
    reportPage();
}

Ref<ui::View> VLImagePageScrollView::makePage(int pageIndex)
{
    const Ref<VLURLImageView> view = createImageViewWithFrame(scrollView().bounds());
    view->setDelegate(this);
    // Carries the page index to vlURLImageViewDidLoad(), which gets only the view and reads the
    // number back.
    view->setTagString(QString::number(pageIndex));
    view->setBShowSpinner(true);
    view->setInteractive(false); // The pager follows the finger itself, so it also learns of a cancelled touch.
    pictures_.value(pageIndex).showIn(*view);
    return view;
}

void VLImagePageScrollView::loadPagesAround(int scrollIndex)
{
    if (!ignoreMemory_) {
        // At scroll index 4, the pages at 2 and 6 are dropped and the direct neighbours stay. Near
        // the ends the index can fall outside the range, as -1 does at index 1.
        clearPageForScrollIndex(scrollIndex - 2);
        clearPageForScrollIndex(scrollIndex + 2);
    }
    Pager::loadPagesAround(scrollIndex);
}

void VLImagePageScrollView::didSettle()
{
    resumeAutoPlay();
    reportPage();
}

void VLImagePageScrollView::reportPage()
{
    delegate_->vlImagePageScrollViewDidChangeToPageIndex(*this, currentPageIndex());
}

void VLImagePageScrollView::resumeAutoPlay()
{
    if (autoPlayTimeInterval_ > 0 && pageCount() > 0)
        timer_.every(autoPlayTimeInterval_, { this, &VLImagePageScrollView::autoPlay });
}

void VLImagePageScrollView::autoPlay()
{
    // A single page has nowhere to turn, and a pager out of sight stays where it is. The timer
    // keeps running in both cases.
    if (!isShowing() || pageCount() < 2)
        return;
    scrollToNextPage();
    reportPage();
}

void VLImagePageScrollView::didTap(QPointF point)
{
    // The page is looked up from the point touched, not from the current page, as two can be in
    // view during a scroll.
    const int scrollIndex = scrollIndexAt(point.x());
    const auto view = as<VLURLImageView>(pageAt(scrollIndex));
    if (!view)
        return;
    const int pageIndex = pageIndexForScrollIndex(scrollIndex);
    // The delegate gets the point in the picture's own coordinates.
    delegate_->vlImagePageScrollViewDidTapInPage(
        *this, pageIndex, scrollView().convert(point, view.get()), view->photo(), pictures_.value(pageIndex).url);
}

void VLImagePageScrollView::willBeginDragging(ui::ScrollView &view)
{
    if (&view == &scrollView())
        timer_.stop();
}

void VLImagePageScrollView::touchBegan(const ui::Touch &touch)
{
    // With taps disabled, a resting finger doesn't hold the pager; only a drag does.
    if (tap_->isEnabled())
        timer_.stop();
    Pager::touchBegan(touch);
}

void VLImagePageScrollView::touchEnded(const ui::Touch &touch)
{
    fingerDidLeave();
    Pager::touchEnded(touch);
}

void VLImagePageScrollView::touchCancelled()
{
    fingerDidLeave();
    Pager::touchCancelled();
}

void VLImagePageScrollView::fingerDidLeave()
{
    // During a drag the timer stays off until didSettle(), so that a turn doesn't interfere with
    // the scrolling. A timer that is still active is left alone, as a restart would delay its next
    // turn.
    if (!timer_.isActive() && !scrollView().isDragging())
        resumeAutoPlay();
}

void VLImagePageScrollView::vlURLImageViewDidLoad(VLURLImageView &view, const ui::Image &image)
{
    delegate_->vlImagePageScrollViewDidFinishLoadingPage(*this, view.tagString().toInt(), image);
}
