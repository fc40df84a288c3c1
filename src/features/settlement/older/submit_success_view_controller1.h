#pragma once

#include "features/settlement/open_bill.h"
#include "kit/tables/fixed_table.h"
#include "kit/waiting/asking.h"
#include "services/trade/cart_service.h"
#include "services/trade/order_flow.h"
#include "services/trade/order_service.h"
#include "shell/tab_bar_controller.h"
#include "ui/screens/view_controller.h"

// One package of a split order, and whether it has been paid.
struct Package {
    QString order_id;
    QString payment_id = {};
    int index = 0;
    bool payOrNot = false;
};

// What the older settlement shows once it has placed its order. The customer leaves through its rows.
class SubmitSuccessViewController1 : public ui::ViewController {
public:
    enum class PayType { OnDelivery, Online, OnlineWithNothingToPay };

    SubmitSuccessViewController1(const OrderFlow &orderFlow, PayType payType, const QString &shopId);

    // A tag from 1 up chooses the package that updateView() follows. The packages are always paid together.
    void pay(int tag = 0);

    // For an opener that follows the payments.
    void update(const QString &orderId); // What the server now says is to pay replaces the submission's amount.
    void updateView(const QList<Package> &packages); // Renews the chosen one's payment id, unless it is paid.
    const QList<Package> &partItemArray() const { return partItemArray_; } // Spare.

private:
    void viewDidLoad() override;
    void viewWillAppear() override { bill_->checkIfOutdated(); }
    void listCartDidLoad(const CartV2 &cart);

    void showRows();
    bool isPaid() const { return payType_ == PayType::Online && bill_->isEmpty(); }
    QString summaryText() const;
    void addSummary();
    void addReminder();
    void leaveFor(Tab tab);

    const OrderFlow orderFlow_;
    const PayType payType_;
    const QString shopId_;
    const Ref<OpenBill> bill_;
    int orderRemainCount_ = 0;
    int payIndex_ = 0;
    std::optional<OrderDetailInfo> refreshedOrder_;
    QList<Package> partItemArray_;

    VLCartService cartService_;
    VLOrderService orderService_;
    Asking refreshing_;
    const Ref<FixedTable> table_ = make<FixedTable>();
};
