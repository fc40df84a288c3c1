/*
 * Declares a screen that is the data source of two of its tables and the scroll delegate of its
 * pager, with a loader and a service for each of the two lists that come from a server.
 */
#pragma once

#include "features/orders/lists/order_list.h"
#include "kit/controls/segmented_control.h"
#include "services/wallet/charge_service.h"
#include "shell/loading/loader.h"

// All of the customer's orders, in three lists side by side: goods, top-ups and the lottery.
class VLMyOrderVC : public ui::ViewController, public ui::TableDataSource, public ui::ScrollDelegate {
public:
    // Used as numbers: cast to int, a value picks the segment and the page offset, so the order is
    // bound to that of the tables and titles.
    enum class Page { Goods, TopUps, Lottery };

    explicit VLMyOrderVC(Page first = Page::Goods);

private:
    void viewDidLoad() override;
    // The first load comes from viewDidLoad; this one fetches again if the actions say the lists
    // are outdated.
    void viewWillAppear() override { actions_->reloadIfOutdated(); }
    void reloadData();

    void requestNormalPage(int page);
    void normalListDidLoad(const VLNormalOrderInfos &reply);
    Ref<ui::TableCell> headerCell(ui::TableView &table, const VLNormalOrderItem &header);

    void requestChargePage(int page);
    void chargeOrderListDidLoad(const VLChargeOrderList &reply);
    Ref<ui::TableCell> chargeCell(int row);

    // Of the top-ups and the lottery.
    bool isLottery(const ui::TableView &table) const { return &table == lotteryTableView_.get(); }
    int numberOfRows(ui::TableView &table, int) override;
    double heightForRow(ui::TableView &table, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    // The pager and the bar keep in step.
    void segmentedChange();
    void didScroll(ui::ScrollView &) override;
    void didEndDecelerating(ui::ScrollView &) override;

    const Page firstPage_;
    VLOrderService normalListService_;
    Loader normalLoader_ { this, &VLMyOrderVC::requestNormalPage };
    VLChargeService chargeListService_;
    Loader chargeLoader_ { this, &VLMyOrderVC::requestChargePage };
    // Rows of chargeTableView_, grown page by page; after a change the table has to be reloaded.
    Records<VLChargeOrder> chargeOrders_;

    // Has to stand before normalOrders_, which takes it in the constructor; members are built in
    // the order they are declared.
    const Ref<OrderActions> actions_;
    const Ref<OrderList> normalOrders_;
    const Ref<VLSegmentedControl> segmentedControl_;
    const Ref<ui::ScrollView> scrollView_ = make<ui::ScrollView>();
    const Ref<ui::TableView> chargeTableView_ = makeOrderTable();
    const Ref<ui::TableView> lotteryTableView_ = makeOrderTable();
};
