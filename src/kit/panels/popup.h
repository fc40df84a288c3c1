#pragma once

#include "ui/screens/view_controller.h"

// A screen's view as a popup over the whole window. A presenter has one at a time, and takes it along when it ends.
namespace VLPop {

enum class Backdrop { Veil, Blur };

// The view's frame counts from below the status bar. While the presenter has a popup, nothing happens.
void presentPopupViewController(ui::ViewController &presenter, const Ref<ui::ViewController> &popup,
    Backdrop backdrop = Backdrop::Veil, ui::Animated animated = ui::Animated::Yes, Action<> done = {});
void dismissPopupViewController(
    ui::ViewController &presenter, ui::Animated animated = ui::Animated::Yes, Action<> done = {});
ui::ViewController *popupViewController(ui::ViewController &presenter); // Spare. Null if it has none.

ui::Image getScreenImage();
ui::Image getBlurredImage(const ui::Image &image);

}
