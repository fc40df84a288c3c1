/*
 * Lays out two kinds of cell by fixed arithmetic. The top-up cell builds its five rows of caption
 * and value once; setViewWith then fills in the values, shows at most one of two buttons that
 * share a frame, and puts the bottom line where heightFor says the cell ends. So heightFor and
 * setViewWith must agree on which states have a button. The lottery cell is complete once
 * constructed.
 */
#include "features/orders/lists/other_cells.h"

#include "core/support/money.h"
#include "features/orders/order_style.h"

using namespace OrderStyle;

static constexpr double Padding = 12.5;
static constexpr double RowHeight = 22;
// 12.5 + 5 * 22 = 122.5, so the button runs from 133.5 to 163.5.
static constexpr double RowsBottom = Padding + 5 * RowHeight;
static constexpr QRectF ButtonFrame { Margin, RowsBottom + 11, InnerWidth, 30 };

static bool isUnderWay(const VLChargeOrder &order)
{
    return order.order_status_name == "待充值" || order.order_status_name == "充值中";
}

double VLMyOrderChargeCell::heightFor(const VLChargeOrder &order)
{
    // While a top-up is under way there is no button, and 122.5 + 12.5 = 135 is enough. The 178 of
    // the other states leaves 14.5 below the button.
    return isUnderWay(order) ? RowsBottom + Padding : 178;
}

// The rows are added while the members are still being initialised, in the order of their
// declaration. addRow must therefore not touch the buttons or the bottom line, which come later.
VLMyOrderChargeCell::VLMyOrderChargeCell()
    : orderIdLbl_(addRow(0, "订单编号："))
    , orderDateLbl_(addRow(1, "下单时间："))
    , mobileLbl_(addRow(2, "充值号码："))
    , priceLbl_(addRow(3, "订单金额："))
    , statusLbl_(addRow(4, "订单状态："))
    , reChargeButton_(framedButton("再充一次", Palette::dark, Palette::line, ButtonFrame))
    , payButton_(redButton(titleOf(OrderButton::Pay), ButtonFrame))
    , bottomline_(addBox(content(), { 0, 0, Width, 0.5 }, Palette::line))
{
    setSelectionColor(Palette::clear);
    priceLbl_.setFont(ui::bold(14));
    content().add(reChargeButton_);
    content().add(payButton_);
}

ui::Label &VLMyOrderChargeCell::addRow(int row, const QString &caption)
{
    const double y = Padding + row * RowHeight;
    addLabel(content(), { Margin, y, 75, RowHeight }, caption, 14, Palette::mid);
    return addLabel(content(), { 83, y, 220, RowHeight }, {}, 14);
}

void VLMyOrderChargeCell::onButtons(Action<const VLChargeOrder &> pay, Action<const VLChargeOrder &> reCharge)
{
    // order_ is read at the moment of the tap, so handlers bound once keep working when
    // setViewWith brings another order.
    payButton_->on(ui::Tapped, { this, [=, this] { pay(order_); } });
    reChargeButton_->on(ui::Tapped, { this, [=, this] { reCharge(order_); } });
}

void VLMyOrderChargeCell::setViewWith(const VLChargeOrder &order)
{
    order_ = order;
    const bool isUnpaid = order.order_status_name == awaitingPaymentStatus;
    // Whatever is neither unpaid nor under way counts as over, a status text unknown here
    // included, and gets the button for another top-up.
    const bool isOver = !isUnpaid && !isUnderWay(order);
    orderIdLbl_.setText(order.order_id);
    orderDateLbl_.setText(order.order_creation_date);
    mobileLbl_.setText(order.order_recharge_mobile);
    priceLbl_.setText(moneyText(order.order_total, Yuan::Spaced));
    statusLbl_.setText(order.order_status_name);
    statusLbl_.setTextColor(isOver ? Palette::ink : Palette::red);
    payButton_->setHidden(!isUnpaid);
    reChargeButton_->setHidden(!isOver);
    // The cell may have held an order of the other height before: the line belongs at 134.5 or at
    // 177.5.
    bottomline_.setY(heightFor(order) - bottomline_.height());
}

VLMyOrderLotteryCell::VLMyOrderLotteryCell(const QString &title)
{
    setSize({ Width, Height });
    addLabel(content(), { 10, 0, 170, Height }, title, 14);
    addArrow(content(), Width - 10);
    addBox(content(), { 0, Height - 0.5, Width, 0.5 }, Palette::line);
}
