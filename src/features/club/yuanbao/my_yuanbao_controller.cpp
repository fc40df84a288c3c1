/*
 * Shows one account record as a table of trades and yearly balances. viewDidLoad hides the table
 * and starts the loader; the reply is stored in accountData_, from which the header, the footer
 * and all rows are built, and then the table fades in. The trades section is there even without
 * trades, as its first row then says so.
 */
#include "features/club/yuanbao/my_yuanbao_controller.h"

#include "base/notices.h"
#include "features/club/club_parts.h"
#include "features/club/tasks/my_task_view_controller.h"
#include "features/club/yuanbao/my_full_transaction_controller.h"
#include "features/club/yuanbao/yuanbao_cells.h"
#include "kit/overlays/toast.h"
#include "kit/view_parts.h"
#include "services/messages/message_center.h"
#include "ui/views/animation.h"
#include "ui/views/image_view.h"

void MyYuanbaoController::viewDidLoad()
{
    Club::fillWithTable(view(), table_, this);
    // Invisible until myDataDidLoad has run. Before that accountData_ is empty, and the table
    // would say that there are no trades.
    table_->setAlpha(0);
    loader_.setUp({
        .failure = FailureCover::panel(),
        .toast = LoaderOptions::Toast::Always,
        .login = LoaderOptions::Login::Needed,
    });
    loader_.load();
}

void MyYuanbaoController::viewWillAppear()
{
    // Sent at each appearance, even before the account is known. markNoticeAsRead sends it again
    // once the server has confirmed.
    notify(VLMessageCenter::messageWasRead);
}

void MyYuanbaoController::getMyAccountInfo()
{
    accountService_.getMyYuanbaoAccountInfo(loader_.expect(this, &MyYuanbaoController::myDataDidLoad));
}

void MyYuanbaoController::myDataDidLoad(const VLYBAccountInfo &account)
{
    // This comes first: hasNotice, hasTrades and the views made below read accountData_, not the
    // parameter.
    accountData_ = account;
    if (hasNotice())
        markNoticeAsRead();
    table_->setHeaderView(makeHeader());
    table_->setFooterView(makeFooter());
    table_->reload();
    ui::animate(0.4, [this] { table_->setAlpha(1); });
}

void MyYuanbaoController::markNoticeAsRead()
{
    // The notice stays in the header either way, as accountData_ isn't changed here.
    const auto didMark = [](const VLModel &reply) {
        if (reply.hasError)
            UIFactory::showErrorMsg(reply.getErrorMsg());
        else
            notify(VLMessageCenter::messageWasRead);
    };
    messageService_.readMessage(accountData_.message_type_id, {}, {}, { this, didMark });
}

Ref<ui::View> MyYuanbaoController::makeHeader() const
{
    // The notice lies at 45 to 60, so the card is 75 high with it and 50 without.
    const auto card = make<ui::View>(QRectF(0, 0, Club::Width, hasNotice() ? 75 : 50));
    card->setBackground({ 255, 253, 228 });
    addLabel(*card, { 15, 15, 85, 20 }, "我的元宝：", 16);
    addLabel(*card, { 95, 15, 210, 20 }, accountData_.yb_total, 16, Palette::orange);
    if (hasNotice())
        addLabel(*card, { 15, 45, 290, 15 }, accountData_.yb_not_arrive_msg, 14, Palette::orange);
    UIFactory::addLine(*card, UIFactory::AtBottom);
    return card;
}

Ref<ui::View> MyYuanbaoController::makeFooter()
{
    const auto footer = make<ui::View>(QRectF(0, 0, Club::Width, hasTrades() ? 150 : 70));
    // Without trades the years are left out as well, and the button moves up from 80 to 30 in a
    // footer of 70 instead of 150.
    const QRectF frame = hasTrades() ? QRectF(15, 80, 290, 34) : QRectF(10, 30, 300, 34);
    ui::Button &button = footer->add(Club::orangeButton(frame, "做任务赚元宝"));
    button.on(ui::Tapped, { this, [this] { push(make<MyTaskViewController>()); } });
    return footer;
}

Ref<ui::View> MyYuanbaoController::makeTradesHeader()
{
    // A control rather than a plain view, so that the whole header takes the tap when there are
    // trades.
    const auto header = make<ui::Control>();
    header->setBackground(Palette::white);
    addLabel(*header, { 15, 12, 150, 20 }, "近期交易明细", 14);
    UIFactory::addLine(*header, 45);
    if (hasTrades()) {
        addLabel(*header, { 170, 12, 120, 20 }, "查看更多", 14, Palette::ink, Qt::AlignRight);
        Club::addArrow(*header, { 300, 22 });
        header->on(ui::Tapped, { this, [this] { push(make<MyFullTransactionController>()); } });
    }
    return header;
}

Ref<ui::View> MyYuanbaoController::viewForHeader(ui::TableView &table, int section)
{
    if (section == Trades)
        return makeTradesHeader();
    const auto header = make<ui::View>();
    header->setBackground(Palette::page);
    // The headings are placed upward from the bottom edge, so they need the same height that the
    // table gives this header.
    addBalanceHeadings(*header, heightForHeader(table, section));
    return header;
}

// The first row of the trades has their headings, or says that there are none.
int MyYuanbaoController::numberOfRows(ui::TableView &, int section)
{
    // With 5 trades this gives 6 rows, with none 1.
    return section == Trades ? 1 + accountData_.trade_info.size() : accountData_.expire_data.size();
}

double MyYuanbaoController::heightForRow(ui::TableView &, ui::IndexPath path)
{
    if (path.section == Years)
        return MyYuanbaoBalanceCell::Height;
    if (path.row > 0)
        return MyYuanbaoTransactionCell::Height;
    return hasTrades() ? TransactionHeadingsHeight : 195;
}

Ref<ui::TableCell> MyYuanbaoController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    // The balance cell gets its texts in the constructor and can't be filled again, so it is built
    // anew rather than reused.
    if (path.section == Years)
        return make<MyYuanbaoBalanceCell>(*elementAt(accountData_.expire_data, path.row));
    if (path.row > 0) {
        const auto cell = table.reuse<MyYuanbaoTransactionCell>("trade");
        // Row 0 has the headings, so row 1 shows trade 0.
        cell->updateData(*elementAt(accountData_.trade_info, path.row - 1));
        return cell;
    }

    const auto cell = make<ui::TableCell>();
    cell->setBackground(Palette::page);
    cell->setSelectionColor(Palette::clear);
    if (hasTrades()) {
        addTransactionHeadings(cell->content(), Palette::dark);
    } else {
        cell->content().add(make<ui::ImageView>(QRectF(), "SadFace_Big")).setPosition({ 160, 57 });
        addLabel(cell->content(), { 10, 100, 300, 20 }, "您还没有元宝记录", 14, Palette::mid, Qt::AlignHCenter);
    }
    return cell;
}
