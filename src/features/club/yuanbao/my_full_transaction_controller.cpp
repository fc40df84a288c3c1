#include "features/club/yuanbao/my_full_transaction_controller.h"

#include "features/club/club_parts.h"
#include "kit/palette.h"

void MyFullTransactionController::viewDidLoad()
{
    list_->fill(view(), loader_, TransactionHeadingsHeight);
    addTransactionHeadings(view(), Palette::mid);
    loader_.setUp({ .toast = LoaderOptions::Toast::Always });
    customerWatch_.start(*this, loader_, { list_.get(), &List::clear });
    loader_.load();
}

void MyFullTransactionController::viewWillAppear()
{
    if (customerWatch_.takeChange())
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
