#include "ui/touch/finger.h"

#include "ui/touch/parts/touch_dispatcher.h"

#include <QLineF>

#include <cmath>

namespace ui::Finger {

namespace {

int pauses = 0;

bool isSideways(QPointF distance)
{
    return std::abs(distance.x()) > std::abs(distance.y());
}

// Keeps a burst of steps with one view, so that a list is not robbed by what it scrolls under the pointer.
class WheelRouter : public Object {
public:
    void route(QPointF point, QPointF distance, Wheel kind)
    {
        if (!continuesBurst(point, distance, kind))
            beginBurst(point, distance, kind);
        lastStep_ = Clock::now();
        if (const Ref<View> view = view_.get())
            dynamic_cast<WheelTarget &>(*view).wheelDidTurn(point, isTurned_ ? distance.transposed() : distance, kind);
    }

private:
    bool continuesBurst(QPointF point, QPointF distance, Wheel kind) const
    {
        // Fingers on a touchpad stray from their line; a wheel that changes its axis means it.
        return view_ && view_.get()->isShowing() && Clock::now() - lastStep_ < WheelTarget::BurstGap
            && QLineF(point_, point).length() < Gesture::Slop
            && (kind == Wheel::Smooth || isSideways(distance) == isSideways_);
    }

    void beginBurst(QPointF point, QPointF distance, Wheel kind)
    {
        point_ = point;
        isSideways_ = isSideways(distance);
        view_ = taker(point, distance);

        // Most mice can't turn sideways: where nothing scrolls up and down, their wheel moves what scrolls across.
        isTurned_ = !view_ && kind == Wheel::Notched && !isSideways_;
        if (isTurned_)
            view_ = taker(point, distance.transposed());
    }

    static View *taker(QPointF point, QPointF distance)
    {
        for (View *view = TouchDispatcher::viewAt(point); view; view = view->superview()) {
            if (const auto *target = dynamic_cast<WheelTarget *>(view); target && target->takesWheel(distance))
                return view;
        }
        return nullptr;
    }

    Weak<View> view_;
    QPointF point_;
    double lastStep_ = 0;
    bool isSideways_ = false;
    bool isTurned_ = false;
};

}

void press(QPointF point)
{
    TouchDispatcher::shared().press(point);
}

void move(QPointF point)
{
    TouchDispatcher::shared().move(point);
}

void release(QPointF point)
{
    TouchDispatcher::shared().release(point);
}

void cancel()
{
    TouchDispatcher::shared().cancel();
}

bool isDown()
{
    return TouchDispatcher::shared().isDown();
}

void scroll(QPointF point, QPointF distance, Wheel kind)
{
    if (!isPaused() && !isDown() && !distance.isNull())
        singleInstance<WheelRouter>().route(point, distance, kind);
}

void pinch(QPointF point, double factor)
{
    if (isPaused() || isDown())
        return;
    for (Ref<View> view = TouchDispatcher::viewAt(point); view; view = view->superview()) {
        if (auto *target = dynamic_cast<WheelTarget *>(view.get()); target && target->pinch(point, factor))
            return;
    }
}

Pause::Pause()
{
    ++pauses;
}

Pause::~Pause()
{
    --pauses;
}

bool isPaused()
{
    return pauses > 0;
}

}
