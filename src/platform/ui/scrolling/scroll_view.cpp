/*
 * Keeps the offset, range and zoom of a view onto larger content, and decides which of several
 * nested scroll views gets a drag. The mover holds the phase of a movement, while moveTo() applies
 * an offset and passes the news on. axis() turns sizes, insets and settings into a range for each
 * direction, and resting, drags and zooming all rely on it. So a change of size must be stored
 * before an offset is clamped.
 */
#include "ui/scrolling/scroll_view.h"

#include "ui/scrolling/parts/scroll_parts.h"

#include <cmath>

#include <QTransform>

namespace ui {

namespace {

constexpr double ZoomSeconds = 0.3;
constexpr double SmallestRange = 0.01; // Sums of heights miss the view's own by rounding errors.

}

ScrollView::ScrollView(QRectF frame)
    : View(frame)
    , mover_(std::make_unique<Mover>(*this))
    , indicators_(std::make_unique<Indicators>(*this))
    , drag_(make<Drag>(*this))
{
    setClips(true);
    drag_->addTo(*this);
}

ScrollView::~ScrollView() = default;

void ScrollView::setContentOffset(QPointF offset, Animated animated)
{
    // NaN or infinity would spoil each later sum and comparison, so such an offset is dropped.
    if (!std::isfinite(offset.x()) || !std::isfinite(offset.y()))
        return;
    const Ref<ScrollView> keep = this;
    if (animated == Animated::Yes)
        mover_->animateTo(offset);
    else
        mover_->jumpTo(offset);
}

void ScrollView::scrollToShow(QRectF rect, Animated animated)
{
    const QRectF sight = visibleContent().marginsRemoved(inset_);
    // With 0 to 100 in sight, a rectangle from 120 to 150 gives min(120, 50) = 50, and one from
    // -20 to 10 gives -20. One already in sight gives 0. If it is too large to fit, its left or
    // top edge wins.
    const QPointF way { std::min(rect.left() - sight.left(), std::max(rect.right() - sight.right(), 0.0)),
        std::min(rect.top() - sight.top(), std::max(rect.bottom() - sight.bottom(), 0.0)) };
    setContentOffset(nearestRest(contentOffset() + way), animated);
}

void ScrollView::moveTo(QPointF offset)
{
    if (offset == scroll())
        return;
    // Those told below may let go of the view, so it holds itself until the last of them has
    // returned.
    const Ref<ScrollView> keep = this;
    setScroll(offset);
    indicators_->update();
    didMove();
    announceScroll();
    delegate_->didScroll(*this);
}

void ScrollView::setContentSize(QSizeF size)
{
    const Ref<ScrollView> keep = this;
    const QSizeF old = std::exchange(contentSize_, size);
    announceResize();
    if (size.width() < old.width() || size.height() < old.height())
        returnToEnd();
}

void ScrollView::setContentInset(QMarginsF inset)
{
    if (std::exchange(inset_, inset) == inset)
        return;
    requestLayout();
    // A drag, glide or animation under way isn't interrupted. At rest, an inset that shrinks pulls
    // the content back to its end, while one that grows leaves it where it is.
    if (mover_->phase() == Mover::Phase::Resting)
        moveTo(nearestRest(contentOffset()));
}

void ScrollView::didResize(QSizeF oldSize)
{
    // A larger view brings the end nearer: content of 1000 in a view of 400 ends at 600, but at
    // 500 once the view is 500 high.
    if (width() > oldSize.width() || height() > oldSize.height())
        returnToEnd();
}

void ScrollView::returnToEnd()
{
    const Ref<ScrollView> keep = this;
    mover_->endDidMoveBack();
}

ScrollAxis ScrollView::axis(Qt::Orientation direction) const
{
    const double least = 0 - along(direction, { inset_.left(), inset_.top() });
    const double length = along(direction, { width(), height() });
    const double most
        = along(direction, { contentSize_.width() + inset_.right(), contentSize_.height() + inset_.bottom() }) - length;
    // Content that fits would put most below least, which std::clamp doesn't allow. Both are then
    // least, so the content rests at its top or left.
    const bool hasRange = most - least > SmallestRange;
    return { least, hasRange ? most : least, length, bounces_ && (hasRange || alwaysBounces_.testFlag(direction)),
        deceleratesFast_ };
}

QPointF ScrollView::nearestRest(QPointF offset) const
{
    return { axis(Qt::Horizontal).clamp(offset.x()), axis(Qt::Vertical).clamp(offset.y()) };
}

bool ScrollView::isDragging() const
{
    return mover_->phase() == Mover::Phase::Dragged;
}

bool ScrollView::isDecelerating() const
{
    return mover_->phase() == Mover::Phase::Gliding || mover_->phase() == Mover::Phase::Caught;
}

PanGesture &ScrollView::panGesture() const
{
    return *drag_;
}

bool ScrollView::isScrollable() const
{
    return drag_->isEnabled();
}

// The drag gesture's own switch is the only record of this. takesDrag() and the wheel read it too,
// but setContentOffset() works regardless.
void ScrollView::setScrollable(bool scrollable)
{
    drag_->setEnabled(scrollable);
}

void ScrollView::setIndicators(bool shown)
{
    indicators_->setEnabled(shown);
}

QPointF ScrollView::alongOwnAxes(QPointF stepInWindow) const
{
    double turn = 0;
    for (const View *view = this; view; view = view->superview())
        turn += view->transform().turn;
    // Only turns count, not scales. Under a quarter turn of π/2, a step of (0, 10) in the window
    // becomes (10, 0) here.
    return turn == 0 ? stepInWindow : QTransform().rotateRadians(-turn).map(stepInWindow);
}

// At its end, it leaves the drag to a scroll view around it that has room. If none has, it bounces itself;
// but a list that only lies in a page, with nothing to scroll, lets the page bounce.
bool ScrollView::takesDrag(QPointF distance) const
{
    const auto direction = std::abs(distance.x()) > std::abs(distance.y()) ? Qt::Horizontal : Qt::Vertical;
    const auto hasRoom = [&](const ScrollView &view) {
        // The offset runs against the finger: dragging up by 10 asks for room for a step of +10.
        return view.axis(direction).hasRoom(along(direction, view.contentOffset()), -along(direction, distance));
    };
    const ScrollAxis own = axis(direction);
    if (!isScrollable() || !own.scrolls())
        return false;
    if (hasRoom(*this))
        return true;

    for (const View *view = superview(); view; view = view->superview()) {
        const auto *outer = dynamic_cast<const ScrollView *>(view);
        if (!outer || !outer->isScrollable())
            continue;
        // The nearest view around it that qualifies settles this. One with room always does; one
        // that can merely bounce does so unless this view has both a range and a bounce of its
        // own.
        if (hasRoom(*outer) || (outer->axis(direction).bounces && !(own.hasRange() && own.bounces)))
            return false;
    }
    return true;
}

bool ScrollView::takesWheel(QPointF distance) const
{
    return takesDrag(alongOwnAxes(distance));
}

void ScrollView::wheelDidTurn(QPointF, QPointF distance, Finger::Wheel kind)
{
    mover_->turnWheel(isScrollable() ? -alongOwnAxes(distance) : QPointF(), kind);
}

void ScrollView::setZoomLimits(double least, double most)
{
    leastZoom_ = least;
    // Keeps the limits in order for the clamp in zoomAbout(). The present zoom stays as it is
    // until the next zooming.
    mostZoom_ = std::max(least, most);
}

void ScrollView::setZoom(double zoom, Animated animated)
{
    const Ref<View> zoomed = delegate_->viewForZooming(*this);
    if (!zoomed)
        return;
    const QPointF middle = zoomed->fromWindow(convert(visibleContent().center()));
    if (animated == Animated::Yes)
        animate(ZoomSeconds, [&] { zoomAbout(zoom, middle, bounds().center()); });
    else
        zoomAbout(zoom, middle, bounds().center());
}

void ScrollView::zoomTo(QRectF rect)
{
    if (rect.isEmpty())
        return;
    // The smaller ratio shows the whole rectangle: 100 by 200 in a view of 300 by 400 gives min(3,
    // 2) = 2.
    const double zoom = std::min(width() / rect.width(), height() / rect.height());
    animate(ZoomSeconds, [&] { zoomAbout(zoom, rect.center(), bounds().center()); });
}

bool ScrollView::pinch(QPointF inWindow, double factor)
{
    // Equal limits, as at the start, switch pinching off without asking the delegate.
    const Ref<View> zoomed = leastZoom_ < mostZoom_ ? delegate_->viewForZooming(*this) : nullptr;
    if (zoomed)
        zoomAbout(zoom_ * factor, zoomed->fromWindow(inWindow), fromWindow(inWindow) - contentOffset());
    return bool(zoomed);
}

// Brings a point of the zoomed view to a point of the bounds, as far as the ends allow.
void ScrollView::zoomAbout(double zoom, QPointF inZoomedView, QPointF inBounds)
{
    const Ref<ScrollView> keep = this;
    const Ref<View> zoomed = delegate_->viewForZooming(*this);
    if (!zoomed || !(zoom > 0))
        return;
    const double old = std::exchange(zoom_, std::clamp(zoom, leastZoom_, mostZoom_));

    // It grows from its top left corner, as the content does.
    const QPointF corner = zoomed->frame().topLeft();
    // The shift undoes what scaling about the position does to the corner. A view of 100 by 100 at
    // the origin has its position at 50, so zoom 2 shifts it by 50 * (2 - 1) = 50.
    zoomed->setTransform({ .scale = zoom_, .shift = (zoomed->position() - corner) * (zoom_ - 1) });
    contentSize_ = zoomed->size() * zoom_;
    announceResize();
    // Needs the new content size, as nearestRest() reads it. With the corner at 0, point 100 at
    // zoom 2 lies at 200; to appear at 50 it takes an offset of 150.
    mover_->jumpTo(nearestRest(corner + inZoomedView * zoom_ - inBounds));
    if (zoom_ != old)
        delegate_->didZoom(*this);
}

}
