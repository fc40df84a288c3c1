/*
 * Shows the yuanbao trades page by page: the loader asks getTransactions for a page, and the reply
 * comes back through the loader to transactionDataDidLoad, which gives the trades and the page
 * count to the list.
 */
#include "features/club/yuanbao/my_full_transaction_controller.h"

#include "features/club/club_parts.h"
#include "kit/palette.h"

void MyFullTransactionController::viewDidLoad()
{
    list_->fill(view(), loader_, TransactionHeadingsHeight);
    addTransactionHeadings(view(), Palette::mid);
    loader_.setUp({ .toast = LoaderOptions::Toast::Always });
    loader_.load();
}

void MyFullTransactionController::getTransactions(int page)
{
    service_.getMyYuanbaoTransactionInfoAt(
        page, Club::PageSize, loader_.expect(this, &MyFullTransactionController::transactionDataDidLoad));
}

void MyFullTransactionController::transactionDataDidLoad(const VLYBTransactionList &reply)
{
    list_->showPage(loader_, reply.trade_list, reply.page_count);
}
