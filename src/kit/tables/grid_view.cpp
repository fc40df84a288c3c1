#include "kit/tables/grid_view.h"

#include "kit/palette.h"
#include "ui/controls/spinner.h"
#include "ui/touch/gesture.h"
#include "ui/views/label.h"

#include <cmath>

namespace {

constexpr double LoadMoreRowHeight = 80;
constexpr double EndMargin = 20;

struct GridLoadMoreCell : ui::TableCell {
    GridLoadMoreCell()
    {
        setBackground(Palette::clear);
        content().add(make<ui::Spinner>(QRectF(100, 30, 20, 20))).start();
        content().add(make<ui::Label>(QRectF(125, 30, 200, 20), "正在加载更多...", 14));
    }
};

// One row of items, which stand on a common line with equal gaps between them and at both edges.
struct VLGridViewCell : ui::TableCell {
    VLGridViewCell() { setBackground(Palette::clear); }

    void layout() override
    {
        const double gap = (width() - itemSize.width() * columns) / (columns + 1);
        const double top = std::floor(height()) - marginBelow - itemSize.height();
        for (int column = 0; column < items.size(); ++column)
            items[column]->setFrame({ QPointF(gap + column * (itemSize.width() + gap), top), itemSize });
    }

    std::optional<int> columnAt(QPointF point) const
    {
        for (int column = 0; column < items.size(); ++column) {
            if (!items[column]->isHidden() && items[column]->frame().contains(point))
                return column;
        }
        return std::nullopt;
    }

    QList<Ref<View>> items;
    QSizeF itemSize;
    int columns = 1;
    int row = 0;
    double marginBelow = 0;
};

}

VLGridView::VLGridView(QRectF frame)
    : View(frame)
{
    add(table_).setResizing(ui::FlexibleSize);
    table_->setBackground(Palette::clear);
    table_->setSeparatorColor(Palette::clear);
    table_->setAllowsSelection(false);
}

void VLGridView::setDataSource(Weak<VLGridViewDataSource> source)
{
    source_ = std::move(source);
    table_->setDataSource(this);
}

int VLGridView::numberOfRows(ui::TableView &, int)
{
    columns_ = std::max(source_->numberOfColumnsInGridView(*this), 1);
    rows_ = (std::max(source_->numberOfItemsInGridView(*this), 0) + columns_ - 1) / columns_;
    hasMore_ = source_->nextPageHave();
    return rows_ + hasMore_;
}

double VLGridView::marginBelow(int row)
{
    return row == rows_ - 1 && !hasMore_ && source_->heightForRowInGridView(*this) ? EndMargin : 0;
}

double VLGridView::heightForRow(ui::TableView &, ui::IndexPath path)
{
    if (path.row == rows_)
        return LoadMoreRowHeight;
    const double itemHeight = source_->sizeForItemInGridView(*this).height();
    return source_->heightForRowInGridView(*this).value_or(itemHeight) + marginBelow(path.row);
}

Ref<ui::TableCell> VLGridView::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    if (path.row == rows_)
        return table.reuse<GridLoadMoreCell>("more");

    const auto cell = table.reuse<VLGridViewCell>("items", [this](VLGridViewCell &cell) {
        const auto select = [this, &cell](ui::TapGesture &tap) {
            if (const auto column = cell.columnAt(tap.in(cell)))
                selected_(indexAt(cell.row, *column));
        };
        ui::addTap(cell, { this, select });
    });
    cell->row = path.row;
    cell->columns = columns_;
    cell->itemSize = source_->sizeForItemInGridView(*this);
    cell->marginBelow = marginBelow(path.row);
    cell->requestLayout();
    while (cell->items.size() < columns_) {
        auto &item = cell->content().add(cell->items.emplaceBack(source_->viewForItemInGridView(*this)));
        item.setInteractive(false);
        item.setSize(cell->itemSize);
    }

    const int count = source_->numberOfItemsInGridView(*this);
    for (int column = 0; column < cell->items.size(); ++column) {
        const VLGridViewIndex index = indexAt(path.row, column);
        const bool isFilled = column < columns_ && index.position < count;
        cell->items[column]->setHidden(!isFilled);
        if (isFilled)
            source_->setDataForItemView(*this, *cell->items[column], index);
    }
    return cell;
}

void VLGridView::willDisplay(ui::TableView &, ui::TableCell &, ui::IndexPath path)
{
    if (path.row == rows_ && source_->nextPageHave())
        source_->loadMore();
}
