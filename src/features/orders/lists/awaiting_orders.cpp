/*
 * Loads one kind of awaiting orders into the table: loader_ calls getOrderList, whose reply comes
 * to listDidLoad, and that tells didLoad_ before it sets the groups, so that header cells built
 * from the groups can rely on what the listener stored.
 */
#include "features/orders/lists/awaiting_orders.h"

#include "kit/overlays/empty_view.h"

static constexpr int NoneAwaiting = 2;

AwaitingOrders::AwaitingOrders(OrdersAwaiting state, const Ref<OrderActions> &actions, HeaderRows headers,
    Action<const VLNormalOrderInfos &> didLoad)
    : OrderList(actions, std::move(headers))
    , state_(state)
    , didLoad_(std::move(didLoad))
{
    loader_.setUp(*table(),
        { .refreshing = Waiting::spinner(),
            .failure = FailureCover::line(),
            .toast = LoaderOptions::Toast::Always,
            .emptyCodes = { NoneAwaiting },
            .login = LoaderOptions::Login::Needed });
}

void AwaitingOrders::reload()
{
    VLEmptyView::closeFromView(*table());
    // The listener gets an empty list too, so what it keeps from the last reply goes along with
    // the rows.
    didLoad_({});
    setGroups({});
    loader_.load();
}

void AwaitingOrders::getOrderList()
{
    service_.listTypeOrder(state_, loader_.expect(this, &AwaitingOrders::listDidLoad));
}

void AwaitingOrders::listDidLoad(const VLNormalOrderInfos &reply)
{
    VLEmptyView::closeFromView(*table());
    didLoad_(reply);
    setGroups(reply.orderList);
    if (!groups().isEmpty())
        return;
    if (state_ == OrdersAwaiting::Payment)
        VLEmptyView::showFromView(*table(), "fukuan", "您暂无待付款订单");
    else
        VLEmptyView::showFromView(*table(), "spvl_icon", "您暂无待收货订单");
}
