#pragma once

#include "services/product/product_page.h"
#include "shell/current_customer.h"
#include "ui/screens/view_controller.h"

// A section of a book's description that is plain text. `category` is its title, such as "目录".
class ProductTextViewController : public ui::ViewController, public ForAnybody {
public:
    ProductTextViewController(const QString &category, const ProductV2 &product, const Ref<ui::View> &buyBar);

private:
    void viewDidLoad() override;

    const QString category_;
    const ProductV2 productInfo_;
    const Ref<ui::View> buyBar_;
};
