#pragma once

#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

class SignOn;

// The rows of the club's sign-on panel as a screen, for a host that brings bars of its own.
class SignonFolders : public ui::ViewController, public ui::TableDataSource {
public:
    SignonFolders();
    ~SignonFolders() override;

private:
    enum Row { SignOnRow, TasksRow, YuanbaoRow, RowCount };

    void viewDidLoad() override;
    void viewWillAppear() override;

    int numberOfRows(ui::TableView &, int) override { return RowCount; }
    double heightForRow(ui::TableView &, ui::IndexPath) override { return 45; }
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    const Ref<ui::TableView> table_ = make<ui::TableView>();
    const Ref<SignOn> signOn_;
};
