/*
 * Moves a scroll view's offset for fingers, wheels and code, as a state machine over Phase. Phases
 * change only in enter(), which also stops the ticker, so a movement that needs ticks calls
 * startMoving() after it. A drag ends in endDrag(), which rests or plans a glide, and tick()
 * advances whatever the phase calls for. Wheel turns count as a drag as well, gathered into a
 * burst that ends after a pause. Callbacks may start another movement, so several steps look at
 * phase_ again after them.
 */
#include "ui/scrolling/parts/scroll_parts.h"

#include <QLineF>

#include <cmath>

namespace ui {

namespace {

constexpr double SlowestGlide = 60; // Points per second.
constexpr double FastestGlide = 6000;
constexpr double AnimationSeconds = 0.3;
constexpr double NotchSeconds = 0.14;
constexpr double WheelStretch = 100; // Enough for pull-to-refresh; more would only have to be wound back.
constexpr double WheelPageDistance = 30;
constexpr double WheelPageSpeed = 1000;

// Shared by all scroll views: the clock leaves its dragging state only when the last dragged view
// is released.
int draggedViews = 0;

double lengthOf(QPointF vector)
{
    return std::hypot(vector.x(), vector.y());
}

// Between pixels, the lines of a slow list would jitter against each other.
QPointF onPixels(QPointF offset)
{
    const double scale = Frame::scale();
    return { std::round(offset.x() * scale) / scale, std::round(offset.y() * scale) / scale };
}

// Zero for an axis that doesn't scroll or a speed too low to glide, else limited both ways: 45
// gives 0, and -9000 gives -6000.
double usableSpeed(double velocity, const ScrollAxis &axis)
{
    return axis.scrolls() && std::abs(velocity) >= SlowestGlide ? std::clamp(velocity, -FastestGlide, FastestGlide) : 0;
}

}

ScrollView::Mover::Mover(ScrollView &view)
    : view_(view)
{
    // A burst keeps the view in Dragged, so the timer that ends it has to run during a drag.
    burstEnd_.setRunsWhileDragging(true);
}

ScrollView::Mover::~Mover()
{
    // A view destroyed in mid-drag gives back its count, or the clock would stay in its dragging
    // state.
    if (phase_ == Phase::Dragged)
        Clock::setDragging(--draggedViews > 0);
}

void ScrollView::Mover::enter(Phase phase)
{
    // The change is 1 on entering Dragged, -1 on leaving it and 0 otherwise, so entering it twice
    // doesn't count twice.
    if (const int change = (phase == Phase::Dragged) - (phase_ == Phase::Dragged))
        Clock::setDragging((draggedViews += change) > 0);
    phase_ = phase;
    ticker_.stop();
    // Gliding and Caught leave the indicators as they are.
    if (phase == Phase::Dragged)
        view_.indicators_->show();
    else if (phase == Phase::Resting || phase == Phase::Animating)
        view_.indicators_->fadeOut();
}

void ScrollView::Mover::startMoving()
{
    startTime_ = Clock::now();
    // When a running glide is replanned or another notch arrives, only the start time is renewed.
    if (!ticker_.isActive())
        ticker_.start({ &view_, [this] { tick(); } });
}

void ScrollView::Mover::tick()
{
    if (phase_ == Phase::Gliding)
        advanceGlide();
    else if (phase_ == Phase::Animating)
        advanceAnimation();
    else if (phase_ == Phase::Dragged)
        advanceNotches();
}

void ScrollView::Mover::beginDrag()
{
    enter(Phase::Dragged);
    ++view_.dragCount_;
    view_.delegate_->willBeginDragging(view_);
    // Read after the delegate has run, since it may have moved the content. endDrag() counts pages
    // from here.
    dragStart_ = view_.contentOffset();
}

QPointF ScrollView::Mover::dragged(QPointF step) const
{
    const QPointF offset = view_.contentOffset();
    return { view_.axis(Qt::Horizontal).dragged(offset.x(), step.x()),
        view_.axis(Qt::Vertical).dragged(offset.y(), step.y()) };
}

void ScrollView::Mover::dragBy(QPointF step)
{
    if (phase_ == Phase::Dragged)
        view_.moveTo(dragged(step));
}

void ScrollView::Mover::endDrag(QPointF velocity)
{
    if (phase_ != Phase::Dragged)
        return;
    const ScrollAxis across = view_.axis(Qt::Horizontal);
    const ScrollAxis down = view_.axis(Qt::Vertical);
    const QPointF offset = view_.contentOffset();
    velocity = { usableSpeed(velocity.x(), across), usableSpeed(velocity.y(), down) };

    std::optional<QPointF> page;
    if (view_.isPaging()) {
        page = { across.pageAfter(dragStart_.x(), offset.x(), velocity.x()),
            down.pageAfter(dragStart_.y(), offset.y(), velocity.y()) };
    }
    // Even without speed a glide is needed if the view was let go outside its resting range. A
    // pager always glides, to settle on a page.
    const bool glides = page || !velocity.isNull() || offset != view_.nearestRest(offset);
    enter(glides ? Phase::Gliding : Phase::Resting);
    if (glides)
        planGlide(velocity, page);

    view_.delegate_->didEndDragging(view_, glides);
    // The delegate may have stopped or replaced the glide just now.
    if (phase_ == Phase::Gliding)
        view_.delegate_->willBeginDecelerating(view_);
}

bool ScrollView::Mover::catchGlide()
{
    // Ending a wheel burst may itself begin a glide, which is then caught below.
    endBurst();
    if (phase_ != Phase::Gliding)
        return false;
    // The last slow points of a glide look like rest, so a touch then still counts as a tap.
    // Either enough speed or enough distance left makes it moving.
    const bool wasMoving = lengthOf(glideVelocity()) >= SlowestGlide
        || QLineF(view_.contentOffset(), glideTarget()).length() >= Gesture::Slop;
    enter(Phase::Caught);
    return wasMoving;
}

void ScrollView::Mover::releaseGlide()
{
    if (phase_ != Phase::Caught)
        return;
    enter(Phase::Gliding);
    // Starts again from a standstill. A pager keeps the page it was heading for.
    planGlide({}, view_.isPaging() ? std::optional(glideTarget()) : std::nullopt);
}

void ScrollView::Mover::planGlide(QPointF velocity, std::optional<QPointF> page)
{
    const auto plan = [&](Qt::Orientation direction) {
        const ScrollAxis axis = view_.axis(direction);
        const double offset = along(direction, view_.contentOffset());
        const double speed = along(direction, velocity);
        if (!page)
            return Glide::coasting(offset, speed, axis);
        const double target = axis.clamp(along(direction, *page));
        // A pager that doesn't bounce and is already at its target gets no speed, which would
        // carry it past the target and back.
        return Glide::springing(offset, axis.bounces || target != offset ? speed : 0, target);
    };
    startGlide(plan(Qt::Horizontal), plan(Qt::Vertical));
}

void ScrollView::Mover::startGlide(const Glide &across, const Glide &down)
{
    across_ = across;
    down_ = down;
    // advanceGlide() compares these with the current axes and replans if sizes or limits have
    // changed meanwhile.
    plannedFor_ = { view_.axis(Qt::Horizontal), view_.axis(Qt::Vertical) };
    startMoving();
}

QPointF ScrollView::Mover::glideVelocity() const
{
    return { across_.velocityAt(elapsed()), down_.velocityAt(elapsed()) };
}

void ScrollView::Mover::replanGlide(QPointF shift)
{
    const ScrollAxis across = view_.axis(Qt::Horizontal);
    const ScrollAxis down = view_.axis(Qt::Vertical);
    if (view_.isPaging()) {
        // A pager's target moves along with the content: a target of 640 and a shift of -320 give
        // 320.
        const QPointF target = glideTarget() + shift;
        planGlide(glideVelocity(), QPointF(across.nearestPage(target.x()), down.nearestPage(target.y())));
    } else {
        const QPointF offset = view_.contentOffset();
        startGlide(across_.resumed(elapsed(), offset.x(), across), down_.resumed(elapsed(), offset.y(), down));
    }
}

void ScrollView::Mover::advanceGlide()
{
    if (plannedFor_ != std::pair(view_.axis(Qt::Horizontal), view_.axis(Qt::Vertical))) {
        replanGlide();
        startTime_ -= Clock::FrameSeconds; // The offset is that of the last frame.
    }
    const double time = elapsed();
    const bool isOver = across_.isOverAt(time) && down_.isOverAt(time);

    // Set while moveTo() runs, so that a jumpTo() from within it counts as a correction of the
    // glide and not as its end. The last step is left out, as no glide remains to be continued.
    isReportingGlide_ = !isOver;
    view_.moveTo(isOver ? glideTarget() : onPixels({ across_.offsetAt(time), down_.offsetAt(time) }));
    isReportingGlide_ = false;

    // Resting counts, too: a jumpTo() during the last move enters it, and the end still has to be
    // reported. In another phase, a new movement has taken over.
    if (isOver && (phase_ == Phase::Gliding || phase_ == Phase::Resting)) {
        enter(Phase::Resting);
        view_.delegate_->didEndDecelerating(view_);
    }
}

void ScrollView::Mover::jumpTo(QPointF offset)
{
    const QPointF shift = offset - view_.contentOffset();
    // A jump to the present offset changes nothing, except that it stops a running animation.
    if (shift.isNull() && phase_ != Phase::Animating)
        return;
    const bool keepsGliding = phase_ == Phase::Gliding && isReportingGlide_;
    // The start moves with the content, so the distance dragged so far stays the same.
    if (phase_ == Phase::Dragged)
        dragStart_ += shift;
    else if (!keepsGliding)
        enter(Phase::Resting);

    view_.moveTo(offset);
    if (keepsGliding && phase_ == Phase::Gliding)
        replanGlide(shift);
}

void ScrollView::Mover::animateTo(QPointF offset)
{
    // The finger is stronger, and a banner's own timer must not take the page from under it.
    if (phase_ == Phase::Dragged)
        return;
    if (offset == view_.contentOffset()) {
        enter(Phase::Resting);
        return;
    }
    enter(Phase::Animating);
    animationStart_ = view_.contentOffset();
    animationEnd_ = offset;
    startMoving();
}

void ScrollView::Mover::advanceAnimation()
{
    const double progress = elapsed() / AnimationSeconds;
    // The tolerance keeps a rounding error in the time from costing an extra frame.
    if (progress < 1 - 1e-6) {
        view_.moveTo(onPixels(animationStart_ + (animationEnd_ - animationStart_) * ease(Curve::EaseInOut, progress)));
        return;
    }
    // Comes before the move, so that a movement started in response to it isn't ended here.
    enter(Phase::Resting);
    view_.moveTo(animationEnd_);
    view_.delegate_->didEndScrollAnimation(view_);
}

void ScrollView::Mover::endDidMoveBack()
{
    if (phase_ == Phase::Dragged)
        return;
    QPointF end { view_.axis(Qt::Horizontal).most, view_.axis(Qt::Vertical).most };
    const auto upToEnd
        = [&end](QPointF offset) { return QPointF(std::min(offset.x(), end.x()), std::min(offset.y(), end.y())); };

    animationStart_ = upToEnd(animationStart_);
    animationEnd_ = upToEnd(animationEnd_);
    // For a view 400 high whose limit is now 500, an offset of 900 is cut to 700, and the spring
    // covers the remaining 200.
    if (view_.isDecelerating()) // Its spring does the last of the way.
        end += QPointF(view_.width(), view_.height()) / 2;
    view_.moveTo(upToEnd(view_.contentOffset()));
}

void ScrollView::Mover::turnWheel(QPointF step, Finger::Wheel kind)
{
    // Each turn sets the timer anew, so the burst lasts until no turn has come for the whole gap.
    burstEnd_.once(Finger::WheelTarget::BurstGap, { &view_, [this] { endBurst(); } });
    if (!burst_) {
        burst_ = Burst { view_.contentOffset() };
        notches_ = {};
        beginDrag();
    }
    if (phase_ != Phase::Dragged || !burst_) // A pager has turned its one page.
        return;
    burst_->distance += step;

    if (view_.isPaging()) {
        wheelPager(step, kind);
    } else if (kind == Finger::Wheel::Smooth) {
        wheelBy(step);
    } else {
        // A new notch takes over what the last one still owes: with 30 of 50 points covered,
        // another 50 leaves 70, eased from the beginning.
        notches_ = { notches_.distance - notches_.covered + step, {} };
        startMoving();
    }
}

void ScrollView::Mover::wheelBy(QPointF step)
{
    const auto limited = [&](Qt::Orientation direction) {
        const ScrollAxis axis = view_.axis(direction);
        const double offset = along(direction, view_.contentOffset());
        // Who winds a list back to its top doesn't mean to refresh it: that takes a new burst from there.
        const bool mayPull = !axis.hasRoom(along(direction, burst_->startOffset), -1);
        // Including the present offset in the limits keeps a view that is already further out from
        // being thrown back by the next step.
        return std::clamp(along(direction, dragged(step)), std::min(offset, axis.least - (mayPull ? WheelStretch : 0)),
            std::max(offset, axis.most + WheelStretch));
    };
    view_.moveTo(onPixels({ limited(Qt::Horizontal), limited(Qt::Vertical) }));
}

void ScrollView::Mover::wheelPager(QPointF step, Finger::Wheel kind)
{
    const QPointF distance = burst_->distance;
    // A smooth wheel first pulls the page along and turns it after 30 points; a notch turns it at
    // once. Only the direction of the distance counts: (0, 50) becomes a velocity of (0, 1000).
    if (kind == Finger::Wheel::Smooth && lengthOf(distance) < WheelPageDistance)
        wheelBy(step);
    else if (!distance.isNull())
        endDrag(distance / lengthOf(distance) * WheelPageSpeed);
}

void ScrollView::Mover::advanceNotches()
{
    const double progress = std::min(elapsed() / NotchSeconds, 1.0);
    const QPointF covered = onPixels(notches_.distance * ease(Curve::EaseOut, progress));
    // Steps are differences between rounded totals, so rounding errors don't add up.
    const QPointF step = covered - std::exchange(notches_.covered, covered);
    if (progress == 1)
        ticker_.stop();
    wheelBy(step);
}

void ScrollView::Mover::endBurst()
{
    burstEnd_.stop();
    if (!burst_)
        return;
    // Frames may have been too rare to cover all notches.
    const QPointF rest = notches_.distance - notches_.covered;
    notches_ = {};
    if (phase_ == Phase::Dragged && !rest.isNull())
        wheelBy(rest);
    // Without speed, the view rests where it is unless it is a pager or lies out of range. If a
    // pager has already left Dragged, endDrag() does nothing.
    burst_.reset();
    endDrag({});
}

ScrollView::Drag::Drag(ScrollView &view)
    : scroller_(&view)
{
    on({ this, &Drag::follow });
}

Gesture::Claim ScrollView::Drag::fingerDown()
{
    PanGesture::fingerDown();
    const Ref<ScrollView> scroller = scroller_.get();
    // A finger that stops a moving list only meant to stop it, so the views below don't get that
    // touch.
    return scroller && scroller->mover_->catchGlide() ? Claim::SwallowsTouch : Claim::DelaysTouch;
}

void ScrollView::Drag::fingerMoved()
{
    const ScrollView *const scroller = scroller_.get();
    if (scroller && hasLeftRest() && scroller->takesDrag(scroller->alongOwnAxes(travel())))
        recognize();
}

void ScrollView::Drag::didFail()
{
    // The touch didn't become a drag, so a glide it had caught goes on.
    if (const Ref<ScrollView> scroller = scroller_.get())
        scroller->mover_->releaseGlide();
}

void ScrollView::Drag::follow()
{
    const Ref<ScrollView> scroller = scroller_.get();
    if (!scroller)
        return;
    Mover &mover = *scroller->mover_;
    if (!isActive()) {
        // The offset runs against the finger, hence the minus. A drag that ends in another way
        // than Ended passes on no speed.
        mover.endDrag(state() == Ended ? -scroller->alongOwnAxes(velocity()) : QPointF());
        return;
    }
    if (state() == Began) {
        followed_ = {};
        mover.beginDrag();
    }
    // Old travel minus new: a finger that has gone from 10 to 25 gives a step of -15, towards the
    // start of the content.
    mover.dragBy(scroller->alongOwnAxes(std::exchange(followed_, travel()) - travel()));
}

}
