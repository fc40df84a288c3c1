/*
 * Shows a submitted ticket in a table of three fixed rows: a summary, and two that lead to other
 * screens. Each appearance asks for the order again, and each change of its state runs
 * showOrder(), which reloads the table. The rows are built from the order member as it is then, so
 * the summary fills in once the answer is there.
 */
#include "features/lottery/betting/success_lotty_view_controller.h"

#include "features/lottery/betting/lottertichket_view_controller.h"
#include "features/lottery/betting/my_lottery_detail_view_ctrlr.h"
#include "kit/view_parts.h"
#include "ui/views/image_view.h"

SuccessLottyViewController::SuccessLottyViewController(const QString &orderId)
    : order_(*this, orderId, { this, &SuccessLottyViewController::showOrder })
{
    setTitle("投注成功");
}

void SuccessLottyViewController::viewDidLoad()
{
    fillWith(view(), table_);
    table_->setBackground(Palette::white);
    table_->setSeparatorColor(Palette::clear);
    table_->setScrollable(false);
    table_->setDataSource(this);

    reminder_->setFrame({ 0, 0, view().width(), 50 });
    addLabel(*reminder_, { 15, 10, view().width() - 15, 25 }, "温馨提示 请你继续付款，超过24小时订单会自动取消", 11,
        Palette::mid);
    table_->setFooterView(reminder_);
}

void SuccessLottyViewController::showOrder()
{
    // Hidden as well while the shop is being asked and after a failure, because the order counts
    // as owed only once an answer has said so.
    reminder_->setHidden(!order_.isOwed());
    table_->reload();
}

Ref<ui::TableCell> SuccessLottyViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = make<ui::TableCell>();
    // The size comes before the content, because addBottomLine() works from the height of the
    // cell: the line lies at 189 in the summary and at 44 in the other rows.
    cell->setSize({ table.width(), heightForRow(table, path) });
    if (path.row == Summary) {
        addSummary(cell->content());
    } else {
        addLabel(cell->content(), { 15, 10, 150, 25 }, path.row == Detail ? "查看彩票订单" : "继续投注", 13);
        cell->setAccessory(make<ui::ImageView>(QRectF(), "cart_arrow"));
    }
    addBottomLine(*cell);
    return cell;
}

void SuccessLottyViewController::addSummary(ui::View &row)
{
    const VLLotteryOrderItem &ticket = order_.detail();
    addLabel(row, { 15, 7, 200, 18 }, "你的投注方案已提交", 13);
    // Five facts of 18 each from 25 on end at 115, which leaves the button its place from 130 to
    // 164 in a row of 190.
    addTicketFacts(row, { 70, 25 }, 12,
        { { "订单编号", ticket.order_id }, { "彩      种", ticket.lottery_class_name },
            { "彩      期", order_.periodText() }, { "倍      数", ticket.MultiNum },
            { "金      额", order_.totalText(), true } });
    if (order_.hasButton())
        row.add(order_.button({ 15, 130, 290, 34 }, 13));
}

void SuccessLottyViewController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    // Only the number of the order is passed on; the detail screen asks the shop for the rest
    // itself. A path to the summary row leads nowhere.
    if (path.row == Detail)
        push(make<MyLotteryDetailViewCtrlr>(order_.orderId()));
    else if (path.row == BetAgain)
        push(make<LottertichketViewController>());
}
