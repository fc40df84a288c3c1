#pragma once

#include "ui/screens/parts/screen_move.h"
#include "ui/screens/view_controller.h"

namespace ui {

// Carries a presented screen over everything in the window. The window keeps the sheet, and the sheet both screens.
class ModalSheet : public View {
public:
    ModalSheet(ViewController &presenter, const Ref<ViewController> &screen, Entrance entrance);

    ViewController &screen() const { return *screen_; }
    bool isClosing() const { return closing_.has_value(); }

    void open(Action<> done);
    void close(Animated animated, Action<> done);

    // Takes away all that lies over a screen which is going itself: that one doesn't appear again.
    static bool removeAllOver(ViewController &presenter);

private:
    enum class Phase { Opening, Open, Closing, Closed };

    void makeWay();
    void proceed();
    void step(void (ModalSheet::*work)());
    void beginOpening();
    void endOpening();
    void beginClosing();
    void endClosing();
    void startMove(double from, double to);
    bool turnsStage() const { return orientation_ != presentersOrientation_; } // Then it comes and goes at once.
    void release();
    void report();

    const Ref<ViewController> presenter_;
    const Ref<ViewController> screen_;
    const Entrance entrance_;
    const Qt::ScreenOrientation orientation_;
    const Qt::ScreenOrientation presentersOrientation_;
    Weak<View> presentersPlace_;
    int presentersIndex_ = 0;

    Phase phase_ = Phase::Opening;
    std::optional<Animated> closing_; // Once that has been asked for.
    bool isCallingScreens_ = false;
    Action<> didOpen_;
    QList<Action<>> didClose_;
    ScreenMove move_;
    Timer reportTimer_;
};

}
