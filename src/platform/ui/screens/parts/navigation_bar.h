#pragma once

#include "ui/screens/view_controller.h"

namespace ui {

class Button;

// Shows the NavigationItem of one screen. Views that callers add lie above that, and stay from screen to screen.
class NavigationBar : public View {
public:
    static constexpr double Height = 44;

    explicit NavigationBar(Action<> goBack);

    void show(ViewController &screen, bool canGoBack, Animated animated);
    void setBackImage(const Image &image);

private:
    void layout() override;
    void fillRow();
    Ref<Button> makeBackButton();

    const Action<> goBack_;
    Image backImage_;
    Weak<ViewController> screen_;
    bool canGoBack_ = false;
    Ref<View> row_; // Holds the item's views.
    Ref<View> back_;
};

}
