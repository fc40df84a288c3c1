#pragma once

#include "ui/screens/view_controller.h"

namespace ui {

// There is one. Overlays are its subviews, above all screens.
class Window : public View {
public:
    ViewController *root() const { return root_.get(); }
    void setRoot(const Ref<ViewController> &screen); // What the old one presents goes with it.

private:
    Ref<ViewController> root_;
};

Window &window();

namespace StatusBar {

inline constexpr double Height = 20;

enum class Style { Dark, Light }; // Of its marks; it has no ground of its own.

bool isHidden();
void setHidden(bool hidden);
void setStyle(Style style);
void setBusy(bool busy); // The activity spinner. Isn't counted.
void say(const QString &text, double seconds); // One line, in place of the marks.

}

}
