#pragma once

#include "features/orders/lists/order_list.h"
#include "shell/loading/loader.h"

// The list of orders that await payment, or receipt. It comes whole, and says itself when it is empty or has failed.
class AwaitingOrders : public OrderList {
public:
    // `didLoad` hears each new list before it shows, also an empty one.
    AwaitingOrders(OrdersAwaiting state, const Ref<OrderActions> &actions, HeaderRows headers,
        Action<const VLNormalOrderInfos &> didLoad = {});

    void refresh() { loader_.refresh(); }
    void reload(); // What shows goes at once.

private:
    void getOrderList();
    void listDidLoad(const VLNormalOrderInfos &reply);

    const OrdersAwaiting state_;
    const Action<const VLNormalOrderInfos &> didLoad_;
    VLOrderService service_;
    Loader loader_ { this, &AwaitingOrders::getOrderList };
};
