#pragma once

#include "kit/overlays/toast.h"
#include "kit/overlays/toast_bar.h"

// A toast with a mark above its words, in a lighter box, on any view. It replaces the progress overlays of that view.
namespace VLPadToast {

using Type = VLToastBar::Type;

struct Options {
    ui::View *view = nullptr; // Otherwise the window.
    bool mask = false; // The view takes no touches meanwhile.
    double closeAfterDelay = VLToast::UntilClosed;
};

void showToast(Type type, const QString &text, const Options &options = {});
void closeToast(ui::View *view = nullptr);

}
