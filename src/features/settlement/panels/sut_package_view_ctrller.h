#pragma once

#include "kit/tables/fixed_table.h"
#include "services/trade/order_flow.h"
#include "shell/loading/sending.h"
#include "ui/screens/view_controller.h"

// The panel in which the customer says whether goods from several warehouses travel together. Each choice is saved at
// once, and the reply brings the packages.
class SutPackageViewCtrller : public ui::ViewController {
public:
    explicit SutPackageViewCtrller(const OrderFlowDetailN &order);

private:
    void viewDidLoad() override;
    void viewWillAppear() override { choose(package_type_); }
    void choose(const QString &packageType);
    void dataDidLoad(const OrderFlowN &reply);

    void showChoices();
    void addChoice(const QString &packageType, double height, const QString &title, const QString &explanation);
    ui::TableCell &addSplitRow(double height, bool isLast);
    void addFee();
    void addPackage(int index, bool isLast);

    const QString order_sequence_id_;
    const QString ship_type_;
    QString package_type_; // Null while nothing is chosen.
    Value splitOrder_; // This order as the server has sent it when it was split.

    Sending sending_;
    const Ref<FixedTable> table_ = make<FixedTable>();
};
