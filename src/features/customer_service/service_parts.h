#pragma once

#include "ui/controls/button.h"
#include "ui/screens/view_controller.h"

// What the screens of customer service share.

// A clear button that turns grey while it is pressed.
ui::Button &addRowButton(ui::View &host, QRectF frame, Action<> tapped);
ui::View &addClosingLine(ui::View &host, double y); // Across the window.

QString feedbackDateText(const QString &asSent, const QString &pattern); // Empty for what is no date.

// Takes this screen off its stack, also when another lies on it.
void closeOwnScreen(ui::ViewController &screen, ui::Animated animated);
