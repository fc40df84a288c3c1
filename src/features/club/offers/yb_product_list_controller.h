#pragma once

#include "services/wallet/yuanbao_service.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"

// The products of one of the club's categories, or those that a coupon on offer is good for, as a plain list.
class YBProductListController : public ui::ViewController, public ui::TableDataSource {
public:
    enum class Type { Category = 0, Offer = 1 };

    YBProductListController(Type type, const QString &id);

private:
    void viewDidLoad() override;

    int numberOfRows(ui::TableView &, int) override { return products_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    void getProducts(int page);
    void listDataDidLoad(const VLYuanbaoProductList &reply);

    const Type type_;
    const QString id_;
    Records<ProductInfoNewV2> products_;
    VLYuanbaoService service_;
    Loader loader_ { this, &YBProductListController::getProducts };
    const Ref<ui::TableView> table_ = make<ui::TableView>();
};
