#pragma once

#include "base/action.h"
#include "core/request/model.h"
#include "ui/tables/table_view.h"

// Rows of switches whose state the server keeps. Each rests while its own change is under way, and goes back if that
// fails.
class SwitchList : public Object, public ui::TableDataSource {
public:
    using Done = Action<const VLModel &>;
    // Asks the shop, without needing the screen, and gives what must be kept until it has answered.
    using Write = std::function<std::shared_ptr<void>(bool isOn, const Done &done)>;

    explicit SwitchList(Action<> reload) // After a lost answer.
        : reload_(std::move(reload))
    {
    }

    const Ref<ui::TableView> &table() const { return table_; }
    void clear();
    void add(const QString &title, bool isOn, Write write);

private:
    int numberOfRows(ui::TableView &, int) override { return rows_.size(); }
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override { return rows_[path.row]; }

    const Action<> reload_;
    const Ref<ui::TableView> table_ = make<ui::TableView>();
    QList<Ref<ui::TableCell>> rows_;
};
