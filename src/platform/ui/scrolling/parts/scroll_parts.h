#pragma once

#include "ui/scrolling/parts/scroll_physics.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/touch/gesture.h"
#include "ui/views/frame.h"

// The private parts of a scroll view.
namespace ui {

inline double along(Qt::Orientation direction, QPointF point)
{
    return direction == Qt::Horizontal ? point.x() : point.y();
}

// Moves the content over time, and tells the delegate of each phase. Steps and velocities are those of the offset.
class ScrollView::Mover {
public:
    enum class Phase { Resting, Dragged, Gliding, Caught, Animating }; // Caught: a finger holds a glide, unmoved.

    explicit Mover(ScrollView &view);
    ~Mover();

    Phase phase() const { return phase_; }

    void beginDrag();
    void dragBy(QPointF step);
    void endDrag(QPointF velocity);
    bool catchGlide(); // True if it was still moving enough for a customer to mean that.
    void releaseGlide();
    void turnWheel(QPointF step, Finger::Wheel kind);

    void jumpTo(QPointF offset);
    void animateTo(QPointF offset);
    void endDidMoveBack();

private:
    // A move of fixed length.
    struct Slide {
        QPointF distance;
        QPointF covered;
    };

    struct Burst {
        QPointF startOffset;
        QPointF distance = {};
    };

    void enter(Phase phase);
    void startMoving();
    void tick();
    double elapsed() const { return Clock::now() - startTime_; }
    QPointF dragged(QPointF step) const;

    void planGlide(QPointF velocity, std::optional<QPointF> page);
    void startGlide(const Glide &across, const Glide &down);
    QPointF glideVelocity() const;
    QPointF glideTarget() const { return { across_.target(), down_.target() }; }
    void replanGlide(QPointF shift = {});
    void advanceGlide();
    void advanceAnimation();

    void wheelBy(QPointF step);
    void wheelPager(QPointF step, Finger::Wheel kind);
    void advanceNotches();
    void endBurst();

    ScrollView &view_;
    Phase phase_ = Phase::Resting;
    FrameTicker ticker_;
    double startTime_ = 0;
    QPointF dragStart_;

    Glide across_;
    Glide down_;
    std::pair<ScrollAxis, ScrollAxis> plannedFor_;
    bool isReportingGlide_ = false;

    QPointF animationStart_;
    QPointF animationEnd_;

    std::optional<Burst> burst_;
    Slide notches_;
    Timer burstEnd_;
};

// The finger's share. It begins only for a drag that its scroll view takes, and so leaves the others to those around.
class ScrollView::Drag : public PanGesture {
public:
    explicit Drag(ScrollView &view);

private:
    Claim fingerDown() override;
    void fingerMoved() override;
    void didFail() override;
    void follow();

    const Weak<ScrollView> scroller_;
    QPointF followed_;
};

// The thin bars at the right and bottom edges, in sight while a customer scrolls.
class ScrollView::Indicators {
public:
    explicit Indicators(ScrollView &view);

    void setEnabled(bool enabled);
    void show();
    void fadeOut();
    void update();

private:
    void place(Ref<View> &bar, Qt::Orientation direction);

    ScrollView &view_;
    Ref<View> across_; // Made when first needed: most scroll views never move.
    Ref<View> down_;
    bool isEnabled_ = true;
    bool areShown_ = false;
};

}
