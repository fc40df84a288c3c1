#include "kit/tables/simple_table_view.h"

VLTableView::VLTableView(QRectF frame)
    : View(frame)
{
    add(tableView_).setResizing(ui::FlexibleSize);
    tableView_->setDataSource(this);
    tableView_->setDelegate(this);
}

void VLTableView::refreshTableForData(const QList<TableRow> &rows)
{
    rows_ = rows;
    tableView_->reload();
}

void VLTableView::selectIndex(int row, ui::Animated animated)
{
    tableView_->selectRow({ 0, row }, animated);
    tableView_->scrollRowToMiddle({ 0, row }, animated);
}

double VLTableView::heightForRow(ui::TableView &, ui::IndexPath path)
{
    const TableRow &row = rows_[path.row];
    if (row.fixedHeight)
        return *row.fixedHeight;
    const Ref<ui::TableCell> cell = row.makeCell();
    row.fill(*cell, row.data);
    return cell->content().height();
}

Ref<ui::TableCell> VLTableView::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const TableRow &row = rows_[path.row];
    const Ref<ui::TableCell> cell = table.reuse(row.kind, row.makeCell);
    row.fill(*cell, row.data);
    return cell;
}

void VLTableView::willDisplay(ui::TableView &, ui::TableCell &, ui::IndexPath path)
{
    if (rows_.size() >= moreOffset_ && path.row > rows_.size() - moreOffset_)
        delegate_->VLTableViewNeedLoadMore(*this);
}

void VLTableView::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    const TableRow row = rows_[path.row]; // The tap may replace the rows.
    row.tapped(row.data);
    delegate_->VLTableViewDidSelectIndex(*this, path.row);
}
