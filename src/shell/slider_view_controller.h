#pragma once

#include "ui/screens/view_controller.h"
#include "ui/touch/gesture.h"

// The window's root: a front screen that can slide aside, like a drawer, to show another one behind it.
// Velora puts its tabs in front and nothing behind.
class VLSliderViewController : public ui::ViewController, public ui::GestureDelegate {
public:
    enum class State { Closed, LeftRear, RightRear };

    VLSliderViewController();

    ui::ViewController *frontViewController() const { return front_.screen.get(); } // Spare.
    void setFrontViewController(const Ref<ui::ViewController> &screen) { fill(front_, screen); }
    void setLeftRearViewController(const Ref<ui::ViewController> &screen) { fill(left_, screen); }
    void setRightRearViewController(const Ref<ui::ViewController> &screen) { fill(right_, screen); } // Spare.
    void setLeftRearWidth(double width); // Spare.
    void setRightRearWidth(double width) { right_.view->setWidth(width); } // Spare.

    State currentState() const { return state_; }
    void setCurrentState(State state, ui::Animated animated = ui::Animated::No);
    void setSliderEnbled(bool enabled) { sliderEnbled_ = enabled; } // A finger may open it.

private:
    struct Slot {
        const Ref<ui::View> view = make<ui::View>();
        Ref<ui::ViewController> screen;
    };

    void viewDidLoad() override;
    bool gestureShouldBegin(ui::Gesture &gesture) override;

    void fill(Slot &slot, const Ref<ui::ViewController> &screen);
    void showRearFor(double frontX);
    void slideTo(double frontX, double seconds);
    void setFrontInteractive(bool interactive);
    void didPan(ui::PanGesture &pan);
    State stateAfterPan(double velocity) const;

    Slot left_;
    Slot right_;
    Slot front_;
    State state_ = State::Closed;
    bool sliderEnbled_ = false;
};
