/*
 * Gathers the items of the pages loaded so far and serves them to a table as its data source. The
 * owner calls `fill` to place the table, then `showPage` for each reply of the same loader, which
 * replaces or extends the items. Rows index straight into those items, so each change to them is
 * followed by a reload.
 */
#pragma once

#include "features/club/club_parts.h"
#include "shell/loading/loader.h"

// A member of the club's screens that are one list, which comes page by page: a Cell for each Item, filled by `show`.
template <class Item, class Cell, void (Cell::*show)(const Item &)>
class ClubList : public Object, public ui::TableDataSource {
public:
    explicit ClubList(Action<const Item &> selected = {})
        : selected_(std::move(selected))
    {
    }

    void fill(ui::View &host, Loader &loader, double top = 0)
    {
        Club::fillWithTable(host, table_, this);
        table_->setFrame(host.bounds().adjusted(0, top, 0, 0));
        loader.loadMoreAtEndOf(*table_);
    }

    void showPage(Loader &loader, const Records<Item> &items, const QString &pageCount)
    {
        // With ten items held, a second page of ten makes twenty. A first page replaces them, so a
        // refresh leaves no old rows.
        items_ = loader.isFirstPage() ? items : items_ + items;
        loader.setPageCount(integerOf(pageCount));
        table_->setFooterView(loader.moreFooter());
        table_->reload();
    }

    // The loader is not touched here, so its page and page count stay as they were.
    void clear()
    {
        items_.clear();
        table_->setFooterView({});
        table_->reload();
    }

private:
    int numberOfRows(ui::TableView &, int) override { return items_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override { return Cell::Height; }

    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override
    {
        const auto cell = table.reuse<Cell>("item");
        (*cell.*show)(*elementAt(items_, path.row));
        return cell;
    }

    void didSelectRow(ui::TableView &table, ui::IndexPath path) override
    {
        table.deselectRow(path);
        selected_(*elementAt(items_, path.row));
    }

    const Action<const Item &> selected_;
    Records<Item> items_;
    const Ref<ui::TableView> table_ = make<ui::TableView>();
};
