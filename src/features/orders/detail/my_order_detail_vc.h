/*
 * Declares a page that keeps one loaded order and draws everything from it. Loading, buying again
 * and the other order actions have a helper each, and these report back through the private
 * methods.
 */
#pragma once

#include "features/orders/order_actions.h"
#include "features/orders/order_rules.h"
#include "services/trade/cart_service.h"
#include "shell/cart_count.h"
#include "shell/loading/loader.h"
#include "shell/loading/sending.h"
#include "ui/scrolling/scroll_view.h"

// One order, or one parcel of a split order, on a single page.
class VLMyOrderDetailVC : public ui::ViewController {
public:
    explicit VLMyOrderDetailVC(const QString &orderId, const QString &parent_id = {});

private:
    void viewDidLoad() override;
    // Runs at each appearance, so an order changed on a screen above this one can be fetched again
    // on return.
    void viewWillAppear() override { actions_->reloadIfOutdated(); }
    void reload();
    void getOrderDetail();
    void dataDidLoad(const OrderDetailInfo &reply);
    QList<Ref<ui::View>> makeSections();
    void configView();

    void buttonPressed(OrderButton button);
    void buyAgain();
    void didBuyAgain();
    void showReceiverView();
    void showInvoiceView();

    const QString orderId_;
    const QString parent_id_;
    // Empty before the first reply and again after reload(). The methods that handle buttons read
    // it unchecked, so they may run only while sections are shown.
    std::optional<OrderDetailInfo> orderDetail_;
    VLOrderService orderService_;
    Loader loader_ { this, &VLMyOrderDetailVC::getOrderDetail };
    Sending buyingAgain_ { this, { .doubt = CartCount::Doubt, .toastSeconds = OrderToastSeconds } };
    const Ref<OrderActions> actions_;
    const Ref<ui::ScrollView> scrollView_ = make<ui::ScrollView>();
};
