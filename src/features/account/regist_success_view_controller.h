/*
 * Declares a screen that is the data source of its own one-row table and remembers, until it next
 * appears, that an address was entered.
 */
#pragma once

#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

// Greets a new customer, and leads to the form for a first address.
class RegistSuccessViewController : public ui::ViewController, public ui::TableDataSource {
public:
    RegistSuccessViewController() { setTitle("注册成功"); }

private:
    void viewDidLoad() override;
    void viewWillAppear() override;

    int numberOfRows(ui::TableView &, int) override { return 1; }
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath) override;
    void didSelectRow(ui::TableView &, ui::IndexPath) override;

    bool hasRewardToShow_ = false;
    // As high as the one row that numberOfRows() reports; more rows would need a taller frame.
    const Ref<ui::TableView> table_ = make<ui::TableView>(QRectF(0, 216, 320, ui::TableCell::StandardHeight));
};
