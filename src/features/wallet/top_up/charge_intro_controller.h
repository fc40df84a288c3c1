#pragma once

#include "ui/screens/view_controller.h"
#include "ui/scrolling/scroll_view.h"

// What to know about top-ups, and whom to call.
class ChargeIntroController : public ui::ViewController {
public:
    ChargeIntroController() { setTitle("充值说明"); }

private:
    void viewDidLoad() override;

    void addHeading(const QString &text, double gapAbove);
    void addNote(const QString &text);
    void addService();

    const Ref<ui::ScrollView> page_ = make<ui::ScrollView>();
};
