#pragma once

#include "base/value.h"
#include "ui/tables/table_view.h"

// The ways into the pavilions, a row each. An entry has "show_word", "img_url" and "link_url".
class GuanEntryView : public ui::TableView, public ui::TableDataSource {
public:
    // As high as its rows, up to `room`.
    GuanEntryView(const QList<Value> &entries, double room, Action<const QString &> didSelectLinkURL);

private:
    int numberOfRows(TableView &, int) override { return entries_.size(); }
    double heightForRow(TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(TableView &, ui::IndexPath path) override;
    void didSelectRow(TableView &, ui::IndexPath path) override;

    const QList<Value> entries_;
    const Action<const QString &> didSelectLinkURL_;
};
