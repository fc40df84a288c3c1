/*
 * Declares a screen that serves as its own table's data source. It keeps a copy of the history and
 * asks for a new one each time it is about to appear, so changes made meanwhile show up on return.
 */
#pragma once

#include "features/product/history/history_product.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

// The products that the customer has looked at, the newest first.
class GlancedProductViewController : public ui::ViewController, public ui::TableDataSource {
private:
    void viewDidLoad() override;
    void viewWillAppear() override { getData(); }
    void addEmptyState();
    void getData();
    void show(const QList<HistoryProduct> &oldestFirst);
    void removeAll();
    void guangButtonPressed();

    int numberOfRows(ui::TableView &, int) override { return products_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;
    bool canDeleteRow(ui::TableView &, ui::IndexPath) override { return true; }
    void commitDeletion(ui::TableView &table, ui::IndexPath path) override;

    // Row n of the table is element n. Only show() replaces the list, and it reloads the table
    // with it.
    QList<HistoryProduct> products_;
    const Ref<ui::TableView> tableView_ = make<ui::TableView>();
    const Ref<ui::View> emptyState_ = make<ui::View>();
};
