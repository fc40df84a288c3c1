#pragma once

#include "ui/tables/table_view.h"

class VLGridView;

struct VLGridViewIndex {
    int position = 0; // In the whole list.
    int row = 0;
    int column = 0;
};

struct VLGridViewDataSource {
    virtual ~VLGridViewDataSource() = default;
    virtual int numberOfItemsInGridView(VLGridView &) { return 0; }
    virtual int numberOfColumnsInGridView(VLGridView &) { return 1; }
    virtual QSizeF sizeForItemInGridView(VLGridView &) { return { 0, 0 }; }
    virtual std::optional<double> heightForRowInGridView(VLGridView &) { return std::nullopt; } // None: the item's.
    virtual Ref<ui::View> viewForItemInGridView(VLGridView &)
    {
        return make<ui::View>();
    } // A new one. They are reused.
    virtual void setDataForItemView(VLGridView &, ui::View &, VLGridViewIndex) {}

    virtual bool nextPageHave() { return false; }
    virtual void loadMore() {} // Whenever the load-more row comes into sight, also while a page is under way.
};

// Items of one size in rows and columns, with a last row that loads the next page.
class VLGridView : public ui::View, public ui::TableDataSource {
public:
    explicit VLGridView(QRectF frame = {});

    void setDataSource(Weak<VLGridViewDataSource> source);
    void onSelect(Action<VLGridViewIndex> selected) { selected_ = std::move(selected); }
    ui::TableView &table() { return *table_; }
    void reloadData() { table_->reload(); }

private:
    int numberOfRows(ui::TableView &, int) override;
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void willDisplay(ui::TableView &, ui::TableCell &, ui::IndexPath path) override;

    VLGridViewIndex indexAt(int row, int column) const { return { row * columns_ + column, row, column }; }
    double marginBelow(int row);

    const Ref<ui::TableView> table_ = make<ui::TableView>(bounds());
    Weak<VLGridViewDataSource> source_;
    Action<VLGridViewIndex> selected_;

    // As of the last reload.
    int columns_ = 1;
    int rows_ = 0;
    bool hasMore_ = false;
};
