/*
 * Declares a table screen that is its own data source. The counts of sections and rows are worked
 * out from the loaded list, and an empty list still yields one row for the status text.
 */
#pragma once

#include "services/trade/express_service.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"

// The older list of parcels: a summary of each, and a row that opens its way.
class ExpressListController : public ui::ViewController, public ui::TableDataSource {
private:
    // The values are the row numbers within a section, so their order is the order on screen.
    enum Row { Summary, Link };

    void viewDidLoad() override;
    void getData();
    void dataDidLoad(const ExpressList &reply);

    // At least 1, or an empty list would leave no place for the status row.
    int numberOfSections(ui::TableView &) override { return std::max<int>(expressList_.size(), 1); }
    int numberOfRows(ui::TableView &, int) override { return expressList_.isEmpty() ? 1 : 2; }
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    // The status row is row 0, so it doesn't light up either.
    bool shouldHighlight(ui::TableView &, ui::IndexPath path) override { return path.row == Link; }
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    Records<ListRow> expressList_;
    VLExpressService listService_;
    Loader loader_ { this, &ExpressListController::getData };
    const Ref<ui::TableView> table_ = make<ui::TableView>(QRectF(), ui::TableView::Grouped);
};
