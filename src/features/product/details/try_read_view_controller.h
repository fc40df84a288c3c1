#pragma once

#include "services/product/product_page.h"
#include "shell/current_customer.h"
#include "ui/screens/view_controller.h"

// The free pages of a book, over buttons that hand the wish to buy it back to the product's page.
class TryReadViewController : public ui::ViewController, public ForAnybody {
public:
    struct Actions {
        Action<> buyPaperBook;
        Action<> buyEBook;
        Action<> jumpToCart;
    };

    // What the bar offers.
    struct Offer {
        enum class Paper { None, SoldOut, OnSale };

        Paper paper;
        bool isEBookFree;

        bool operator==(const Offer &) const = default;
    };
    static std::optional<Offer> offerFor(const ProductV2 &product, bool isLackMainProduct); // None: there is no bar.

    // `isLackMainProduct`: the product's page can't put it into the cart.
    TryReadViewController(const ProductV2 &product, bool isLackMainProduct, const Actions &actions);

private:
    void viewDidLoad() override;
    Ref<ui::View> makeBar(const Offer &offer);

    const QString urlString_;
    const QString bookName_;
    const std::optional<Offer> offer_;
    const Actions actions_;
};
