#pragma once

#include "core/logs/log_names.h"
#include "services/trade/check_out_service.h"
#include "services/trade/order_service.h"
#include "shell/links/link_data.h"
#include "ui/screens/view_controller.h"

// What a customer can do with an order, the same on every screen that shows one. A member of that screen, which is
// covered while the server is asked, and hears when an order has changed.
class OrderActions : public Object {
public:
    OrderActions(ui::ViewController &screen, LogPage logPage, Action<> orderDidChange);

    void logIn(Action<> then); // Giving up leaves the screen.
    void whenLoggedIn(Action<> then);

    void showDetail(const VLNormalOrderItem &order);
    void showExpress(const QString &orderId, const QString &status);
    void pay(const OrderAmount &order, PayOrderType type = PayOrderType::Goods);

    void askToConfirmReceipt(const QString &orderId);
    void confirmReceipt(const QString &orderId);
    void askToCancel(const QString &orderId, const QString &couponId = {}); // What becomes of a coupon is said after.

    // True once after a payment or a cancellation on another screen. What this one shows may be paid for a second time
    // then, so it must go even if the reload fails.
    bool takeOutdated() { return std::exchange(isOutdated_, false); }

private:
    void cancel(const QString &orderId, const QString &couponId);
    bool endRequest(const VLModel &reply); // False after a failure, which it has shown.

    ui::ViewController &screen_;
    const LogPage logPage_;
    const Action<> orderDidChange_;
    VLOrderService service_;
    bool isOutdated_ = false;
};

inline constexpr double OrderToastSeconds = 2.5;
