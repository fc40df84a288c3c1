/*
 * Builds a page for each picture at once and turns them with a timer. The layout of the scroll
 * view and dots is settled first, then the pages are made, then tap and timer are added if there
 * are enough pages for them.
 */
#include "kit/pagers/cms_scroll_view.h"

#include "core/images/image_view.h"
#include "kit/palette.h"
#include "ui/touch/gesture.h"

static constexpr double TurnSeconds = 6;
static constexpr double DotsHeight = 5;
static constexpr double RoomForDots = 17;

VLCMSScrollView::VLCMSScrollView(QRectF frame, const QStringList &images, Action<int> singleTap, Dots dots)
    : Pager(frame)
    , images_(images)
{
    scrollView().setBackground(Palette::white);
    pageCtrl().setHeight(DotsHeight);
    pageCtrl().setPosition({ width() / 2 - DotsHeight, height() - DotsHeight });
    if (dots == Dots::BelowPictures) {
        // Has to come before loadAllPages(), because makePage() takes its size from the scroll
        // view.
        scrollView().setHeight(height() - RoomForDots);
        pageCtrl().setColors(Palette::grey(230), Palette::teal);
    } else {
        pageCtrl().setColors(Palette::grey(255, 128), Palette::white);
    }

    resetPages(images.size());
    loadAllPages();
    // Without pages there is no index to report, so no tap is added.
    if (pageCount() > 0)
        ui::addTap(scrollView(), { this, [this, singleTap] { singleTap(currentPageIndex()); } });
    if (pageCount() > 1)
        timer_.every(TurnSeconds, { this, &VLCMSScrollView::turnPage });
}

Ref<ui::View> VLCMSScrollView::makePage(int pageIndex)
{
    const auto view = make<VLImageView>(scrollView().bounds());
    view->setImageURL(images_.value(pageIndex));
    return view;
}

void VLCMSScrollView::turnPage()
{
    // The timer runs on while the banner is out of sight; only the turn is left out.
    if (isShowing())
        scrollToNextPage();
}
