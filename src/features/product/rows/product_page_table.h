#pragma once

#include "features/product/rows/row_plan.h"
#include "ui/tables/table_view.h"

class ProductPurchase;

// The rows of a product's page. Each keeps its cell, so that a late reply disturbs neither typing nor pictures.
class ProductPageTable : public ui::TableView, public ui::TableDataSource, public ui::ScrollDelegate {
public:
    explicit ProductPageTable(Action<const ProductRow &> didSelect);
    ~ProductPageTable() override;

    // Plans the rows anew. Of the cells that it has, only those of the kind `changed` are made again.
    void show(const ProductPageContent &page, ProductPurchase &purchase, std::optional<RowKind> changed = {});
    bool has(RowKind kind) const;

private:
    struct Entry {
        ProductRow row;
        Ref<ui::TableCell> cell;
        double height;
        bool isSelectable;
    };

    int numberOfRows(TableView &, int) override { return entries_.size(); }
    double heightForRow(TableView &, ui::IndexPath path) override { return entries_[path.row].height; }
    Ref<ui::TableCell> cellForRow(TableView &, ui::IndexPath path) override { return entries_[path.row].cell; }
    bool shouldHighlight(TableView &, ui::IndexPath path) override;
    void didSelectRow(TableView &, ui::IndexPath path) override;
    void willBeginDragging(ScrollView &) override { endEditing(); }
    void keyboardWillMove(const Value &keyboard);

    const Action<const ProductRow &> didSelect_;
    QList<Entry> entries_;
    bool isKeyboardUp_ = false;
};
