#pragma once

#include "core/request/record.h"
#include "kit/tables/plain_table.h"

// What stands in the middle of a list without rows.
struct EmptyNote {
    ui::Image picture;
    QSizeF pictureSize;
    QString caption;
    QString detail = {};

    ui::View &addTo(ui::View &host) const; // Hidden at first.
};

// A screen that is one paged list, with a row of the same height for each record.
template <class Record>
class RecordList : public Object, public ui::TableDataSource {
public:
    // In viewDidLoad(). A Cell has `Height` and `show(const Record &)`.
    template <class Cell>
    void fill(ui::ViewController &screen, const EmptyNote &note, Action<const Record &> tapped)
    {
        rowHeight_ = Cell::Height;
        makeCell_ = [](ui::TableView &table, const Record &record) -> Ref<ui::TableCell> {
            const auto cell = table.reuse<Cell>("record");
            cell->show(record);
            return cell;
        };
        tapped_ = std::move(tapped);
        fillWithTable(screen, table_, this);
        emptyNote_ = &note.addTo(screen.view());
    }

    ui::TableView &table() const { return *table_; }

    void showPage(const Records<Record> &page, bool isFirst, const Ref<ui::View> &footer = {})
    {
        records_ = isFirst ? page : records_ + page;
        emptyNote_->setHidden(!records_.isEmpty());
        table_->setFooterView(footer ? footer : make<ui::View>());
        table_->reload();
    }

    void clear() // Without the note: nothing is known.
    {
        showPage({}, true);
        emptyNote_->setHidden(true);
    }

private:
    int numberOfRows(ui::TableView &, int) override { return records_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override { return rowHeight_; }

    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override
    {
        return makeCell_(table, *elementAt(records_, path.row));
    }

    void didSelectRow(ui::TableView &table, ui::IndexPath path) override
    {
        table.deselectRow(path);
        tapped_(*elementAt(records_, path.row));
    }

    const Ref<ui::TableView> table_ = make<ui::TableView>();
    Ref<ui::View> emptyNote_;
    Records<Record> records_;
    double rowHeight_ = 0;
    Ref<ui::TableCell> (*makeCell_)(ui::TableView &, const Record &) = nullptr;
    Action<const Record &> tapped_;
};
