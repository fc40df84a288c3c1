#pragma once

#include "ui/touch/gesture.h"

namespace ui {

class NavigationController;
class ScreenSlot;
class ViewController;

// A drag from the left edge that pulls the top screen aside, and pops it if it goes far or fast enough.
class SwipeBack : public Object, public GestureDelegate {
public:
    SwipeBack(NavigationController &navigation, ScreenSlot &slot);

    void watch(View &view);
    void setEnabled(bool enabled) { isEnabled_ = enabled; }

private:
    bool gestureShouldBegin(Gesture &gesture) override;
    void follow(PanGesture &pan);

    const Weak<NavigationController> navigation_;
    const Ref<ScreenSlot> slot_;
    Weak<ViewController> pulled_;
    bool isEnabled_ = true;
};

}
