#pragma once

#include "services/product/common_product.h"
#include "services/product/product_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

// Products that go with the one on a product's page, two to a row. `kind` is the title: "猜你喜欢" and
// "同类图书排行榜" show the products given, any other the best sellers of the category `catPath`.
class GridViewController : public ui::ViewController, public ForAnybody, public ui::TableDataSource {
public:
    GridViewController(const QString &kind, const QString &productId, const Records<CommonProduct> &products,
        const QString &catPath = {});

private:
    static constexpr int MostProducts = 30;

    void viewDidLoad() override;
    void loadVeloraXXBang();
    void bangListDidLoad(const CustomBangList &reply);
    bool isRanked() const { return kind_.endsWith("榜"); }
    void openProduct(const CommonProduct &product);

    int numberOfRows(ui::TableView &, int) override;
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;

    const QString kind_;
    const QString productId_;
    const QString catPath_;
    Records<CommonProduct> dataArray_;
    VLProductService service_;
    Loader loader_ { this, &GridViewController::loadVeloraXXBang };
    const Ref<ui::TableView> table_ = make<ui::TableView>();
};
