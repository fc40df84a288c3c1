#pragma once

#include "services/wallet/yuanbao_service.h"
#include "shell/loading/customer_watch.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"

// All trades of the yuanbao account, page by page.
class MyFullTransactionController : public ui::ViewController, public ui::TableDataSource {
public:
    MyFullTransactionController() { setTitle("交易明细"); }

private:
    void viewDidLoad() override;
    void viewWillAppear() override;

    int numberOfRows(ui::TableView &, int) override { return trades_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    double heightForHeader(ui::TableView &, int) override;
    Ref<ui::View> viewForHeader(ui::TableView &, int) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override { table.deselectRow(path); }

    void getTransactions(int page);
    void transactionDataDidLoad(const VLYBTransactionList &reply);

    Records<VLYBTradeInfo> trades_;
    VLYuanbaoService service_;
    Loader loader_ { this, &MyFullTransactionController::getTransactions };
    CustomerWatch customerWatch_;
    const Ref<ui::TableView> table_ = make<ui::TableView>();
};
