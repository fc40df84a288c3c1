#pragma once

#include "core/logs/log_names.h"
#include "services/trade/check_out_service.h"
#include "services/trade/order_service.h"
#include "shell/links/link_data.h"
#include "shell/loading/sending.h"
#include "ui/screens/view_controller.h"

// What a customer can do with an order, the same on every screen that shows one. A member of that screen, which is
// covered while the server is asked. `reload` is called when what the screen shows is no longer true: an order may be
// paid for a second time then, so that must go even if the reload fails. After a refusal it is `refresh`: what shows is
// probably still true, and stays until the answer has come.
class OrderActions : public Object {
public:
    OrderActions(ui::ViewController &screen, LogPage logPage, Action<> reload, Action<> refresh);

    bool reloadIfOutdated(); // For a screen that comes back into sight. False if there was no need.

    void showDetail(const VLNormalOrderItem &order);
    void showExpress(const QString &orderId, const QString &status);
    void pay(const OrderAmount &order, PayOrderType type = PayOrderType::Goods);

    void askToConfirmReceipt(const QString &orderId);
    void confirmReceipt(const QString &orderId);
    void askToCancel(const QString &orderId, const QString &couponId = {}); // What becomes of a coupon is said after.

private:
    using Request = void (VLOrderService::*)(const QString &, Action<const VLModel &>);

    void cancel(const QString &orderId, const QString &couponId);
    void change(Request request, const QString &orderId, Action<> didSucceed); // Nothing while another is under way.
    void orderDidChange();
    void changeWasRefused();
    void reloadIfInSight();

    ui::ViewController &screen_;
    const LogPage logPage_;
    const Action<> reload_, refresh_;
    Sending sending_;
    Action<> due_; // One of the two, while the screen is out of date.
};

inline constexpr double OrderToastSeconds = 2.5;
