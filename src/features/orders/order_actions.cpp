#include "features/orders/order_actions.h"

#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "features/checkout/pay_center_view_controller.h"
#include "features/orders/cancel_reason_controller.h"
#include "features/orders/detail/my_order_detail_vc.h"
#include "features/orders/parcels/g_exp_detail_view_controller.h"
#include "kit/overlays/alert_view.h"
#include "kit/overlays/loading_view.h"
#include "kit/overlays/toast.h"
#include "services/account/message_center.h"
#include "shell/login_presenter.h"

static constexpr auto GiftCardPrefix = "vlb";
static constexpr double AlertDelay = 0.5; // The question may still be fading, and would swallow the next alert.

static void announceRefund(const QString &couponId)
{
    const QString kind = couponId.startsWith(GiftCardPrefix) ? "礼品卡" : "礼券";
    VLAlertView::callAlert("温馨提示", QString("订单已取消，%1冲抵金额稍后返还账户").arg(kind), { "确定" });
}

OrderActions::OrderActions(ui::ViewController &screen, LogPage logPage, Action<> orderDidChange)
    : screen_(screen)
    , logPage_(logPage)
    , orderDidChange_(std::move(orderDidChange))
{
    observe(unpaidOrdersChangeNotice, { this, [this] { isOutdated_ = true; } });
}

void OrderActions::logIn(Action<> then)
{
    VLUIUtils::logInOrLeave(screen_, std::move(then));
}

void OrderActions::whenLoggedIn(Action<> then)
{
    if (VLUIUtils::isLogin())
        then();
    else
        logIn(then);
}

void OrderActions::showDetail(const VLNormalOrderItem &order)
{
    screen_.push(make<VLMyOrderDetailVC>(order.order_id, order.parent_id));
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
    VLAlertView::callAlert({}, "您确定已经收到相关商品了吗？确认收货后将获得5个积分奖励。",
        { "确认收货", { this, [=, this] { confirmReceipt(orderId); } } }, { { "取消" } });
}

void OrderActions::confirmReceipt(const QString &orderId)
{
    UserOperateLog::addUserOperate(LogPage::OrderDetail, LogEvent::ConfirmReceipt); // From the lists, too.
    VLLoadingView::showFromView(screen_.view());
    const auto didAnswer = [this](const VLModel &reply) {
        if (!endRequest(reply))
            return;
        VLToast::showToast("确认收货成功", OrderToastSeconds);
        orderDidChange_();
    };
    service_.commitReceived(orderId, { this, didAnswer });
}

void OrderActions::askToCancel(const QString &orderId, const QString &couponId)
{
    VLAlertView::callAlert("取消订单", "订单取消后不能恢复，您确定要取消此订单吗？",
        { "取消订单", { this, [=, this] { cancel(orderId, couponId); } } }, { { "返回" } });
}

void OrderActions::cancel(const QString &orderId, const QString &couponId)
{
    VLLoadingView::showFromView(screen_.view());
    const auto didAnswer = [=, this](const VLModel &reply) {
        if (!endRequest(reply))
            return;
        notify(unpaidOrdersChangeNotice);
        isOutdated_ = false; // This screen reloads at once.
        orderDidChange_();
        screen_.push(make<CancelReasonController>(orderId));
        if (!couponId.isEmpty())
            after(AlertDelay, { this, [couponId] { announceRefund(couponId); } });
    };
    service_.cancelOrder(orderId, { this, didAnswer });
}

bool OrderActions::endRequest(const VLModel &reply)
{
    VLLoadingView::closeFromView(screen_.view());
    if (reply.hasError)
        VLToast::showToast(reply.getErrorMsg(), OrderToastSeconds);
    return !reply.hasError;
}
