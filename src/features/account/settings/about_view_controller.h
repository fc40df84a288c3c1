#pragma once

#include "shell/current_customer.h"
#include "ui/screens/view_controller.h"

// The client's version; if there is a newer one, what it brings and the way to it.
class AboutViewController : public ui::ViewController, public ForAnybody {
public:
    AboutViewController();

private:
    void viewDidLoad() override;
    double addUpdate(ui::View &page, double top); // Gives its lower edge.
    void clickUpdateButton();
};
