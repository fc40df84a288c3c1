#pragma once

#include "base/action.h"
#include "core/request/model.h"
#include "ui/tables/table_view.h"

// Rows of switches whose state the server keeps. Each rests while its own change is under way, and goes back if that
// fails.
class SwitchList : public Object, public ui::TableDataSource {
public:
    using Done = Action<const VLModel &>;
    using Write = Action<bool /*isOn*/, Done>;

    const Ref<ui::TableView> &table() const { return table_; }
    void clear();
    void add(const QString &title, bool isOn, Write write);

private:
    int numberOfRows(ui::TableView &, int) override { return rows_.size(); }
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override { return rows_[path.row]; }

    const Ref<ui::TableView> table_ = make<ui::TableView>();
    QList<Ref<ui::TableCell>> rows_;
};
