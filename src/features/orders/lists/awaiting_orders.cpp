#include "features/orders/lists/awaiting_orders.h"

#include "kit/overlays/empty_view.h"
#include "kit/overlays/loading_view.h"
#include "kit/overlays/toast.h"

static constexpr int NoneAwaiting = 2;

AwaitingOrders::AwaitingOrders(OrdersAwaiting state, const Ref<OrderActions> &actions, HeaderRows headers,
    Action<const VLNormalOrderInfos &> didLoad)
    : OrderList(actions, std::move(headers))
    , state_(state)
    , didLoad_(std::move(didLoad))
{
}

void AwaitingOrders::getOrderList()
{
    VLLoadingView::showFromView(*table());
    service_.cancelService();
    service_.listTypeOrder(state_, { this, &AwaitingOrders::listDidLoad });
}

void AwaitingOrders::listDidLoad(const VLNormalOrderInfos &reply)
{
    VLLoadingView::closeFromView(*table());
    const Action<> retry { this, &AwaitingOrders::getOrderList };
    if (reply.errorCode == ErrorCode::LoginNeeded)
        return actions().logIn(retry);

    VLEmptyView::closeFromView(*table());
    if (reply.hasError && reply.errorCode != NoneAwaiting) {
        VLToast::showToast(reply.getErrorMsg());
        if (groups().isEmpty())
            VLLoadingView::showReloadFromView(*table(), retry);
        return;
    }

    didLoad_(reply);
    setGroups(reply.orderList);
    if (!groups().isEmpty())
        return;
    if (state_ == OrdersAwaiting::Payment)
        VLEmptyView::showFromView(*table(), "fukuan", "您暂无待付款订单");
    else
        VLEmptyView::showFromView(*table(), "spvl_icon", "您暂无待收货订单");
}
