#pragma once

#include "features/settlement/panels/order_change.h"
#include "services/trade/check_out_service.h"
#include "ui/entry/text_field.h"
#include "ui/screens/view_controller.h"
#include "ui/scrolling/scroll_view.h"

// A message to the merchant of one pending order. It leaves once the server has taken it.
class ShopNoteViewController : public ui::ViewController, public ui::TextDelegate, public ui::ScrollDelegate {
public:
    static constexpr int MostCharacters = 200;

    ShopNoteViewController(const QString &key, const QString &lastMsg, Action<> updata = {});

private:
    void viewDidLoad() override;
    void didChangeText(ui::TextField &) override;
    void willBeginDragging(ui::ScrollView &) override { view().endEditing(); }
    void submitButtonPressed();

    const QString key_;
    OrderChange change_;
    const Ref<ui::TextField> msgInputView_ = make<ui::TextField>(QRectF(), ui::TextField::ManyLines);
};
