#pragma once

#include "kit/tables/simple_table_view.h"
#include "shell/current_customer.h"
#include "ui/screens/view_controller.h"

// What StatisticsManager had written when this screen was opened: a row for each action.
class TrafficController : public ui::ViewController, public ForAnybody, public VLTableViewDelegate {
private:
    void viewDidLoad() override;
    void VLTableViewDidSelectIndex(VLTableView &table, int row) override { table.tableView().deselectRow({ 0, row }); }

    const Ref<VLTableView> table_ = make<VLTableView>();
};
