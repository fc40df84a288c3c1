/*
 * Feeds a table of goods orders from groups of records, one section to a group. setGroups swaps
 * the data and reloads; the table then asks back for heights and cells, which are found by section
 * and row. The first row of a section goes to the header builder that the owner supplied, the rest
 * to order cells whose buttons end in the shared order actions.
 */
#include "features/orders/lists/order_list.h"

#include "features/orders/lists/order_cells.h"
#include "kit/palette.h"
#include "shell/links/router.h"

static constexpr int HeaderRow = 0;

Ref<ui::TableView> makeOrderTable()
{
    const auto table = make<ui::TableView>();
    table->setResizing(ui::FlexibleHeight);
    table->setBackground(Palette::page);
    table->setSeparatorColor(Palette::clear);
    return table;
}

OrderList::OrderList(const Ref<OrderActions> &actions, HeaderRows headers)
    : actions_(actions)
    , headers_(std::move(headers))
{
    table_->setDataSource(this);
}

void OrderList::setGroups(const Groups &groups)
{
    groups_ = groups;
    table_->reload();
}

Shared<VLNormalOrderItem> OrderList::orderAt(ui::IndexPath path) const
{
    // The header is record 0 of its own group, so the row number is the index with no offset: row
    // 2 is the second sub-order.
    return elementAt(elementAt(groups_, path.section), path.row);
}

void OrderList::buttonPressed(OrderButton button, const VLNormalOrderItem &order)
{
    // These four are the kinds that buttonsOf gives for a list record. Another kind, such as Pay,
    // would fall through and do nothing.
    if (button == OrderButton::Track)
        actions_->showExpress(order.order_id, order.status);
    else if (button == OrderButton::Confirm)
        actions_->askToConfirmReceipt(order.order_id);
    else if (button == OrderButton::Cancel)
        actions_->askToCancel(order.order_id);
    else if (button == OrderButton::Reader)
        VLUIUtils::actionForLinkURL("vlreader://");
}

double OrderList::heightForRow(ui::TableView &, ui::IndexPath path)
{
    return path.row == HeaderRow ? headers_.height : VLMyOrderNormalCell::heightFor(*orderAt(path));
}

Ref<ui::TableCell> OrderList::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    if (path.row == HeaderRow)
        return headers_.cell(table, *orderAt(path));
    // The handler is given the order with each tap, so it isn't tied to one row.
    const auto cell = table.reuse<VLMyOrderNormalCell>("normalorder", [this](VLMyOrderNormalCell &cell) {
        cell.onButton({ this, &OrderList::buttonPressed });
    });
    cell->setViewWith(orderAt(path));
    // The count includes the header: with 3 records the last row is 2.
    cell->setBottomlineClosed(path.row == numberOfRows(table, path.section) - 1);
    return cell;
}

void OrderList::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    if (path.row != HeaderRow)
        actions_->showDetail(*orderAt(path));
}
