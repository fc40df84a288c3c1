#pragma once

#include "ui/screens/parts/screen_move.h"
#include "ui/screens/view_controller.h"

namespace ui {

// Where a container shows one of its screens at a time, and changes over to another.
// What is asked for during a change, from a screen's own callbacks, follows when that change is through.
class ScreenSlot : public View {
public:
    enum class Change { AtOnce, Push, Pop };

    struct Callbacks {
        Action<ViewController &, Animated> willShow; // It is loaded, and must be placed now.
        Action<ViewController &> didShow = {};
    };

    explicit ScreenSlot(Callbacks callbacks);

    void fill(ViewController &container); // Becomes the lowest view of the container, as large as that.
    void show(const Ref<ViewController> &screen, Change change); // Outside the window, it waits without loading.
    void finishChange(); // Cuts a running movement short.
    ViewController *shown() const { return shown_.screen.get(); }

    // A finger pulls the screen aside and uncovers a picture of the one below. No screen hears of it.
    void beginPull(const View &below);
    void pull(double distance);
    void endPull(); // Lets it slide back, unless a pop has taken over.

private:
    // Each screen lies on a card as large as the slot. The cards move, so the screens' frames stay their own.
    struct Card {
        Ref<ViewController> screen;
        Ref<View> view;
    };

    void update();
    void beginChange();
    void startMove(Change change);
    void endChange();
    void didSlideBack();
    void dropPicture();
    void setLifted(View &card, bool lifted);
    Ref<View> makeCard() const;
    double xBelow(double xOnTop) const;
    static void discard(const Card &card);

    const Callbacks callbacks_;
    Ref<ViewController> wanted_;
    Change wantedChange_ = Change::AtOnce;
    Card shown_;
    Card leaving_;
    Ref<View> picture_; // During a pull.
    ScreenMove move_;
    bool isChanging_ = false;
    bool isCallingScreens_ = false;
};

}
