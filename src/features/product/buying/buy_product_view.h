#pragma once

#include "base/action.h"
#include "ui/controls/button.h"

struct ProductV2;

// How the customer wants to buy.
enum class EnterType { AddToCart = 0, BuyNow = 1 };

// Neither sold out nor, in the chosen region, "无货". A pre-sale product needs no stock.
bool isAvailable(const ProductV2 &product);
bool canBeBought(const ProductV2 &product); // Available, and sold on the phone.

// The bar at the bottom of a product's page and of the screens opened from it. It only shows, and reports taps.
class BuyProductView : public ui::View {
public:
    static constexpr double Height = 59;

    struct Actions {
        Action<> addCart;
        Action<> instantBuy;
        Action<> buyEBook;
        Action<> jumpToCart;
        Action<> didAppear = {}; // Each time that its screen comes in sight.
    };

    explicit BuyProductView(const Actions &actions); // 320 wide, at 0, 0. Offers nothing to buy until it is bound.

    void bindProductInfo(const ProductV2 &product);
    void addCartAnimation(); // A dot flies into the cart.
    static void playSoundEffect(); // A chime, and the phone vibrates.

private:
    void didChangeWindow() override;
    void setUpCartButton(const Action<> &jumpToCart);

    const Action<> didAppear_;
    const Ref<ui::Button> cartButton_ = make<ui::Button>(QRectF(0, 0, 66, Height));
    const Ref<ui::Button> addCartButton_;
    const Ref<ui::Button> instantBuyButton_;
    const Ref<ui::Button> eBookButton_;
    const Ref<ui::View> notSupportInstantBuyLabel_;
};
