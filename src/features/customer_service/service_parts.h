#pragma once

#include "ui/controls/button.h"

// What the screens of customer service share.

// A clear button that turns grey while it is pressed.
ui::Button &addRowButton(ui::View &host, QRectF frame, Action<> tapped);
ui::View &addClosingLine(ui::View &host, double y); // Across the window.

QString feedbackDateText(const QString &asSent, const QString &pattern); // Empty for what is no date.
