/*
 * Shows in three ways that more rows can come: a footer button that swaps its title for a spinner,
 * a cell with a text, and a spinner cell driven by a flag attached to the table. The functions at
 * the end share that flag: setAllDataLoaded() writes it and updates the last row, and
 * ml_reloadData() may clear it before a reload.
 */
#include "kit/refreshing/load_more.h"

#include "kit/palette.h"
#include "ui/tables/table_view.h"

namespace {

constexpr double FadeSeconds = 0.2;

struct LoadMoreFlags {
    bool allDataLoaded = false;
    bool enableVLLoadMore = false;
};

struct SpinnerCell : ui::TableCell {
    SpinnerCell()
    {
        setBackground(Palette::clear);
        add(spinner).setResizing(ui::FlexibleWidth);
    }

    const Ref<ui::Spinner> spinner = make<ui::Spinner>(QRectF(0, 5, width(), 20));
};

}

VLTMoreFooterView::VLTMoreFooterView(double width, Action<> tapped)
    : View({ 0, 0, width, Height })
{
    add(backGroundButton_).setResizing(ui::FlexibleSize);
    backGroundButton_->setTitleColor(Palette::systemGrey);
    backGroundButton_->setTitleColor(Palette::teal, ui::Highlighted);
    backGroundButton_->on(ui::Tapped, { this, [tapped] { tapped(); } });
    add(spinner_).setResizing(ui::FlexibleSize);
    // Transparent rather than hidden, so that startWaiting() can fade it in.
    spinner_->setAlpha(0);
}

void VLTMoreFooterView::startWaiting()
{
    // A second start would cache the empty title, and the button's words would be lost.
    if (spinner_->isSpinning())
        return;
    titleCache_ = backGroundButton_->title();
    backGroundButton_->setTitle("");
    ui::animate(FadeSeconds, [this] { spinner_->setAlpha(1); });
    spinner_->start();
}

void VLTMoreFooterView::stopWaiting()
{
    // Without a start before it, this would replace the title with a stale or empty cache.
    if (!spinner_->isSpinning())
        return;
    spinner_->stop();
    spinner_->setAlpha(0);
    backGroundButton_->setTitle(titleCache_);
}

LoadMoreCell::LoadMoreCell()
    : statusLabel_(make<ui::Label>(bounds(), "", 14, Palette::mid))
{
    content().add(statusLabel_).setResizing(ui::FlexibleSize);
    statusLabel_->setAlignment(Qt::AlignCenter);
    showEndLoadingStatus();
}

Ref<ui::TableCell> loadMoreCellForTableView(ui::TableView &table)
{
    const auto cell = table.reuse<SpinnerCell>("loadMoreCellIdentifier");
    // A reused cell may come with its spinner in either state, so it is set both ways.
    if (allDataLoaded(table))
        cell->spinner->stop();
    else
        cell->spinner->start();
    return cell;
}

bool allDataLoaded(ui::TableView &table)
{
    return table.attached<LoadMoreFlags>().allDataLoaded;
}

void setAllDataLoaded(ui::TableView &table, bool loaded, int principalSection)
{
    // Written before the row is updated, since the cell made for it reads the flag.
    table.attached<LoadMoreFlags>().allDataLoaded = loaded;
    const ui::IndexPath last { principalSection, table.numberOfRows(principalSection) - 1 };
    // An empty section gives row -1, and there is nothing to update.
    if (last.row >= 0)
        table.updateRows({ last }, { last }, ui::RowAnimation::None);
}

void setEnableVLLoadMore(ui::TableView &table, bool enabled)
{
    table.attached<LoadMoreFlags>().enableVLLoadMore = enabled;
}

void ml_reloadData(ui::TableView &table)
{
    LoadMoreFlags &flags = table.attached<LoadMoreFlags>();
    // Cleared before the reload, so that the spinner cell turns again. If section 0 is empty, the
    // flag stays as it was.
    if (flags.enableVLLoadMore && table.numberOfRows(0) > 0)
        flags.allDataLoaded = false;
    table.reload();
}
