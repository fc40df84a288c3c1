#pragma once

#include "ui/controls/button.h"
#include "ui/controls/spinner.h"
#include "ui/tables/table_cell.h"
#include "ui/views/label.h"

// Below the rows of a VLTableViewV2: a button that turns into a spinner while the next page loads.
class VLTMoreFooterView : public ui::View {
public:
    static constexpr double Height = 40;

    VLTMoreFooterView(double width, Action<> tapped);

    ui::Button &backGroundButton() { return *backGroundButton_; } // Spare.
    void startWaiting();
    void stopWaiting();

private:
    const Ref<ui::Button> backGroundButton_ = make<ui::Button>(bounds(), "加载更多", 14);
    const Ref<ui::Spinner> spinner_ = make<ui::Spinner>(bounds());
    QString titleCache_;
};

// A last row that says whether the next page is on its way.
class LoadMoreCell : public ui::TableCell {
public:
    LoadMoreCell();

    void showLoadingStatus() { statusLabel_->setText("正在加载"); }
    void showEndLoadingStatus() { statusLabel_->setText("加载更多"); }

private:
    const Ref<ui::Label> statusLabel_;
};

// A last row with a spinner, which turns until all data is loaded.
Ref<ui::TableCell> loadMoreCellForTableView(ui::TableView &table);

bool allDataLoaded(ui::TableView &table);
void setAllDataLoaded(ui::TableView &table, bool loaded, int principalSection = 0); // Reloads that section's last row.

void setEnableVLLoadMore(ui::TableView &table, bool enabled);
void ml_reloadData(ui::TableView &table); // Reloads. If that is enabled, a table with rows then expects more again.
