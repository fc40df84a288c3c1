/*
 * Lets a finger pull the top screen aside from the left edge to go back. gestureShouldBegin()
 * decides whether a pan counts, and follow() hands its distance to the slot, then pops or lets the
 * screen slide back.
 */
#include "ui/screens/parts/swipe_back.h"

#include "ui/screens/navigation_controller.h"
#include "ui/screens/parts/screen_slot.h"

namespace ui {

static constexpr double EdgeWidth = 30;
static constexpr double FlickSpeed = 500; // Points per second.

SwipeBack::SwipeBack(NavigationController &navigation, ScreenSlot &slot)
    : navigation_(&navigation)
    , slot_(&slot)
{
}

void SwipeBack::watch(View &view)
{
    addPan(view, { this, &SwipeBack::follow }).setDelegate(this);
}

bool SwipeBack::gestureShouldBegin(Gesture &gesture)
{
    if (!isEnabled_ || !navigation_ || navigation_.get()->screens().size() < 2)
        return false;
    const QPointF way = static_cast<PanGesture &>(gesture).translation();
    // The pan must go right more than up or down, and start within 30 points of the slot's left
    // edge.
    return way.x() > std::abs(way.y()) && slot_->fromWindow(gesture.startInWindow()).x() < EdgeWidth;
}

void SwipeBack::follow(PanGesture &pan)
{
    const Ref<NavigationController> navigation = navigation_.get();
    if (!navigation)
        return;

    if (const auto screens = navigation->screens(); pan.state() == Gesture::Began && screens.size() > 1) {
        // Remembered so that a screen that comes on top during the pull isn't popped in its place.
        pulled_ = screens.last();
        slot_->beginPull(screens[screens.size() - 2]->view());
    }
    const double distance = pan.translation().x();
    slot_->pull(distance);
    if (pan.state() == Gesture::Began || pan.state() == Gesture::Changed)
        return;

    const double speed = pan.velocity().x();
    // A flick goes by its direction, a slower pan by distance. With a width of 320, letting go at
    // 170 pops at 100 points per second but not at -600.
    const bool pops = std::abs(speed) > FlickSpeed ? speed > 0 : distance > slot_->width() / 2;
    if (pan.state() == Gesture::Ended && pops && navigation->top() == pulled_.get())
        navigation->pop();
    slot_->endPull();
}

}
