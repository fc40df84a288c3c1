#pragma once

#include "base/clock.h"
#include "core/logs/log_names.h"
#include "features/product/buying/select_color_size_view.h"
#include "features/product/rows/row_plan.h"
#include "kit/panels/move_show_view.h"
#include "services/trade/cart_service.h"
#include "shell/loading/sending.h"
#include "ui/screens/view_controller.h"

// What the customer has chosen on a product's page, and the ways from there into the cart and to the checkout.
// Variant, quantity and gift live here alone: rows and panels show them and report changes.
class ProductPurchase : public Object {
public:
    // `didChange` hears which rows are out of date after a choice in a panel.
    ProductPurchase(
        ui::ViewController &page, const ProductV2 &product, Action<RowKind> didChange, Action<> buyBarDidAppear);
    ~ProductPurchase() override;

    const VariantChoice &variant() const { return variant_; }
    int quantity() const { return quantity_; }
    const QString &giftId() const { return giftId_; }
    void setQuantity(int quantity) { quantity_ = quantity; }

    Ref<BuyProductView> makeBuyBar(); // For the page, and for each screen opened from it.
    void rebindBuyBars(); // After the delivery area has changed.

    void showColorAndSizeView(EnterType type);
    void showGiftPickView(const Shared<PromoModelV2> &promotion, EnterType type);
    void showPanel(const Ref<ui::View> &panel, SlideEdge edge); // It leaves with the page at the latest.

    void buyEBook();
    void buyPaperBook();
    void abandon(); // The page is leaving: nothing of it stays in the window.

private:
    const ProductInfoNewV2 &info() const { return *product_.productInfoNew; }
    QString itemId() const; // Empty while a variant is still to be chosen.
    Shared<PromoModelV2> giftOfChoice() const;
    void log(LogEvent event) const;

    void didConfirmVariant(EnterType type);
    void didChooseGift(const QString &giftId, EnterType type);
    void closePanel(Action<> next = {});

    void jumpToCart();
    void clickAddCart();
    void keepMaskForToast();
    void instantBuy();
    void checkForInstanceBuy();
    void offerGiftOrBuy();
    void sendInstantBuyRequest(const QString &itemId, const QString &giftId, int quantity);
    void settle();

    Waiting mask();
    void showMask();
    void removeMask();

    const Weak<ui::ViewController> page_;
    const ProductV2 product_;
    const Action<RowKind> didChange_;
    const Action<> buyBarDidAppear_;

    VariantChoice variant_;
    int quantity_;
    QString giftId_;

    QList<Weak<BuyProductView>> buyBars_;
    Ref<SelectColorSizeView> selectColorSizeView_; // Made when first needed; it remembers the choice.
    Weak<ui::View> panel_;
    Ref<ui::View> progressingMaskView_; // Null unless a request is under way, or has just failed.
    Timer maskTimer_;
    Sending adding_ { this };
    Sending buying_ { this };
};
