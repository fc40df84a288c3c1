#pragma once

#include "features/old_lists/list/product_list_view_controller.h"
#include "shell/current_customer.h"

// The filter panel as a screen of its own, presented inside a navigation controller. Its choices open a new list.
class ProductFilterViewController : public ui::ViewController, public ForAnybody, public GategoryDelegate {
public:
    ProductFilterViewController(const ProductListViewController::Opening &list, const VLFilter &filter);

private:
    void viewDidLoad() override;
    void reloadProductWithSelect(const FilterChoices &choices) override;

    const ProductListViewController::Opening list_;
    const VLFilter filter_;
    Ref<ui::NavigationController> panelStack_;
};
