#pragma once

#include "ui/screens/view_controller.h"

// The two screens with the products of one promotion. They take their titles from the reply.

// From the cart, so that the customer can add what is missing to the promotion's threshold.
class PromoProductListController : public ui::ViewController {
public:
    explicit PromoProductListController(const QString &promotionId);

private:
    void viewDidLoad() override;

    const QString promotionId_;
};

// From a product page.
class NormalPromotionViewController : public ui::ViewController {
public:
    NormalPromotionViewController(const QString &promotionId, const QString &productId);

private:
    void viewDidLoad() override;

    const QString promotionId_;
    const QString productId_;
};
