#pragma once

#include "kit/tables/fixed_table.h"
#include "services/trade/order_service.h"
#include "ui/screens/view_controller.h"

// The older page that confirms a payment. It says "paid" on its opener's word, so no link may ever lead here.
class PaymentViewController : public ui::ViewController {
public:
    struct Paid {
        QString orderId;
        QString amount;
        bool isOnline = true;
        int count = 0; // Orders of other shops that are still to be submitted.
        Action<> reloadOrder = {}; // Of the order's screen, if the page has come from that.
        QStringList packageIds = {}; // Of a split order. The confirmation stands in the first one's row.
    };

    explicit PaymentViewController(const Paid &paid);

    // For an owner that handles the rows: the one after the packages leads to the orders, any other home.
    void didSelectRow(int row);

private:
    void viewDidLoad() override;
    void payTaskDidLoad(const VLModel &reply);
    void showRows(const Value &task);
    void addConfirmation();
    void addPackages();
    void showOrders();
    void goShopping();

    const Paid paid_;
    VLOrderService payTaskService_;
    const Ref<FixedTable> table_ = make<FixedTable>();
};
