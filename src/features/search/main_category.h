/*
 * Declares a screen with two loads in sequence: the tree fills the table, and the row chosen in it
 * decides which extras are asked for.
 */
#pragma once

#include "features/search/category_page.h"
#include "services/search/category_service.h"
#include "shell/loading/loader.h"
#include "ui/entry/text_field.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

// The category tab: the top categories at the left, the page of the chosen one at the right.
class VLMainCategoryVC : public ui::ViewController, public ui::TableDataSource, public ui::TextDelegate {
private:
    void viewDidLoad() override;
    void viewWillAppear() override;

    // Run by treeLoader_; the screen starts it through load(), not by a direct call.
    void requestTree();
    void treeDidLoad(const VLCategory1st &reply);
    // Needs a row that exists in tree_, so it must not be called while the tree is empty.
    void choose(int row);
    void requestExtras();
    void extrasDidLoad(const VLCat3stList &reply);

    int numberOfRows(ui::TableView &, int) override { return tree_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;
    bool shouldBeginEditing(ui::TextField &) override;

    VLCategoryService service_;
    Loader treeLoader_ { this, &VLMainCategoryVC::requestTree };
    Loader extrasLoader_ { this, &VLMainCategoryVC::requestExtras };
    Records<VLShow1st> tree_;
    // The keys are indexes into tree_ and hold only while that keeps its order. A row without an
    // entry has had no successful reply yet.
    QHash<int, VLCat3stList> extras_; // Banners, hot words and brands, by row.
    // An index into tree_, without meaning while that is empty.
    int chosen_ = 0;

    const Ref<ui::TableView> topCategories_ = make<ui::TableView>();
    const Ref<CategoryPage> page_ = make<CategoryPage>();
};
