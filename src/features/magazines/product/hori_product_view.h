#pragma once

#include "services/product/product_service.h"
#include "services/trade/cart_service.h"
#include "shell/loading/loader.h"
#include "shell/loading/sending.h"
#include "ui/views/view.h"

class HoriCartView;

// The product behind a hot-spot: its pictures, name and price, and the way into the cart.
class HoriProductView : public ui::View {
public:
    explicit HoriProductView(Action<> goToCart);

    void update(const QString &productId); // The one before goes at once. Each is fetched once.
    void gobtnCart() const { goToCart_(); } // Spare.

private:
    void requestProduct();
    void productDataDidLoad(const ProductV2 &product);
    void updateWithProduct(const ProductV2 &product);
    void cartBtnPressed(const HoriCartView &choice);
    void didAdd();

    const Action<> goToCart_;
    QHash<QString, ProductV2> productsDataCache_;
    VLProductService productService_;
    QString productId_;
    Loader loader_ { this, &HoriProductView::requestProduct };
    Sending adding_;
};
