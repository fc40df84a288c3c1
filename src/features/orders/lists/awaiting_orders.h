#pragma once

#include "features/orders/lists/order_list.h"

// The list of orders that await payment, or receipt. It comes whole, and says itself when it is empty or has failed.
class AwaitingOrders : public OrderList {
public:
    // `didLoad` hears each new list before it shows, also an empty one.
    AwaitingOrders(OrdersAwaiting state, const Ref<OrderActions> &actions, HeaderRows headers,
        Action<const VLNormalOrderInfos &> didLoad = {});

    void getOrderList();

private:
    void listDidLoad(const VLNormalOrderInfos &reply);

    const OrdersAwaiting state_;
    const Action<const VLNormalOrderInfos &> didLoad_;
    VLOrderService service_;
};
