/*
 * Declares a screen put together from a loader, a service and a list. The list type fixes at
 * compile time which record fills which cell and by which method, so the controller itself handles
 * no rows.
 */
#pragma once

#include "features/club/club_list.h"
#include "features/club/yuanbao/yuanbao_cells.h"
#include "services/wallet/yuanbao_service.h"
#include "shell/loading/loader.h"

// All trades of the yuanbao account, page by page.
class MyFullTransactionController : public ui::ViewController {
public:
    MyFullTransactionController() { setTitle("交易明细"); }

private:
    using List = ClubList<VLYBTradeInfo, MyYuanbaoTransactionCell, &MyYuanbaoTransactionCell::updateData>;

    void viewDidLoad() override;

    void getTransactions(int page);
    void transactionDataDidLoad(const VLYBTransactionList &reply);

    VLYuanbaoService service_;
    Loader loader_ { this, &MyFullTransactionController::getTransactions };
    const Ref<List> list_ = make<List>();
};
