/*
 * Carries out what a customer does with an order and keeps the screens true by notices. Confirming
 * and cancelling both go through change, which sends the request; success is announced to every
 * OrderActions object, and so is a refusal. Each then notes in due_ which of its two callbacks is
 * owed, and runs it at once if its screen is in sight. Otherwise it waits until the screen calls
 * reloadIfOutdated on coming back.
 */
#include "features/orders/order_actions.h"

#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "features/checkout/pay_center_view_controller.h"
#include "features/orders/cancel_reason_controller.h"
#include "features/orders/detail/my_order_detail_vc.h"
#include "features/orders/parcels/g_exp_detail_view_controller.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/toast.h"
#include "services/messages/message_center.h"
#include "services/trade/coupon_number.h"
#include "shell/app_notices.h"

static constexpr auto orderDidChangeNotice = "order did change";
static constexpr auto changeWasRefusedNotice = "order change was refused";

// The lists hear of a change also when its own screen has been left.
static void tellAllScreens()
{
    notify(orderDidChangeNotice);
}

// What was tried may have been offered for a state that the order has left. Or the shop is only busy.
static void wasRefused(const VLModel &reply)
{
    VLToast::showToast(reply.getErrorMsg(), OrderToastSeconds);
    notify(changeWasRefusedNotice);
}

static void announceRefund(const QString &couponId)
{
    // The wording depends on the kind of number, so this must only be called with a coupon id that
    // isn't empty.
    const QString kind = isGiftCard(couponId) ? "礼品卡" : "礼券";
    VLAlertView::callAlertWhenFree("温馨提示", QString("订单已取消，%1冲抵金额稍后返还账户").arg(kind), { "确定" });
}

OrderActions::OrderActions(ui::ViewController &screen, LogPage logPage, Action<> reload, Action<> refresh)
    : screen_(screen)
    , logPage_(logPage)
    , reload_(std::move(reload))
    , refresh_(std::move(refresh))
    , sending_(&screen,
          { .isHarmlessTwice = true,
              .toastSeconds = OrderToastSeconds,
              .refused = Action<const VLModel &>::unowned(wasRefused),
              .reload = Action<>::unowned(tellAllScreens) })
{
    // Only noted, without a look at whether the screen is in sight: the reload waits for the next
    // call of reloadIfOutdated.
    observe(unpaidOrdersChangeNotice, { this, [this] { due_ = reload_; } });
    observe(orderDidChangeNotice, { this, &OrderActions::orderDidChange });
    // With the answer lost, nobody knows whether the order has changed, so it is treated as if it
    // had.
    observe(AppNotice::answerWasLost, { this, &OrderActions::orderDidChange });
    observe(changeWasRefusedNotice, { this, &OrderActions::changeWasRefused });
}

bool OrderActions::reloadIfOutdated()
{
    // Emptied before the call, so that a notice arriving during the reload can set it again
    // without being wiped out afterwards.
    const Action<> due = std::exchange(due_, {});
    due();
    return bool(due);
}

void OrderActions::orderDidChange()
{
    // Replaces a refresh that may be waiting, as a reload is the stronger of the two.
    due_ = reload_;
    reloadIfInSight();
}

void OrderActions::changeWasRefused()
{
    // The other way round, a refusal must not weaken what is owed: if reload_ is waiting, it
    // stays.
    if (!due_)
        due_ = refresh_;
    reloadIfInSight();
}

void OrderActions::reloadIfInSight()
{
    // The first test keeps view() from being called on a screen that hasn't loaded its view.
    if (screen_.viewIfLoaded() && screen_.view().isInWindow())
        reloadIfOutdated();
}

void OrderActions::showDetail(const VLNormalOrderItem &order)
{
    screen_.push(make<VLMyOrderDetailVC>(order.order_id, order.parent_id));
    // The flag is text, and only "1" leads to a report that the message was read.
    if (order.is_unread == "1")
        VLMessageCenter::readMessage(order.message_type_id, order.msg_id, order.order_id);
}

void OrderActions::showExpress(const QString &orderId, const QString &status)
{
    UserOperateLog::addUserOperate(logPage_, LogEvent::TrackParcel);
    screen_.push(make<GExpDetailViewController>(orderId, status));
}

void OrderActions::pay(const OrderAmount &order, PayOrderType type)
{
    UserOperateLog::addUserOperate(logPage_, LogEvent::PayOrder);
    screen_.push(make<PayCenterViewController>(QList { order }, type));
}

void OrderActions::askToConfirmReceipt(const QString &orderId)
{
    // The answer comes long after this method has returned, so the lambda holds its own copy of
    // the id.
    VLAlertView::callAlert({}, "您确定已经收到相关商品了吗？确认收货后将获得5个积分奖励。",
        { "确认收货", { this, [=, this] { confirmReceipt(orderId); } } }, { { "取消" } });
}

void OrderActions::confirmReceipt(const QString &orderId)
{
    UserOperateLog::addUserOperate(LogPage::OrderDetail, LogEvent::ConfirmReceipt); // From the lists, too.
    change(&VLOrderService::commitReceived, orderId,
        { this, [] { VLToast::showToast("确认收货成功", OrderToastSeconds); } });
}

void OrderActions::askToCancel(const QString &orderId, const QString &couponId)
{
    VLAlertView::callAlert("取消订单", "订单取消后不能恢复，您确定要取消此订单吗？",
        { "取消订单", { this, [=, this] { cancel(orderId, couponId); } } }, { { "返回" } });
}

void OrderActions::cancel(const QString &orderId, const QString &couponId)
{
    // Runs only after the server has agreed. The refund is announced just for an order with a
    // coupon, while the reason is asked for in either case.
    const auto didCancel = [=, this] {
        if (!couponId.isEmpty())
            announceRefund(couponId);
        screen_.push(make<CancelReasonController>(orderId));
    };
    change(&VLOrderService::cancelOrder, orderId, { this, didCancel });
}

void OrderActions::change(Request request, const QString &orderId, Action<> didSucceed)
{
    // The screens are told before didSucceed, which after a cancellation pushes another screen
    // over this one. The lambda captures didSucceed but not this, so the notice itself needs
    // nothing from the object.
    const auto didChange = [didSucceed](const VLModel &) {
        tellAllScreens();
        didSucceed();
    };
    sending_.send(Action<const VLModel &>::unowned(didChange), request, orderId);
}
