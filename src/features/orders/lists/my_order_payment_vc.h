#pragma once

#include "features/orders/lists/awaiting_orders.h"

class PaymentBar;

// The orders that are still to be paid. Those that are ticked are paid in one go.
class VLMyOrderPaymentVC : public ui::ViewController {
public:
    VLMyOrderPaymentVC();
    ~VLMyOrderPaymentVC() override;

private:
    void viewDidLoad() override;
    void viewWillAppear() override; // Each time: the customer may be back from paying.
    void reloadData() { orders_->reload(); }
    void listDidLoad(const VLNormalOrderInfos &list);

    Ref<ui::TableCell> headerCell(ui::TableView &table, const VLNormalOrderItem &header);
    void didTick(const VLNormalOrderItem &header, bool isTicked);
    void paySelection();

    QMap<QString, QString> selectOrderList_; // Amounts by parent order.
    const Ref<OrderActions> actions_;
    const Ref<AwaitingOrders> orders_;
    const Ref<PaymentBar> checkView_;
};
