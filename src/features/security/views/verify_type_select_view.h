/*
 * Declares a table panel that is its own data source: it holds the groups, the present choice and
 * the action that hears of a new one.
 */
#pragma once

#include "features/security/verify_ways.h"
#include "ui/tables/table_view.h"

// The panel that lists the ways of verification. It closes itself after a choice.
class VLVerifyTypeSelectView : public ui::View, public ui::TableDataSource {
public:
    VLVerifyTypeSelectView(QList<VerifyWays::Group> groups, VerifyWay selected, Action<const VerifyWay &> chosen);

private:
    int numberOfSections(ui::TableView &) override { return int(groups_.size()); }
    // A group without ways still counts as a section, with no rows.
    int numberOfRows(ui::TableView &, int section) override { return int(groups_[section].ways.size()); }
    double heightForHeader(ui::TableView &, int) override;
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::View> viewForHeader(ui::TableView &, int section) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;
    void cancel();

    // Constant, because the table's sections and rows are plain indexes into it.
    const QList<VerifyWays::Group> groups_;
    VerifyWay selected_;
    const Action<const VerifyWay &> chosen_;
};
