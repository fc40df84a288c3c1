/*
 * Declares a table screen that is its own data source and takes its rows from a fixed list of
 * names.
 */
#pragma once

#include "shell/current_customer.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

// The authors of a book that has several. Each opens their other works.
class AuthorListTableViewController : public ui::ViewController, public ForAnybody, public ui::TableDataSource {
public:
    AuthorListTableViewController(const QStringList &authors, const QString &productId);

private:
    void viewDidLoad() override;

    int numberOfRows(ui::TableView &, int) override { return authorList_.size(); }
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    // Constant, so the row count can't change and the table needs no reload.
    const QStringList authorList_;
    // Not shown here; it is passed on to the screen of works.
    const QString productId_;
};
