#pragma once

#include "base/action.h"
#include "ui/tables/table_view.h"

// A short list whose rows all differ, such as a form. Its owner builds them all, and builds them anew for any change:
// removeRows(), addRow() for each, reload().
class FixedTable : public ui::TableView, public ui::TableDataSource {
public:
    FixedTable();

    void removeRows() { rows_.clear(); }

    // As wide as the table is now, and without a ground or a line. With `deleted`, it offers "删除".
    ui::TableCell &addRow(double height, Action<> tapped = {}, Action<> deleted = {});

private:
    struct Row {
        Ref<ui::TableCell> cell;
        double height = 0;
        Action<> tapped;
        Action<> deleted;
    };

    int numberOfRows(ui::TableView &, int) override { return rows_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath path) override { return rows_.value(path.row).height; }
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override { return rows_.value(path.row).cell; }
    bool shouldHighlight(ui::TableView &, ui::IndexPath path) override { return bool(rows_.value(path.row).tapped); }
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;
    bool canDeleteRow(ui::TableView &, ui::IndexPath path) override { return bool(rows_.value(path.row).deleted); }
    void commitDeletion(ui::TableView &, ui::IndexPath path) override { rows_.value(path.row).deleted(); }

    QList<Row> rows_;
};
