/*
 * Confirms a payment and offers the ways onward from it. The rows are built from paid_, which is
 * fixed at construction, and from the task reply. viewDidLoad shows them at once without a task
 * and then asks for the order's task; a good reply rebuilds the whole table through showRows. The
 * rows lead to the remaining orders, the order list, the home tab or the welfare club.
 */
#include "features/settlement/older/payment_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "core/support/money.h"
#include "features/settlement/older/choose_order_flow_controller.h"
#include "features/settlement/older/result_rows.h"
#include "features/settlement/settlement_style.h"
#include "kit/overlays/toast.h"
#include "shell/links/router.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"
#include "ui/screens/navigation_controller.h"

// The Account tab is selected before the link is followed, so that tab is already the current one
// when the orders open.
static void openOrdersByLink()
{
    VLUIUtils::tabBarSelectIndex(Tab::Account);
    VLUIUtils::actionForLinkURL("myorder://", {}, LogPage::None);
}

PaymentViewController::PaymentViewController(const Paid &paid)
    : paid_(paid)
{
    setTitle("订单支付成功");
}

void PaymentViewController::viewDidLoad()
{
    // The order's screen is told to reload before this page leaves, while paid_ still surely
    // exists.
    const auto back = [this] {
        paid_.reloadOrder();
        leave();
    };
    navigationItem().setLeft({ ui::barButton("返回", { this, back }) });
    fillWith(view(), table_);
    showRows({});
    payTaskService_.checkOrderTask(paid_.orderId, { this, &PaymentViewController::payTaskDidLoad });
}

void PaymentViewController::payTaskDidLoad(const VLModel &reply)
{
    // On an error the message is shown and the rows from viewDidLoad stay as they are.
    reply.hasError ? UIFactory::showErrorMsg(reply.getErrorMsg()) : showRows(reply.dictOriginalData["task_result"]);
}

void PaymentViewController::showRows(const Value &task)
{
    // This runs again when the task arrives, so the old rows go first; otherwise the page would be
    // listed twice.
    table_->removeRows();
    if (paid_.isOnline)
        table_->addRow(60);
    addConfirmation();
    addPackages();
    if (paid_.count > 0)
        ResultRows::addWaitingOrders(
            *table_, paid_.count, { this, [this] { push(make<ChooseOrderFlowController>()); } });
    ResultRows::addLink(*table_, QString("查看订单状态"), { this, &PaymentViewController::showOrders });
    ResultRows::addLink(*table_, QString("继续购物"), { this, &PaymentViewController::goShopping });

    ResultRows::addTaskCard(*table_, task, " 去福利社看看吧", 14, { this, [this] { push(screens().welfareClub()); } });
    // The counterpart of addTaskCard, which adds nothing for a task without keys. The page thus
    // ends in either the card or this reminder.
    if (task.keys().isEmpty()) {
        const QString reminder = "温馨提示:\n支付成功后，您需要等待10-20分钟查看更新得订单状态。";
        SettlementStyle::addParagraph(table_->addRow(70), { 10, 12 }, 300, reminder, 12, Palette::ink);
    }
    table_->reload();
}

void PaymentViewController::addConfirmation()
{
    using namespace SettlementStyle;
    ui::View &card = ResultRows::addCard(*table_, 80);
    // The card has been added by now, so a missing id or amount leaves it blank but does not
    // remove its row.
    if (paid_.orderId.isEmpty() || paid_.amount.isEmpty())
        return;
    const Money amount = Money::fromYuan(paid_.amount);
    // The number is named only if the id reads as a non-zero integer: "1203" gives "号1203", while
    // "0" leaves the number out.
    const QString number = integerOf(paid_.orderId) != 0 ? "号" + paid_.orderId : QString();
    const ui::StyledText text = markedWithin("您的订单" + number + "已支付成功,支付金额:",
        amount > Money() ? moneyText(amount, Yuan::Tight) : QString(), {}, Palette::red);
    addStyledLabel(card, { 10, 10, 300, 60 }, text, 14, Palette::ink).setLines(0);
}

void PaymentViewController::addPackages()
{
    // Starts at 1 because the confirmation already stands for the first package. Three ids add two
    // cards; one id or none adds no card.
    for (qsizetype index = 1; index < paid_.packageIds.size(); ++index) {
        SettlementStyle::addStyledLabel(ResultRows::addCard(*table_, 80), { 10, 10, 300, 60 },
            QString("包裹" + paid_.packageIds[index]), 14, Palette::ink);
    }
}

void PaymentViewController::didSelectRow(int row)
{
    if (row != qMax(paid_.packageIds.size(), qsizetype(1)))
        goShopping();
    else if (paid_.count > 0)
        push(make<ChooseOrderFlowController>());
    else
        openOrdersByLink();
}

void PaymentViewController::showOrders()
{
    // While other shops' orders wait, the list is opened by link and nothing is logged. Otherwise
    // the visit is logged, the Account tab is taken back to its root and the order screen is
    // pushed there.
    if (paid_.count > 0)
        return openOrdersByLink();
    UserOperateLog::addUserOperate(LogPage::PaymentResult, LogEvent::OrderStatus);
    VLUIUtils::tabBarSelectIndex(Tab::Account, VLUIUtils::Stack::PopToRoot);
    VLUIUtils::selectedTab()->push(screens().myOrders());
}

void PaymentViewController::goShopping()
{
    UserOperateLog::addUserOperate(LogPage::PaymentResult, LogEvent::GoShopping);
    // The pop takes this page off its stack, so the lines after it use no member.
    if (ui::NavigationController *const stack = navigationController())
        stack->popToRoot(ui::Animated::No);
    VLUIUtils::tabBarSelectIndex(Tab::Home);
    VLTabBarController::current()->tab(Tab::Cart).popToRoot(ui::Animated::No);
}
