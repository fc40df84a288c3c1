#pragma once

#include "shell/loading/sending.h"
#include "ui/entry/text_field.h"
#include "ui/screens/view_controller.h"

// Binds a gift card or a coupon to the account. The type changes only the words: the server tells them by their number.
class CPActivateViewController : public ui::ViewController, public ui::TextDelegate {
public:
    enum class Type { GiftCard = 0, Coupon = 1 };

    CPActivateViewController() = default; // For a link: a gift card's words, without a title.
    explicit CPActivateViewController(Type type);

private:
    void viewDidLoad() override;
    void didPressReturn(ui::TextField &field) override;

    void actation();
    void didActivate();

    const Type actiType_ = Type::GiftCard;
    Sending sending_ { this };

    const Ref<ui::TextField> nameTextField_ = make<ui::TextField>(QRectF(20, 3, 280, 40));
    const Ref<ui::TextField> passTextField_ = make<ui::TextField>(QRectF(20, 47, 280, 40));
};
