#pragma once

#include "base/clock.h"
#include "ui/controls/control.h"
#include "ui/touch/finger.h"

namespace ui {

class Label;

// A dark box with a spinner and a text. Its host takes no touches meanwhile.
class ProgressOverlay : public Control, public Finger::WheelTarget {
public:
    static ProgressOverlay &show(View &host, const QString &text = {});
    static void hideAll(View &host);

    ProgressOverlay();
    ~ProgressOverlay() override;

    void setText(const QString &text);
    void setPicture(const Ref<View> &view); // In place of the spinner.
    void setProgress(double share); // A ring in place of the spinner.
    void setOpacity(double opacity); // Of the dark box.
    void makeLight(); // No dark box, and a grey text.
    void hide(); // Lets touches through at once, fades, and leaves its host.
    void hideAfter(double seconds); // For a hint or an outcome: it lets touches through from now on.

protected:
    void layout() override;
    void superviewDidResize() override;
    void superviewDidScroll() override;

private:
    bool keepsTouchFrom(const Gesture &) const override { return true; }
    bool takesWheel(QPointF) const override { return true; }
    void wheelDidTurn(QPointF, QPointF, Finger::Wheel) override {}

    const Ref<View> box_;
    const Ref<Label> label_;
    Ref<View> picture_;
    Timer hideTimer_;
    bool isLeaving_ = false;
};

}
