#pragma once

#include "base/clock.h"
#include "kit/pagers/pager_picture.h"
#include "ui/controls/spinner.h"
#include "ui/scrolling/scroll_view.h"

class VLRollScrollView;

struct VLRollScrollViewDelegate {
    virtual ~VLRollScrollViewDelegate() = default;

    virtual void vlRollScrollViewDidChangeToPageIndex(VLRollScrollView &, int /*pageIndex*/) {}
    // Only for downloaded pictures.
    virtual void vlRollScrollViewDidFinishLoadingPage(VLRollScrollView &, int /*pageIndex*/, const ui::Image &) {}
    virtual void vlRollScrollViewDidTapInPage(
        VLRollScrollView &, int /*pageIndex*/, QPointF /*point*/, const ui::Image &, const QString & /*url*/)
    {
    }
};

// A drum of pictures, one below the other. It comes to rest with the middle of one on its anchor line.
//
// A scroll index counts places on the drum. In a circle the pictures are repeated, and the drum returns to the middle
// copy unseen.
class VLRollScrollView : public ui::View, public ui::ScrollDelegate, public VLURLImageViewDelegate {
public:
    enum class Report { No, Yes };
    enum class Direction { Next = 0, Previous = 1, None = 2 };

    struct Params {
        double page_w = 0;
        double page_h = 0;
        double blank = 0; // Between two pictures.
        double pos_off_x = 0;
        double pos_off_y = 0; // Above the first picture, and below the last.
    };

    // All count from the next refresh.
    struct Options {
        bool circleEnabled = false;
        bool zoomEnabled = false;
        bool tapEnabled = false;
        bool tapPageToAnchor = false;
        bool ingoreMemory = true; // All places are built at once, and stay.
        Direction autoPlayDirection = Direction::Next;
    };

    static constexpr int AnchorMarkTag = 105; // A subview with this tag is laid on the anchor line.

    VLRollScrollView(QRectF frame, const Params &params);

    void setDelegate(Weak<VLRollScrollViewDelegate> delegate) { delegate_ = std::move(delegate); }
    void setOptions(const Options &options) { options_ = options; }
    void setAnchorOffset(double offset); // Spare. From the top; at first the middle.
    void setRoundRectEnabled(bool enabled);
    void setAutoPlayTimeInterval(double seconds); // 0 stops it; any other counts from the next refresh.

    // An empty list leaves the old pictures.
    void refreshPagesForImageURLs(const QStringList &urls, int startIndex = 0);
    void refreshPagesForImages(const QList<ui::Image> &images, int startIndex = 0);

    int currentPageIndex() const { return pageIndexForScrollIndex(currentScrollIndex_); }
    ui::ScrollView &scrollView() const { return *scrollView_; }
    void scrollToPageIndex(int pageIndex, ui::Animated animated, Report report);
    void scrollToScrollIndex(int scrollIndex, ui::Animated animated, Report report);
    void scrollToNextPage(ui::Animated animated, Report report);
    void scrollToLastPage(ui::Animated animated, Report report); // The one before.

private:
    double step() const { return std::max(params_.page_h + params_.blank, 1.0); }
    double heightOf(qsizetype places) const;
    double lastOffset() const { return std::max(scrollView_->contentSize().height() - height(), 0.0); }
    bool isCircle() const { return pages_.size() > pictures_.size(); }
    int pageIndexForScrollIndex(int scrollIndex) const;

    void refresh(const QList<PagerPicture> &pictures, int startIndex);
    void updatePagesAround(int scrollIndex);
    void loadPage(int scrollIndex);
    void clearPage(int scrollIndex);
    void fixPagesPosition();
    void returnToMiddleCopy();
    void autoPlay();

    void didEndDragging(ui::ScrollView &view, bool willDecelerate) override;
    void didEndDecelerating(ui::ScrollView &view) override;
    void didEndScrollAnimation(ui::ScrollView &view) override;
    View *viewForZooming(ui::ScrollView &view) override;
    void vlURLImageViewDidLoad(VLURLImageView &view, const ui::Image &image) override;
    void vlURLImageViewDidTap(VLURLImageView &view, QPointF point, const ui::Image &image) override;

    const Params params_;
    Options options_;
    const Ref<ui::ScrollView> scrollView_ = make<ui::ScrollView>(bounds());
    const Ref<ui::Spinner> spinner_ = make<ui::Spinner>(bounds());
    QList<PagerPicture> pictures_;
    QList<Ref<ui::ScrollView>> pages_; // By scroll index. Each zooms its picture, and is null until it is built.
    int currentScrollIndex_ = 0;
    double anchorOffset_ = height() / 2;
    double autoPlayTimeInterval_ = 0;
    Timer timer_;
    Weak<VLRollScrollViewDelegate> delegate_;
};
