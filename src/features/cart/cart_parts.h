#pragma once

#include "ui/controls/button.h"

// The small things that the cart's rows, bars and panels have in common.

// A ring that turns into a red tick while it is selected. Whoever hears its taps decides that.
class VLCartSelectButton : public ui::Button {
public:
    static constexpr double Width = 48;

    explicit VLCartSelectButton(double height, double y = 0);
};

namespace CartParts {

inline constexpr double Width = 320;
inline constexpr double StepperSide = 35;

enum class Line { Full, Inset }; // Between blocks, or between the rows of one.

ui::View &addLine(ui::View &view, Line line, double y);
ui::View &addBottomLine(ui::View &view, Line line); // It stays at the bottom.
void addArrow(ui::View &view, double y);

Ref<ui::Button> pictureButton(QRectF frame, const ui::Image &image, const Action<> &tapped);
Ref<ui::Button> stepperButton(QPointF origin, const ui::Image &image, const Action<> &pressed);
void frameAsStepper(ui::View &view);

}
