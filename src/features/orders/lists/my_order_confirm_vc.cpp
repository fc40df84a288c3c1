/*
 * Shows the orders awaiting receipt under plain number headers, and leaves loading to
 * AwaitingOrders and the buttons to OrderActions.
 */
#include "features/orders/lists/my_order_confirm_vc.h"

#include "features/orders/lists/order_cells.h"
#include "kit/tab_bar_flag.h"

static Ref<ui::TableCell> headerCell(ui::TableView &table, const VLNormalOrderItem &header)
{
    const auto cell = table.reuse<OrderHeaderCell>("normalMainOrder");
    cell->setViewWith(header);
    return cell;
}

// actions_ comes first, as orders_ takes it. The refresh lambda names orders_ before that exists,
// which works because it is read when called.
VLMyOrderConfirmVC::VLMyOrderConfirmVC()
    : actions_(make<OrderActions>(*this, LogPage::MyOrders, Action<>(this, &VLMyOrderConfirmVC::reloadData),
        Action<>(this, [this] { orders_->refresh(); })))
    , orders_(make<AwaitingOrders>(
          OrdersAwaiting::Receipt, actions_, OrderList::HeaderRows { OrderHeaderCell::Height, headerCell }))
{
    setHidesTabBarWhenViewWillAppear(*this);
}

void VLMyOrderConfirmVC::viewDidLoad()
{
    setTitle("待收货订单");
    view().add(orders_->table()).setFrame(view().bounds());
    reloadData();
}
