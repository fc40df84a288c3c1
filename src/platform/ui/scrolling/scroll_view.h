#pragma once

#include "ui/touch/finger.h"
#include "ui/views/animation.h"
#include "ui/views/view.h"

#include <QMarginsF>

namespace ui {

class PanGesture;
class ScrollView;
struct ScrollAxis;

// Called in this order.
struct ScrollDelegate {
    virtual ~ScrollDelegate() = default;
    virtual void willBeginDragging(ScrollView &) {}
    virtual void didScroll(ScrollView &) {}
    virtual void didEndDragging(ScrollView &, bool /*willDecelerate*/) {}
    virtual void willBeginDecelerating(ScrollView &) {} // Beyond the end, lists load their next page here.
    virtual void didEndDecelerating(ScrollView &) {} // After a finger.
    virtual void didEndScrollAnimation(ScrollView &) {} // After setContentOffset(…, Animated::Yes).

    virtual View *viewForZooming(ScrollView &) { return nullptr; }
    virtual void didZoom(ScrollView &) {}
};

// Shows a part of a larger content, which the finger, the wheel or code moves. Its subviews lie in that content.
class ScrollView : public View, public Finger::WheelTarget {
public:
    explicit ScrollView(QRectF frame = {});
    ~ScrollView() override;

    Weak<ScrollDelegate> delegate() const { return delegate_; }
    void setDelegate(Weak<ScrollDelegate> delegate) { delegate_ = std::move(delegate); }

    QPointF contentOffset() const { return scroll(); }
    // May lie outside the content. Ends a glide without a word; from inside didScroll, the glide goes on from there.
    void setContentOffset(QPointF offset, Animated animated = Animated::No);
    void scrollToShow(QRectF rect, Animated animated); // By the shortest way.
    QSizeF contentSize() const { return contentSize_; }
    void setContentSize(QSizeF size);
    QMarginsF contentInset() const { return inset_; }
    void setContentInset(QMarginsF inset);
    QPointF nearestRest(QPointF offset) const; // The nearest offset that is not beyond an end.

    bool isDragging() const; // Only under the finger, or the wheel.
    bool isDecelerating() const;
    int dragCount() const { return dragCount_; } // How many have begun. Tells a new drag from one that goes on.
    PanGesture &panGesture() const; // Its delegate is free for callers.

    bool isScrollable() const;
    void setScrollable(bool scrollable);
    bool isPaging() const { return isPaging_; }
    void setPaging(bool paging) { isPaging_ = paging; }
    void setBounces(bool bounces) { bounces_ = bounces; }
    void setAlwaysBounces(Qt::Orientations directions) { alwaysBounces_ = directions; } // Even if the content fits.
    void setDeceleratesFast(bool fast) { deceleratesFast_ = fast; } // A glide is a fifth as long.
    void setIndicators(bool shown);

    void setZoomLimits(double least, double most);
    double zoom() const { return zoom_; }
    void setZoom(double zoom, Animated animated = Animated::No); // About the middle of what is in sight.
    void zoomTo(QRectF rect); // Animated. The rectangle is one of the zoomed view.

protected:
    virtual void didMove() {} // The offset has changed. Before anybody else hears of it.
    void didResize(QSizeF oldSize) override;
    void returnToEnd(); // From beyond it, unless a finger holds the content.

private:
    class Drag;
    class Indicators;
    class Mover;

    bool takesWheel(QPointF distance) const override;
    void wheelDidTurn(QPointF inWindow, QPointF distance, Finger::Wheel kind) override;
    bool pinch(QPointF inWindow, double factor) override;

    ScrollAxis axis(Qt::Orientation direction) const;
    QPointF alongOwnAxes(QPointF stepInWindow) const; // It, or a view around it, may be turned.
    bool takesDrag(QPointF distance) const;
    void moveTo(QPointF offset);
    void zoomAbout(double zoom, QPointF inZoomedView, QPointF inBounds);

    Weak<ScrollDelegate> delegate_;
    QSizeF contentSize_ { 0, 0 };
    QMarginsF inset_;
    Qt::Orientations alwaysBounces_;
    int dragCount_ = 0;
    bool bounces_ = true;
    bool isPaging_ = false;
    bool deceleratesFast_ = false;
    double zoom_ = 1;
    double leastZoom_ = 1;
    double mostZoom_ = 1;
    const std::unique_ptr<Mover> mover_;
    const std::unique_ptr<Indicators> indicators_;
    const Ref<Drag> drag_;
};

}
