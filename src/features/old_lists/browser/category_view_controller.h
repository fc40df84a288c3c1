/*
 * Declares a screen that is its own table's data source and owns the service and the loader. The
 * loader calls requestCategories, and the answer returns through categories1stDidLoad.
 */
#pragma once

#include "services/search/category_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"

// The root of the older category browser: the top categories.
class categoryViewController : public ui::ViewController, public ForAnybody, public ui::TableDataSource {
public:
    categoryViewController();

private:
    void viewDidLoad() override;
    void viewWillAppear() override;
    int numberOfRows(ui::TableView &, int) override { return show1st_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    void requestCategories();
    void categories1stDidLoad(const VLCategory1st &tree);

    // Empty until an answer with categories has come, which is how viewWillAppear knows that it
    // still has to load.
    Records<VLShow1st> show1st_;
    VLCategoryService service_;
    Loader loader_ { this, &categoryViewController::requestCategories };
    const Ref<ui::TableView> table_ = make<ui::TableView>();
};
