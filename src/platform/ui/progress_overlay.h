#pragma once

#include "ui/view.h"

namespace ui {

// A dark box with a spinner and a text. Its host takes no touches meanwhile.
class ProgressOverlay : public View {
public:
    static ProgressOverlay &show(View &host, const QString &text = {});
    static void hideAll(View &host);

    void setPicture(const Ref<View> &view); // In place of the spinner.
    void setProgress(double share); // A ring in place of the spinner.
    void hideAfter(double seconds);
};

}
