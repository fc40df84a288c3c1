#pragma once

#include "ui/controls/page_dots.h"
#include "ui/scrolling/scroll_view.h"

// What all pagers share: pages side by side, built when needed, and dots that tell which one shows.
//
// A scroll index counts places in the row. It is the page index, except in a circle: there the row begins with a copy
// of the last page and ends with one of the first, and the pager jumps from a copy to its original unseen.
class Pager : public ui::View, public ui::ScrollDelegate {
public:
    ui::ScrollView &scrollView() const { return *scrollView_; }
    int pageCount() const { return pageCount_; }
    int currentPageIndex() const { return pageIndexForScrollIndex(currentScrollIndex_); }
    Ref<View> currentPage() const { return pageAt(currentScrollIndex_); } // Null while there are no pages.

    void setZoomEnabled(bool enabled) { zoomEnabled_ = enabled; }

    // These two count from the next time that the pages are replaced.
    void setPageCtrlEnabled(bool enabled) { pageCtrlEnabled_ = enabled; } // The dots. On at first.
    void setCircleEnabled(bool enabled) { circleEnabled_ = enabled; } // One page makes no circle.

protected:
    explicit Pager(QRectF frame);

    virtual Ref<View> makePage(int pageIndex) = 0; // May be null. Asked twice for a page that has a copy.
    virtual void loadPagesAround(int scrollIndex); // The neighbours.
    virtual void didSettle() {} // After a drag, also on the same page.

    void resetPages(int count); // Drops all pages. Builds none, and doesn't scroll.
    void loadAllPages();
    void loadPageForScrollIndex(int scrollIndex); // Both ignore places beyond the row.
    void clearPageForScrollIndex(int scrollIndex);
    Ref<View> pageAt(int scrollIndex) const;

    void scrollToScrollIndex(int scrollIndex, ui::Animated animated);
    void scrollToNextPage(); // Animated. After the last one comes the first.
    void followScrolling(); // Makes the page that is most in sight the current one.

    bool isCircle() const { return scrollCount() > pageCount_; }
    int scrollCount() const { return slots_.size(); }
    int currentScrollIndex() const { return currentScrollIndex_; }
    int scrollIndexAt(double x) const; // In the row. The nearest, if x lies outside.
    int scrollIndexForPageIndex(int pageIndex) const; // The nearest, if there is no such page.
    int pageIndexForScrollIndex(int scrollIndex) const;
    ui::PageDots &pageCtrl() const { return *pageCtrl_; }

    void layout() override;

private:
    struct Slot {
        Ref<ui::ScrollView> zoomer; // Null until the page is built.
        Ref<View> page;
    };

    void didEndDecelerating(ui::ScrollView &view) override;
    void didEndScrollAnimation(ui::ScrollView &view) override;
    View *viewForZooming(ui::ScrollView &view) override;

    void fixPositionForCircle();
    void placeRow();
    void placePage(int scrollIndex);

    const Ref<ui::ScrollView> scrollView_ = make<ui::ScrollView>(bounds());
    const Ref<ui::PageDots> pageCtrl_ = make<ui::PageDots>(QRectF(0, height() - 20, width(), 20));
    QList<Slot> slots_;
    QSizeF pageSize_;
    int pageCount_ = 0;
    int currentScrollIndex_ = 0;
    bool zoomEnabled_ = false;
    bool pageCtrlEnabled_ = true;
    bool circleEnabled_ = false;
};
