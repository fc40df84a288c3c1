#pragma once

#include "support/shop_test.h"

// `lin` is logged in.
template <class Base>
class Orders : public Base {
protected:
    static constexpr auto Unpaid = "8021457736";
    static constexpr auto Shipped = "7921309";
    static constexpr auto ReceiptQuestion = "您确定已经收到相关商品了吗？确认收货后将获得5个积分奖励。";
    static constexpr auto CancelQuestion = "订单取消后不能恢复，您确定要取消此订单吗？";

    void SetUp() override
    {
        Base::SetUp();
        this->logIn("lin");
    }

    void openMyOrders()
    {
        this->open("myorder://");
        this->waitForReplies();
        this->skipTime(3); // The toast.
    }

    // The alert's button reads like the one that brought it up.
    void tapAndAgree(const QString &button, const QString &question)
    {
        this->tap(button);
        ASSERT_TRUE(this->comesToRead(question));
        this->tap(button);
    }

    void swipe(double fromX, double toX)
    {
        ui::Customer::drag({ fromX, 250 }, { toX, 250 });
        this->skipTime(1.5); // Until the page has settled.
    }

    QString lastValue(const QString &action, const QString &name) { return this->lastRequest(action).value(name); }
};

using OrdersTest = Orders<ShopTest>;
using ShortOrdersTest = Orders<ShortShopTest>;
