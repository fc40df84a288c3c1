#pragma once

#include "shell/loading/sending.h"
#include "ui/controls/button.h"
#include "ui/entry/text_field.h"
#include "ui/screens/view_controller.h"
#include "ui/scrolling/scroll_view.h"

// Activates a coupon or gift card while an order is being settled. A failure shows the server's own words.
class ActivateCouponsViewController : public ui::ViewController, public ui::ScrollDelegate, public ui::TextDelegate {
public:
    explicit ActivateCouponsViewController(Action<> didActivate = {}); // For the panels that must load again.

private:
    void viewDidLoad() override;
    void willBeginDragging(ui::ScrollView &) override { view().endEditing(); }
    void didPressReturn(ui::TextField &field) override;

    void addField(const Ref<ui::TextField> &field, const QString &caption, double top);
    void activateCoupon();
    void didActivate();

    const Action<> didActivate_;
    Sending sending_ { this };

    const Ref<ui::Button> activateButton_;
    const Ref<ui::ScrollView> mainView_ = make<ui::ScrollView>();
    const Ref<ui::TextField> numTextField_ = make<ui::TextField>();
    const Ref<ui::TextField> pswTextField_ = make<ui::TextField>();
};
