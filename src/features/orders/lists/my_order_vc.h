#pragma once

#include "features/orders/lists/order_list.h"
#include "kit/controls/segmented_control.h"
#include "kit/tables/paging.h"
#include "services/account/charge_service.h"

// All of the customer's orders, in three lists side by side: goods, top-ups and the lottery.
class VLMyOrderVC : public ui::ViewController, public ui::TableDataSource, public ui::ScrollDelegate {
public:
    VLMyOrderVC();

private:
    void viewDidLoad() override;
    void viewWillAppear() override;
    void reloadData();
    void listDidFail(const VLModel &reply, ui::TableView &table, Action<> reload);

    void getNormalOrderList();
    void requestNormalPage(int page);
    void normalListDidLoad(const VLNormalOrderInfos &reply);
    Ref<ui::TableCell> headerCell(ui::TableView &table, const VLNormalOrderItem &header);

    void getChargeOrderList();
    void requestChargePage(int page);
    void chargeOrderListDidLoad(const VLChargeOrderList &reply);
    Ref<ui::TableCell> chargeCell(int row);

    // Of the top-ups and the lottery.
    bool isLottery(const ui::TableView &table) const { return &table == lotteryTableView_.get(); }
    int numberOfRows(ui::TableView &table, int) override;
    double heightForRow(ui::TableView &table, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void willDisplay(ui::TableView &table, ui::TableCell &, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    // The pager and the bar keep in step.
    void segmentedChange();
    void didScroll(ui::ScrollView &) override;
    void didEndDecelerating(ui::ScrollView &) override;

    bool alreadyShowLogin_ = false; // Both lists fail when the session is over, and one login is enough.
    VLOrderService normalListService_;
    Paging normalPaging_ { { this, &VLMyOrderVC::requestNormalPage } };
    VLChargeService chargeListService_;
    Paging chargePaging_ { { this, &VLMyOrderVC::requestChargePage } };
    Records<VLChargeOrder> chargeOrders_;

    const Ref<OrderActions> actions_;
    const Ref<OrderList> normalOrders_;
    const Ref<VLSegmentedControl> segmentedControl_;
    const Ref<ui::ScrollView> scrollView_ = make<ui::ScrollView>();
    const Ref<ui::TableView> chargeTableView_ = makeOrderTable();
    const Ref<ui::TableView> lotteryTableView_ = makeOrderTable();
};
