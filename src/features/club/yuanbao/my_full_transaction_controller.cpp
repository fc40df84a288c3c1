#include "features/club/yuanbao/my_full_transaction_controller.h"

#include "features/club/club_parts.h"
#include "features/club/yuanbao/yuanbao_cells.h"
#include "kit/palette.h"

void MyFullTransactionController::viewDidLoad()
{
    Club::fillWithTable(view(), table_, this);
    loader_.setUp({ .toast = LoaderOptions::Toast::Always });
    loader_.loadMoreAtEndOf(*table_);
    const auto forget = [this] {
        trades_.clear();
        table_->setFooterView({});
        table_->reload();
    };
    customerWatch_.start(*this, loader_, { this, forget });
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
    trades_ = loader_.isFirstPage() ? reply.trade_list : trades_ + reply.trade_list;
    loader_.setPageCount(integerOf(reply.page_count));
    table_->setFooterView(loader_.moreFooter());
    table_->reload();
}

double MyFullTransactionController::heightForRow(ui::TableView &, ui::IndexPath)
{
    return MyYuanbaoTransactionCell::Height;
}

Ref<ui::TableCell> MyFullTransactionController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<MyYuanbaoTransactionCell>("trade");
    cell->updateData(*elementAt(trades_, path.row));
    return cell;
}

double MyFullTransactionController::heightForHeader(ui::TableView &, int)
{
    return TransactionHeadingsHeight;
}

Ref<ui::View> MyFullTransactionController::viewForHeader(ui::TableView &, int)
{
    const auto header = make<ui::View>();
    header->setBackground(Palette::page);
    addTransactionHeadings(*header, Palette::mid);
    return header;
}
