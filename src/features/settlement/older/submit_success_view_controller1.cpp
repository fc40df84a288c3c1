/*
 * Shows what became of a submitted order and leads on to paying it. The rows are drawn from
 * orderFlow_, payType_ and bill_, and showRows rebuilds them whenever the bill reports a change or
 * the cart turns out to hold more shops. pay() opens the pay center with the bill's orders. An
 * opener that follows the payments feeds results back: update() keeps a refreshed amount for a
 * later pay(), and updateView() renews the payment id of the package that pay() chose.
 */
#include "features/settlement/older/submit_success_view_controller1.h"

#include "core/logs/user_operate_log.h"
#include "features/checkout/pay_center_view_controller.h"
#include "features/settlement/older/result_rows.h"
#include "features/settlement/settlement_rules.h"
#include "features/settlement/settlement_style.h"
#include "kit/overlays/toast.h"
#include "services/trade/cart_v2.h"
#include "shell/login_presenter.h"
#include "shell/screens.h"
#include "ui/screens/navigation_controller.h"

// The packages that are still to be paid, or else the whole order.
static QList<OrderAmount> billOf(const OrderFlow &flow)
{
    // Packages with payables of 30, 0 and 12 give a bill of two entries. If there are no packages,
    // or none has anything to pay, the whole order becomes the single entry, even when its own
    // payable is zero.
    QList<OrderAmount> bill;
    for (const auto &package : flow.part_order_items) {
        if (!SettlementRules::isZero(package->payable))
            bill.append({ package->order_id, package->payable });
    }
    return bill.isEmpty() ? QList { OrderAmount { flow.order_id, flow.payable } } : bill;
}

SubmitSuccessViewController1::SubmitSuccessViewController1(
    const OrderFlow &orderFlow, PayType payType, const QString &shopId)
    : orderFlow_(orderFlow)
    , payType_(payType)
    , shopId_(shopId)
    , bill_(make<OpenBill>(billOf(orderFlow), Action<>(this, &SubmitSuccessViewController1::showRows)))
{
    setTitle("提交成功");
    navigationItem().setHidesBack(true);
}

void SubmitSuccessViewController1::viewDidLoad()
{
    fillWith(view(), table_);
    // The rows are shown before the cart is asked for, so the page does not wait on that reply.
    // orderRemainCount_ is still 0 here, which leaves out the row about waiting orders.
    showRows();
    cartService_.listCartRows({ this, &SubmitSuccessViewController1::listCartDidLoad });
    UserOperateLog::upload();
}

// A failure only costs a row that reminds of the cart.
void SubmitSuccessViewController1::listCartDidLoad(const CartV2 &cart)
{
    // Counts the shops left in the cart, not their products, because each shop is settled as an
    // order of its own.
    orderRemainCount_ = cart.cartInfoDict.size();
    if (orderRemainCount_ > 0)
        showRows();
}

void SubmitSuccessViewController1::showRows()
{
    table_->removeRows();
    table_->addRow(10);
    addSummary();
    if (orderRemainCount_ > 0)
        ResultRows::addWaitingOrders(*table_, orderRemainCount_, { this, [this] { leaveFor(Tab::Cart); } });
    ResultRows::addLink(*table_, QString("查看订单状态"), { this, [this] { push(screens().myOrders()); } });
    ResultRows::addLink(*table_, QString("继续购物"), { this, [this] { leaveFor(Tab::Home); } });
    if (payType_ != PayType::OnDelivery && !isPaid())
        addReminder();
    ResultRows::addTaskCard(*table_, orderFlow_.dictOriginalData["task_result"],
        " 待交易成功后元宝将自动下发到您的账户，去福利社看看吧", ui::bold(14),
        { this, [this] { push(screens().welfareClub()); } });
    table_->reload();
}

QString SubmitSuccessViewController1::summaryText() const
{
    using SettlementRules::twoDecimals;
    const Records<PartOrderItem> &packages = orderFlow_.part_order_items;
    const bool isOnDelivery = payType_ == PayType::OnDelivery;
    const QString payment = isOnDelivery ? "您需要在收货时向送货员支付%1元" : "您需支付%1元";

    // Only payment on delivery lists the packages, each with its own sum to hand over. Paid
    // online, a split order is described as one, by its own id and total.
    if (isOnDelivery && !packages.isEmpty()) {
        QString text = QString("您的订单已提交,将分为%1个包裹发货").arg(packages.size());
        for (const auto &package : packages) {
            text += "\n*包裹" + package->order_id;
            if (!package->send_time.isEmpty())
                text += "预计" + package->send_time + "，";
            text += payment.arg(twoDecimals(package->payable));
        }
        return text;
    }
    QString text = "您的订单" + orderFlow_.order_id + "已提交";
    if (!orderFlow_.send_time.isEmpty())
        text += "，预计" + orderFlow_.send_time;
    // The sum is named only while it is above zero and the bill is still open; once paid, the
    // sentence ends with the submission or the expected time.
    if (Money::fromYuan(orderFlow_.total) > Money() && !isPaid())
        text += "，" + payment.arg(twoDecimals(orderFlow_.total));
    return text;
}

void SubmitSuccessViewController1::addSummary()
{
    const QString text = summaryText();
    const double textBottom = 12 + SettlementStyle::paragraphHeight(text, 14, 300);
    // OnlineWithNothingToPay is a type of its own, so it gets no pay button here.
    const bool isToPay = payType_ == PayType::Online && !isPaid();
    // The height has to cover what is placed below. A paragraph 34 high ends at 46; with the
    // button, which runs from 52 to 81, the card is 91 high, and without it 58.
    ui::View &card = ResultRows::addCard(*table_, textBottom + (isToPay ? 45 : 12));
    SettlementStyle::addParagraph(card, { 10, 12 }, 300, text, 14, Palette::ink);
    if (!isToPay)
        return;
    auto &button = card.add(make<ui::Button>(QRectF(230, textBottom + 6, 80, 29)));
    button.setImage("zaixianzhifu");
    button.on(ui::Tapped, { this, [this] { pay(); } });
}

void SubmitSuccessViewController1::addReminder()
{
    using namespace SettlementStyle;
    const ui::StyledText text = markedWithin("温馨提示: \nVelora建议您下单后尽快付款，支付成功后，我们将立即为您发货。",
        "未及时支付的订单可在我的Velora-我的订单-订单详情支付。", {}, Palette::red);
    // Measured with the same font size and width as it is drawn with, or the text could be cut
    // off. The 15 covers the offset of 12 at the top and leaves 3 below.
    addParagraph(table_->addRow(paragraphHeight(text.text(), 12, 300) + 15), { 10, 12 }, 300, text, 12, Palette::ink);
}

void SubmitSuccessViewController1::pay(int tag)
{
    UserOperateLog::addUserOperate(LogPage::OrderSubmitted, LogEvent::PayOrder);
    if (!VLUIUtils::isLogin())
        return VLUIUtils::showloginViewControllerSuccess({});

    // Tags count from 1, so the number of packages is itself valid: with 3 packages, tag 3 sets
    // payIndex_ to 2 and tag 4 does nothing. Tag 0 passes and keeps the earlier choice.
    if (tag > orderFlow_.part_order_items.size())
        return;
    if (tag > 0)
        payIndex_ = tag - 1;

    QList<OrderAmount> orders = bill_->orders();
    // The refreshed amount belongs to a whole order, so it is used only when the bill consists of
    // just this order. It goes into the local list; bill_ keeps its own amount.
    if (refreshedOrder_ && orders.size() == 1 && orders.first().orderId == orderFlow_.order_id)
        orders.first().amount = refreshedOrder_->payable;
    push(make<PayCenterViewController>(orders, PayOrderType::Goods, shopId_));
}

void SubmitSuccessViewController1::leaveFor(Tab tab)
{
    // The pop takes this page off its stack, so only the parameter is used after it.
    if (ui::NavigationController *const stack = navigationController())
        stack->popToRoot(ui::Animated::No);
    VLUIUtils::tabBarSelectIndex(tab);
}

void SubmitSuccessViewController1::update(const QString &orderId)
{
    constexpr int NotThereYet = 604;
    const auto didLoad = [this](const OrderDetailInfo &reply) {
        // Only a good reply replaces refreshedOrder_. After an error the earlier value stays, and
        // NotThereYet is passed over without a message.
        if (!reply.hasError)
            refreshedOrder_ = reply;
        else if (reply.errorCode != NotThereYet)
            UIFactory::showErrorMsg(reply.getErrorMsg());
    };
    // The request is sent only if begin() hands out a callback; without one this call does
    // nothing.
    if (const auto done
        = refreshing_.begin<OrderDetailInfo>(view(), Waiting::progress("正在加载..."), { this, didLoad }))
        orderService_.getTypeOrder(orderId, done);
}

void SubmitSuccessViewController1::updateView(const QList<Package> &packages)
{
    // Stored before the checks, so partItemArray() returns the new list even when no payment id
    // needs renewing.
    partItemArray_ = packages;
    // The bound is tested first, which keeps the index from reading past the end; an empty list
    // returns here too.
    if (payIndex_ >= packages.size() || packages[payIndex_].payOrNot)
        return;
    const auto didLoad = [this, id = packages[payIndex_].order_id](const OrderDetailInfo &reply) {
        if (reply.hasError)
            return UIFactory::showErrorMsg(reply.getErrorMsg());
        // Matched by the captured id rather than by payIndex_, because another updateView() or
        // pay() may have changed the list or the choice before the reply arrives.
        for (Package &package : partItemArray_) {
            if (package.order_id == id)
                package.payment_id = reply.payment_id;
        }
    };
    orderService_.getTypeOrder(packages[payIndex_].order_id, { this, didLoad });
}
