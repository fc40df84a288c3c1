#pragma once

#include "features/orders/lists/awaiting_orders.h"

// The orders that are on their way: to follow, and to confirm once they have come.
class VLMyOrderConfirmVC : public ui::ViewController {
public:
    VLMyOrderConfirmVC();

private:
    void viewDidLoad() override;
    void viewWillAppear() override { actions_->reloadIfOutdated(); }
    void reloadData() { orders_->reload(); }

    const Ref<OrderActions> actions_;
    const Ref<AwaitingOrders> orders_;
};
