#pragma once

#include "ui/screens/navigation_controller.h"

// The stack of each tab and of each modal flow, in the shop's look.
// Each screen arrives with the bar showing. One that does without hides it in viewWillAppear(), and needn't restore it.
class VLNavigationController : public ui::NavigationController {
public:
    explicit VLNavigationController(const Ref<ui::ViewController> &root);

    void push(const Ref<ui::ViewController> &screen, ui::Animated animated = ui::Animated::Yes) override;

    static void styleTitles(); // Of all screens, from now on.

protected:
    void viewDidLoad() override;
    void willShow(ui::ViewController &, ui::Animated animated) override { setBarHidden(false, animated); }
};
