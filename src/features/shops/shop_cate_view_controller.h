/*
 * Declares a two-level category browser whose right table depends on the row chosen in the left
 * one. The same object feeds both tables, and the row last opened decides what the right one
 * holds.
 */
#pragma once

#include "services/content/shop_service.h"
#include "shell/current_customer.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

// A shop's own categories. The subcategories of one slide in over them from the right.
class ShopCateViewController : public ui::ViewController, public ForAnybody, public ui::TableDataSource {
public:
    explicit ShopCateViewController(const Records<Storecategorite> &categories);

private:
    void viewDidLoad() override;
    int numberOfRows(ui::TableView &table, int) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    // Compares addresses, so any table other than leftTable_ counts as the right one.
    bool isLeft(const ui::TableView &table) const { return &table == leftTable_.get(); }
    void showRightTableView(int row);
    void hideRightTableView();
    void openProducts(const StoreSubcats &category);

    const Records<Storecategorite> categories_;
    std::optional<int> openRow_; // Whose subcategories show.
    // Rows of the right table. They outlast its closing and are replaced when a category opens.
    Records<StoreSubcats> curSubCates_;
    const Ref<ui::TableView> leftTable_ = make<ui::TableView>();
    const Ref<ui::TableView> rightTable_ = make<ui::TableView>();
};
