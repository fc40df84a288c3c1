#pragma once

#include "base/clock.h"
#include "core/images/url_image_view.h"
#include "kit/pagers/pager.h"
#include "kit/pagers/pager_picture.h"
#include "ui/controls/spinner.h"
#include "ui/touch/gesture.h"

class VLImagePageScrollView;

struct VLImagePageScrollViewDelegate {
    virtual ~VLImagePageScrollViewDelegate() = default;

    // After a refresh, a turn by itself, and every drag.
    virtual void vlImagePageScrollViewDidChangeToPageIndex(VLImagePageScrollView &, int /*pageIndex*/) {}
    // Only for downloaded pictures.
    virtual void vlImagePageScrollViewDidFinishLoadingPage(
        VLImagePageScrollView &, int /*pageIndex*/, const ui::Image &)
    {
    }
    virtual void vlImagePageScrollViewDidTapInPage(
        VLImagePageScrollView &, int /*pageIndex*/, QPointF /*point*/, const ui::Image &, const QString & /*url*/)
    {
    }
};

// A pager of pictures that can turn by itself. A finger on it holds it.
class VLImagePageScrollView : public Pager, public VLURLImageViewDelegate {
public:
    enum class Report { No, Yes };

    explicit VLImagePageScrollView(QRectF frame = {});

    void setDelegate(Weak<VLImagePageScrollViewDelegate> delegate) { delegate_ = std::move(delegate); }
    void setRoundRectEnabled(bool enabled);
    void setTapEnabled(bool enabled) { tap_->setEnabled(enabled); }
    // Spare. All pages are built at once, and stay. On at first.
    void setIgnoreMemory(bool keeps) { ignoreMemory_ = keeps; }
    void setAutoPlayTimeInterval(double seconds); // 0 stops it; any other counts from the next refresh.

    // An empty list leaves the old pages. What is no web address is the path of a file in the client's own folders.
    void refreshPagesForImageURLs(const QStringList &urls, int startIndex = 0);
    void refreshPagesForImages(const QList<ui::Image> &images, int startIndex = 0);

    void scrollToPageIndex(int pageIndex, ui::Animated animated, Report report = Report::No);
    ui::Image gotCurrentPageImage() const;

protected:
    virtual Ref<VLURLImageView> createImageViewWithFrame(QRectF frame);

private:
    void refresh(const QList<PagerPicture> &pictures, int startIndex);
    Ref<View> makePage(int pageIndex) override;
    void loadPagesAround(int scrollIndex) override;
    void didSettle() override;
    void reportPage();
    void resumeAutoPlay();
    void autoPlay();
    void fingerDidLeave();
    void didTap(QPointF point);

    void willBeginDragging(ui::ScrollView &view) override;
    void touchBegan(const ui::Touch &touch) override;
    void touchEnded(const ui::Touch &touch) override;
    void touchCancelled() override;
    void vlURLImageViewDidLoad(VLURLImageView &view, const ui::Image &image) override;

    const Ref<ui::Spinner> spinner_;
    const Ref<ui::TapGesture> tap_ = make<ui::TapGesture>();
    QList<PagerPicture> pictures_;
    Timer timer_;
    Weak<VLImagePageScrollViewDelegate> delegate_;
    double autoPlayTimeInterval_ = 0;
    bool ignoreMemory_ = true;
};
