#pragma once

#include "ui/animation.h"
#include "ui/view.h"

#include <QMarginsF>

namespace ui {

class ScrollView;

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

class ScrollView : public View {
public:
    explicit ScrollView(QRectF frame = {});

    void setDelegate(Weak<ScrollDelegate> delegate);

    QPointF contentOffset() const;
    void setContentOffset(QPointF offset, Animated animated = Animated::No); // May lie outside the content.
    QSizeF contentSize() const;
    void setContentSize(QSizeF size);
    QMarginsF contentInset() const;
    void setContentInset(QMarginsF inset);

    bool isDragging() const; // Only under the finger.
    bool isDecelerating() const;

    void setScrollable(bool scrollable);
    void setPaging(bool paging);
    void setBounces(bool bounces);
    void setAlwaysBounces(Qt::Orientations directions); // Even if the content is smaller.
    void setIndicators(bool shown);

    void setZoomLimits(double least, double most);
    double zoom() const;
    void setZoom(double zoom, Animated animated = Animated::No);
    void zoomTo(QRectF rect); // Animated.
};

}
