#pragma once

#include "services/trade/cart_info.h"

// Hears what the customer does with the cart's rows. They only report; this decides what a tap means.
struct CartTableDelegate {
    virtual ~CartTableDelegate() = default;

    virtual void selectProduct(const CommonProduct &) {}
    virtual void selectProductsByShop(const VLShopInfo &) {}

    virtual void showProduct(const CommonProduct &) {}
    virtual void showPromoProductList(const QString & /*promotionId*/) {}
    virtual void showGiftProductList(const CommonProduct &) {}
    virtual void showEditCountView(const CommonProduct &) {}

    virtual void cellSwipedEdit(const QString & /*productId*/, bool /*isOpen*/) {}
    virtual void deleteProduct(const QString & /*productId*/) {}
    virtual void addWishProduct(const QString & /*productId*/) {}
};
