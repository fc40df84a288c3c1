/*
 * Declares the screen shown after a settlement has been submitted. It keeps its own copy of the
 * order flow, next to a bill that is checked whenever the screen appears.
 */
#pragma once

#include "features/settlement/open_bill.h"
#include "kit/tables/fixed_table.h"
#include "services/trade/order_flow.h"
#include "ui/screens/view_controller.h"
#include "ui/views/label.h"

// The orders that a settlement has just placed, and the way to pay them.
class SubmitSuccessViewController : public ui::ViewController {
public:
    explicit SubmitSuccessViewController(const OrderFlowN &orderFlow);

private:
    void viewDidLoad() override;
    void viewWillAppear() override { bill_->checkIfOutdated(); }
    void addBackButton();
    void addOrder(const OrderFlowDetailN &order, int number);
    void addLink(const ui::StyledText &text, Action<> tapped);
    void addReminder();
    void showBar();

    void pay();
    void leaveFor(const Ref<ui::ViewController> &screen);

    const OrderFlowN orderFlow_;
    // Its callback draws into bar_, which is initialised later, so it must not run while the bill
    // is still being constructed.
    const Ref<OpenBill> bill_;
    const Ref<FixedTable> mainTableView_ = make<FixedTable>();
    const Ref<ui::View> bar_ = make<ui::View>();
};
