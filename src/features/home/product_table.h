#pragma once

#include "kit/products/product_item_view.h"
#include "ui/tables/table_view.h"

class Loader;

// Products that come page by page, as cards or in rows, with a button that leads back to the top.
class ProductTable : public ui::View, public ui::TableDataSource, public ProductItemViewDelegate {
public:
    enum class ViewType { List, Grid };

    ProductTable(ViewType viewType, Action<const CommonProduct &> chosen);

    ui::TableView &tableView() const { return *tableView_; }
    ui::Button &topButton() const { return *topButton_; }

    bool isEmpty() const { return products_.isEmpty(); }
    void append(const Records<CommonProduct> &products, const Ref<View> &footer);

    ViewType viewType() const { return viewType_; }
    void flipViewType();

private:
    void layout() override;
    void reload();
    void choose(const CommonProduct &product);

    int numberOfRows(ui::TableView &, int) override;
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;
    void productItemViewDidSelected(ProductItemView &card) override { choose(*card.info()); }

    ViewType viewType_;
    const Action<const CommonProduct &> chosen_;
    Records<CommonProduct> products_;
    const Ref<ui::TableView> tableView_ = make<ui::TableView>();
    const Ref<ui::Button> topButton_ = make<ui::Button>();
};

Ref<ui::View> listFooter(Loader &loader); // What stands for the next page, or a margin below the last row.
