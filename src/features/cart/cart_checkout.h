#pragma once

#include "features/cart/cart_ticks.h"
#include "services/trade/cart_service.h"
#include "shell/loading/sending.h"
#include "ui/screens/view_controller.h"

// The way from "去结算" to the checkout page: login, the warnings, and telling the server what stays behind.
class CartCheckout : public Object {
public:
    struct Actions {
        Action<> logIn; // The cart is another one then, so checkout doesn't go on by itself.
        Action<> didDropUnavailable; // From its copy of the ticks.
    };

    CartCheckout(Weak<ui::ViewController> screen, const Actions &actions);

    void checkoutButtonPressed(const VLCartInfo &cart, const CartTicks &ticks); // Ignored while under way.
    bool isUnderWay() const { return sending_.isBusy() || shouldGoCheckOut_; }
    void loginDidClose() { shouldGoCheckOut_ = false; }

private:
    void check();
    bool checkIfHaveZudaProduct() const;
    bool checkIfHavePreSaleProduct() const;
    void warn(const QString &message, const Action<> &confirmed);
    void unCheckItems();
    void didUncheckItems(const QString &customer);
    void gotoCheckoutStage();

    const Weak<ui::ViewController> screen_;
    const Actions actions_;
    VLCartInfo cart_; // As they were at the tap.
    CartTicks ticks_;
    Sending sending_ { this };
    bool shouldGoCheckOut_ = false; // Only a login is missing.
};
