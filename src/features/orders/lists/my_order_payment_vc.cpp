/*
 * Lists the unpaid orders with a tick box in each header, and pays the ticked ones together.
 * selectOrderList_ is the shared state: a reply fills it, header cells take their tick from it,
 * didTick changes it, and paySelection hands its entries to the pay screen. After a change to it,
 * checkView_ has to be shown its values again, as the bar keeps no link to the map.
 */
#include "features/orders/lists/my_order_payment_vc.h"

#include "core/logs/user_operate_log.h"
#include "core/support/money.h"
#include "features/checkout/pay_center_view_controller.h"
#include "features/orders/lists/order_cells.h"
#include "features/orders/order_style.h"
#include "kit/labels/style_label.h"
#include "kit/tab_bar_flag.h"

using namespace OrderStyle;

// How many orders are ticked, their sum, and the button that pays them.
class PaymentBar : public ui::View {
public:
    static constexpr double Height = 65;

    explicit PaymentBar(Action<> pay)
        : View({ 0, 0, Width, Height })
    {
        setBackground(Notice);
        add(countLabel_);
        add(sumLabel_);
        add(payButton_).on(ui::Tapped, { this, [pay] { pay(); } });
        addBox(*this, { 0, Height - 0.5, Width, 0.5 }, Palette::grey(210));
    }

    // Amounts of 12.50 and 7.50 yuan give a count of 2, a sum of 20 yuan and the title for a joint
    // payment. With no amounts the button is disabled, which keeps paySelection from running on an
    // empty selection.
    void show(const QStringList &amounts)
    {
        Money sum;
        for (const QString &amount : amounts)
            sum += Money::fromYuan(amount);
        countLabel_->setTextParams({ { "已选择 ", Palette::ink, 13 },
            { QString::number(amounts.size()), Palette::red, 13 }, { " 个订单进行支付", Palette::ink, 13 } });
        sumLabel_->setTextParams(
            { { "总计    ", Palette::ink, 16 }, { moneyText(sum, Yuan::Spaced), Palette::red, 16 } });
        payButton_->setTitle(amounts.size() < 2 ? "立即付款" : "合并付款");
        payButton_->setEnabled(!amounts.isEmpty());
    }

private:
    const Ref<VLStyleLabel> countLabel_ = make<VLStyleLabel>(QRectF(10, 12, Width - 20, 19));
    const Ref<VLStyleLabel> sumLabel_ = make<VLStyleLabel>(QRectF(10, 31, Width - 20, 20));
    const Ref<ui::Button> payButton_ = redButton({}, { Width - 125, 15.5, 115, 34 });
};

VLMyOrderPaymentVC::VLMyOrderPaymentVC()
    : actions_(make<OrderActions>(*this, LogPage::UnpaidOrders, Action<>(this, &VLMyOrderPaymentVC::reloadData),
        Action<>(this, [this] { orders_->refresh(); })))
    , orders_(make<AwaitingOrders>(OrdersAwaiting::Payment, actions_,
          OrderList::HeaderRows {
              SelectableHeaderCell::Height, std::bind_front(&VLMyOrderPaymentVC::headerCell, this) },
          Action<const VLNormalOrderInfos &>(this, &VLMyOrderPaymentVC::listDidLoad)))
    , checkView_(make<PaymentBar>(Action<>(this, &VLMyOrderPaymentVC::paySelection)))
{
    setHidesTabBarWhenViewWillAppear(*this);
}

// Stands here because the header only declares PaymentBar, and the class has to be complete where
// checkView_ lets go of it.
VLMyOrderPaymentVC::~VLMyOrderPaymentVC() = default;

void VLMyOrderPaymentVC::viewDidLoad()
{
    setTitle("待付款订单");
    view().add(orders_->table()).setFrame(view().bounds());
    view().add(checkView_).setHidden(true);
}

void VLMyOrderPaymentVC::viewWillAppear()
{
    // One request is enough, so a reload rules out the refresh. The first load also comes this
    // way, as viewDidLoad starts none.
    if (!actions_->reloadIfOutdated())
        orders_->refresh();
}

// Runs before the groups are set, so headerCell finds the new ticks. A reply replaces ticks made
// by hand. The empty list from reload() clears them, hides the bar and gives the table the whole
// view.
void VLMyOrderPaymentVC::listDidLoad(const VLNormalOrderInfos &list)
{
    selectOrderList_ = list.payableDict;
    checkView_->show(selectOrderList_.values());
    checkView_->setHidden(list.orderList.isEmpty());
    orders_->table()->setFrame(view().bounds().adjusted(0, checkView_->isHidden() ? 0 : PaymentBar::Height, 0, 0));
}

Ref<ui::TableCell> VLMyOrderPaymentVC::headerCell(ui::TableView &table, const VLNormalOrderItem &header)
{
    const auto cell = table.reuse<SelectableHeaderCell>("normalMainOrder", [this](SelectableHeaderCell &cell) {
        cell.onTick({ this, &VLMyOrderPaymentVC::didTick });
    });
    // Set on each call, as a reused cell may still show the tick of another order.
    cell->setViewWith(header, selectOrderList_.contains(header.order_id));
    return cell;
}

void VLMyOrderPaymentVC::didTick(const VLNormalOrderItem &header, bool isTicked)
{
    if (isTicked)
        selectOrderList_.insert(header.order_id, header.total_payable);
    else
        selectOrderList_.remove(header.order_id);
    checkView_->show(selectOrderList_.values());
}

void VLMyOrderPaymentVC::paySelection()
{
    UserOperateLog::addUserOperate(LogPage::UnpaidOrders, LogEvent::PayTogether);
    QList<OrderAmount> orders;
    for (const auto &[orderId, amount] : selectOrderList_.asKeyValueRange())
        orders.append({ orderId, amount });
    push(make<PayCenterViewController>(orders));
}
