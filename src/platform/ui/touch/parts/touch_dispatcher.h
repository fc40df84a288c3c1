#pragma once

#include "ui/touch/gesture.h"
#include "ui/views/view.h"

namespace ui {

// Shares a touch between the view under it and the gestures around that view. For the layer itself.
class TouchDispatcher : public Object {
public:
    static constexpr double NextTapSeconds = 0.35;

    static TouchDispatcher &shared() { return singleInstance<TouchDispatcher>(); }
    static View *viewAt(QPointF point);

    TouchDispatcher();

    void press(QPointF point);
    void move(QPointF point);
    void release(QPointF point);
    void cancel();
    bool isDown() const { return isDown_; }
    QPointF velocity() const;

    void admit(Gesture &gesture); // The one gate for all that want to begin.
    void withdraw(Gesture &gesture); // It fails, or is cancelled if it has begun.

private:
    // How much the touched view knows of the touch.
    enum class Delivery { None, Delayed, Begun };

    struct Sample {
        double time;
        QPointF point;
    };

    bool continuesTaps(QPointF point) const;
    void collectGestures(View &touched);
    Gesture::Claim showPressToGestures();
    void track(QPointF point);
    void dropWhatLeftTheWindow();

    bool isUndecided(const Gesture &gesture) const;
    bool mustWait(const Gesture &gesture) const;
    bool isKeptFrom(const Gesture &gesture) const;
    void retire(Gesture &gesture);
    void retireAllBut(const Gesture *winner);
    void admitWaiting();
    void stopWaitingForTaps();

    void deliverDelayedTouch();
    void cancelDelivery();

    bool isDown_ = false;
    bool hasLeftRest_ = false;
    Touch first_;
    Touch touch_;
    QList<Sample> samples_;
    std::optional<Sample> lastTap_;
    QList<Ref<Gesture>> gestures_; // Of this touch; after a tap, those that wait for another live on.
    Weak<View> touched_;
    Delivery delivery_ = Delivery::None;
    Timer delay_;
};

}
