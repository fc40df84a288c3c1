#pragma once

#include "features/cart/cart_parts.h"
#include "features/cart/cart_ticks.h"
#include "kit/palette.h"
#include "ui/views/label.h"

// Below the goods: the box for all of them, and either the total with checkout or the buttons of edit mode.
class CartToolsView : public ui::View {
public:
    static constexpr double Height = 50;

    struct Actions {
        Action<> selectAll;
        Action<> checkOut;
        Action<> remove;
        Action<> addWish;
    };

    explicit CartToolsView(const Actions &actions);

    void show(const VLCartInfo &cart, const CartTicks &ticks, bool mayCheckOut);

private:
    Ref<ui::Button> addEditButton(double x, QColor color, const Action<> &tapped);
    void showTotal(CartTicks::Sum sum, bool mayCheckOut);
    void resetAdWishBtnAndDeleteBtn(qsizetype tickedCount);

    const Ref<VLCartSelectButton> selectAllButton_ = make<VLCartSelectButton>(40, 5);
    const Ref<ui::Label> totalLabel_ = make<ui::Label>(QRectF(86, 0, 43, Height), "总计：", 14, Palette::ink);
    const Ref<ui::Label> priceLabel_ = make<ui::Label>(QRectF(124, 0, 96, Height), "", ui::bold(16), Palette::red);
    const Ref<ui::Button> checkoutButton_ = make<ui::Button>(QRectF(), "", 14);
    const Ref<ui::Button> deleteButton_;
    const Ref<ui::Button> addWishButton_;
};

Ref<ui::View> makeSyncCartView(const Action<> &tapped); // Asks a guest to log in.
