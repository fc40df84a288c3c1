#pragma once

#include "ui/controls/control.h"
#include "ui/entry/text_field.h"
#include "ui/screens/view_controller.h"
#include "ui/scrolling/scroll_view.h"

// The panel that asks for the payment password before an order is placed. The password lives only in its field.
class submitOrderNumberCtrler : public ui::ViewController, public ui::TextDelegate, public ui::ScrollDelegate {
public:
    explicit submitOrderNumberCtrler(Action<const QString &> submit); // Whoever submits closes the panel, or doesn't.

    void surebtn();

private:
    void viewDidLoad() override;
    void addEntry();
    void addButton(const QString &title, QRectF frame, QColor color, Action<ui::Control &> tapped);
    void addHints();

    void didPressReturn(ui::TextField &) override { view().endEditing(); }
    void willBeginDragging(ui::ScrollView &) override { view().endEditing(); }

    const Action<const QString &> submit_;
    const Ref<ui::ScrollView> scrollview_ = make<ui::ScrollView>();
    const Ref<ui::TextField> textfield_ = make<ui::TextField>(QRectF(15, 20, 240, 35));
};
