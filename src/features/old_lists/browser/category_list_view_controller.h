#pragma once

#include "services/search/category_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"

class ProductListViewController;

// One level of the older category browser: the subcategories of a category or, where there are none, its products.
class CategoryListViewController : public ui::ViewController, public ForAnybody, public ui::TableDataSource {
public:
    enum class Shows { Subcategories, Products };

    // The level is 2 below the root, and one more for each step down.
    CategoryListViewController(const QString &cid, const QString &name, int level, Shows shows = Shows::Subcategories);
    ~CategoryListViewController() override;

private:
    static constexpr double RowHeight = 60;

    void viewDidLoad() override;
    int numberOfRows(ui::TableView &, int) override { return categories_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override { return RowHeight; }
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    double heightForHeader(ui::TableView &, int) override { return RowHeight; }
    Ref<ui::View> viewForHeader(ui::TableView &, int) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    void requestCategories();
    void dataDidLoad(const VLCategory &category);
    void addProductListViewControllerOnCategoryListView();

    const QString cid_;
    const int level_;
    const Shows shows_;
    Records<CommonCategory> categories_;
    VLCategoryService service_;
    Loader loader_ { this, &CategoryListViewController::requestCategories };
    Ref<ProductListViewController> productListViewController_;
};
