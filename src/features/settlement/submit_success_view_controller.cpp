/*
 * Lists the orders just placed, followed by links and a reminder, above a fixed bar that tells
 * what is still to be paid. The order flow stays as it was submitted, while bill_ holds the orders
 * to be paid online and has showBar as its callback. The bar is therefore worked out anew from
 * both on each call. Its button hands the bill's current orders to the pay centre, and the links
 * go through leaveFor, which unwinds this stack first.
 */
#include "features/settlement/submit_success_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "features/checkout/pay_center_view_controller.h"
#include "features/settlement/settlement_rules.h"
#include "features/settlement/settlement_style.h"
#include "kit/controls/rounded_button.h"
#include "kit/tab_bar_flag.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"
#include "ui/screens/navigation_controller.h"
#include "ui/touch/keys.h"
#include "ui/views/image_view.h"

// Serves as the bar's height and as the table's bottom inset, so that the last row can be scrolled
// clear of the bar.
static constexpr double PayBarHeight = 55;
static constexpr QColor DeliveryGreen { 116, 141, 0 };
static constexpr QColor CashGreen { 174, 220, 76 };

static bool isPaidOnline(const OrderFlowDetailN &order)
{
    // Decided by the displayed name alone. An order with any other name is treated by showBar as
    // paid on delivery.
    return order.pay_type_name == "网上支付";
}

// The pay centre refuses a bill with an order that gift cards and balance have paid in full.
static QList<OrderAmount> billOf(const OrderFlowN &flow)
{
    // Online orders of 30 and 0 yuan and a delivery order of 20 give a bill with the first one
    // alone.
    QList<OrderAmount> bill;
    for (const auto &order : flow.order_list) {
        if (isPaidOnline(*order) && !SettlementRules::isZero(order->order_payable_amount))
            bill.append({ order->parent_order_id, order->order_payable_amount });
    }
    return bill;
}

SubmitSuccessViewController::SubmitSuccessViewController(const OrderFlowN &orderFlow)
    : orderFlow_(orderFlow)
    , bill_(make<OpenBill>(billOf(orderFlow), Action<>(this, &SubmitSuccessViewController::showBar)))
{
    setTitle("订单提交成功");
    setHidesTabBarWhenViewWillAppear(*this);
}

void SubmitSuccessViewController::viewDidLoad()
{
    addBackButton();
    fillWith(view(), mainTableView_);
    mainTableView_->setContentInset({ 0, 0, 0, PayBarHeight });

    ui::TableCell &banner = mainTableView_->addRow(34);
    banner.setBackground(SettlementStyle::NoticeGround);
    addLabel(banner, { 15, 7, 290, 20 }, "恭喜，订单提交成功，我们将及时为您处理!", 12, Palette::dark);
    UIFactory::addLine(banner, UIFactory::AtBottom);

    for (int index = 0; index < orderFlow_.order_list.size(); ++index)
        addOrder(*orderFlow_.order_list[index], index + 1);

    // The order list is asked for at the tap, not when the row is built.
    const auto showOrders = [this] {
        UserOperateLog::addUserOperate(LogPage::Account, LogEvent::MyOrders);
        leaveFor(screens().myOrders());
    };
    addLink(QString("查看订单详情"), { this, showOrders });
    // The row to the welfare club appears only when the reply has a task_result with something in
    // it. If that has no reward text, the plain invitation is shown and nothing in it is coloured.
    if (const Value task = orderFlow_.dictOriginalData["task_result"]; task.count() > 0) {
        const QString reward = task["task_reward"].text();
        addLink(SettlementStyle::marked(reward.isEmpty() ? "去福利社看看吧" : "本单奖励 " + reward + "，去福利社看看吧",
                    reward, Palette::orange),
            { this, [this] { leaveFor(screens().welfareClub()); } });
    }
    addReminder();
    mainTableView_->reload();
    // Added after the table, so that it lies on top of it.
    view().add(bar_).setFrame({ 0, view().height() - PayBarHeight, view().width(), PayBarHeight });
    bar_->setResizing(ui::FlexibleTop);
    bar_->setBackground(Palette::white);
    // The first drawing. Later ones come through the callback that the constructor gave to bill_.
    showBar();
    UserOperateLog::upload();
}

// Replaces the usual step back: it goes to the root of the stack, past the screens in between. The
// Cancel role lets a key do the same.
void SubmitSuccessViewController::addBackButton()
{
    const auto back = make<ui::Button>(QRectF(0, 0, 44, 44));
    back->setImage("backn");
    back->setContentAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    back->on(ui::Tapped, { this, [this] {
                              if (ui::NavigationController *const stack = navigationController())
                                  stack->popToRoot();
                          } });
    ui::Keys::setRole(*back, ui::Keys::Role::Cancel);
    navigationItem().setLeft({ back });
}

void SubmitSuccessViewController::addOrder(const OrderFlowDetailN &order, int number)
{
    const Records<PartOrderItem> &packages = order.package_list;
    const bool isOnline = isPaidOnline(order);
    ui::TableCell &head = mainTableView_->addRow(80);
    head.setBackground(Palette::white);
    addLabel(head, { 10, 10, 50, 20 }, QString("订单%1").arg(number), 14, Palette::black);
    addLabel(head, { 60, 10, 250, 20 }, "编号 ：" + order.parent_order_id, 14, Palette::black);
    addLabel(head, { 10, 35, 70, 20 }, "支付金额：", 12, Palette::black);
    addLabel(head, { 70, 35, 110, 20 }, moneyText(Money::fromYuan(order.order_payable_amount), Yuan::Wide), 12,
        Palette::red);
    addLabel(
        head, { 180, 35, 130, 20 }, order.pay_type_name, 12, isOnline ? Palette::red : Palette::ink, Qt::AlignRight);
    addLabel(head, { 10, 55, 280, 20 }, order.sender_description, 12, Palette::black);
    // A single package shows its delivery time in the head row, provided that the shop id is 0.
    // Several packages get rows of their own below.
    if (integerOf(order.shop_id) == 0 && packages.size() == 1)
        addLabel(head, { 130, 55, 180, 20 }, packages.first()->send_time, 12, DeliveryGreen, Qt::AlignRight);
    UIFactory::addLine(head, UIFactory::AtBottom);

    // The size test is part of the loop's condition, so a single package adds no row, while two
    // packages add rows numbered 1 and 2.
    for (qsizetype index = 0; packages.size() > 1 && index < packages.size(); ++index) {
        ui::TableCell &row = mainTableView_->addRow(45);
        row.setBackground(Palette::white);
        addLabel(row, { 10, 13, 40, 20 }, QString("包裹%1 ").arg(index + 1), 12, Palette::mid);
        addLabel(row, { 50, 13, 260, 20 }, packages[index]->send_time, 12, DeliveryGreen);
        row.add(make<ui::ImageView>(QRectF(10, 44, 300, 1), "NewCellTopSeparator"));
    }
}

void SubmitSuccessViewController::addLink(const ui::StyledText &text, Action<> tapped)
{
    ui::TableCell &row = mainTableView_->addRow(45);
    SettlementStyle::addStyledLabel(
        SettlementStyle::addLinkStrip(row, row.bounds(), tapped), { 10, 13, 285, 20 }, text, 14, Palette::ink);
}

void SubmitSuccessViewController::addReminder()
{
    const QString later = "未及时付款的订单可在我的Velora-我的订单-订单详情支付";
    const QString text = "温馨提示\n由于系统需进行订单预处理，您可能1~3分钟后才能查询到您提交的订单，请您谅解。\n\n"
                         "网上支付订单请您在24小时内支付，否则订单将被自动取消。\n\n"
        + later;
    ui::StyledText styled = SettlementStyle::marked(text, "24小时", Palette::red);
    // This sentence ends the text, so its start is all that the colouring needs.
    styled.setColor(Palette::orange, text.indexOf(later));
    SettlementStyle::addParagraph(mainTableView_->addRow(160), { 15, 12 }, 290, styled, 12, Palette::mid);
}

// Chooses between three states of the bar: online orders left to pay, nothing left to pay, or cash
// due to the courier. It may run many times and depends on nothing from the call before.
void SubmitSuccessViewController::showBar()
{
    const qsizetype count = bill_->orders().size();
    Money online, onDelivery;
    for (const OrderAmount &order : bill_->orders())
        online += Money::fromYuan(order.amount);
    // Starts as settled if the bill is empty although there were orders. The loop takes that back
    // at the first order that is paid on delivery, since its money is still due.
    bool isSettled = count == 0 && !orderFlow_.order_list.isEmpty();
    for (const auto &order : orderFlow_.order_list) {
        if (isPaidOnline(*order))
            continue;
        onDelivery += Money::fromYuan(order->order_payable_amount);
        isSettled = false;
    }
    const int cancelledCount = bill_->cancelledCount();
    // With two orders, none cancelled reads as paid off, two as cancelled and one as partly
    // cancelled. The text is used only when the bill is empty and isSettled holds.
    const QString settledText = cancelledCount == 0      ? "订单已付清"
        : cancelledCount == orderFlow_.order_list.size() ? "订单已取消"
                                                         : "部分订单已取消";

    // Without this, the labels and buttons of earlier calls would pile up in the bar.
    bar_->removeSubviews();
    UIFactory::addLine(*bar_, 0);
    const ui::StyledText summary = count > 0
        ? SettlementStyle::markedWithin("共合并", QString::number(count), "笔网上支付订单", Palette::orange)
        : (isSettled ? settledText : "您需向快递员支付");
    SettlementStyle::addStyledLabel(*bar_, { 10, 6, 185, 20 }, summary, 12, Palette::mid);
    addLabel(*bar_, { 10, 28, 55, 20 }, "应付总额", 12);
    // Online sums take precedence: 30 and 50 online with 20 on delivery show 80. With an empty
    // bill the same delivery order shows 20.
    addLabel(*bar_, { 65, 28, 130, 20 }, moneyText(count > 0 ? online : onDelivery, Yuan::Wide), 15, Palette::red);

    const QRectF buttonFrame(200, 8, 115, 40);
    // An empty bill gets a plain label in place of the button, so pay cannot be started from the
    // bar with nothing to pay.
    if (count == 0) {
        ui::Label &mark
            = addLabel(*bar_, buttonFrame, isSettled ? "无需支付" : "货到付款", 14, Palette::white, Qt::AlignHCenter);
        mark.setBackground(CashGreen);
        mark.setRadius(3);
    } else {
        bar_->add(roundedButton(buttonFrame, count == 1 ? "立即支付" : "合并付款", { Palette::red, Palette::wine }))
            .on(ui::Tapped, { this, &SubmitSuccessViewController::pay });
    }
}

void SubmitSuccessViewController::pay()
{
    // Filled only when a single order is paid; a merged payment passes it on empty. The size test
    // stands before first(), which must not be called on an empty list.
    QString shopId;
    for (const auto &order : orderFlow_.order_list) {
        if (bill_->orders().size() == 1 && order->parent_order_id == bill_->orders().first().orderId)
            shopId = order->shop_id;
    }
    push(make<PayCenterViewController>(bill_->orders(), PayOrderType::Goods, shopId));
}

// The order of the two steps matters: if both stacks are the same one, a screen pushed first would
// be popped again at once. The pop may also release this screen, so no member is used after it.
void SubmitSuccessViewController::leaveFor(const Ref<ui::ViewController> &screen)
{
    if (ui::NavigationController *const stack = navigationController())
        stack->popToRoot(ui::Animated::No);
    if (ui::NavigationController *const tab = VLUIUtils::selectedTab())
        tab->push(screen);
}
