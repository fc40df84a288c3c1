#pragma once

#include "features/orders/lists/awaiting_orders.h"

// The orders that are on their way: to follow, and to confirm once they have come.
class VLMyOrderConfirmVC : public ui::ViewController {
public:
    VLMyOrderConfirmVC();

private:
    void viewDidLoad() override;
    void reloadData() { orders_->getOrderList(); }

    const Ref<OrderActions> actions_;
    const Ref<AwaitingOrders> orders_;
};
