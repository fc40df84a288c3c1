/*
 * Lists parcels in a grouped table, a section for each, and opens the detail screen from the
 * second row of a section. The loader runs getData, and dataDidLoad stores the reply and reloads
 * the table. Until there are parcels, a single status row stands in for them, so the methods for
 * rows must cope with a section that has no record.
 */
#include "features/orders/older/express_list_controller.h"

#include "features/orders/older/express_detail_view_controller.h"
#include "features/orders/order_style.h"
#include "kit/tables/plain_table.h"

static constexpr double SummaryHeight = 100;
static constexpr double LinkHeight = 45;

void ExpressListController::viewDidLoad()
{
    setTitle("查看物流");
    fillWithTable(*this, table_, this);
    table_->setBackground(Palette::page);
    LoaderOptions options = OlderParcels::loading(*this, *table_);
    // The shared options leave this unset, so it must be added before setUp takes them.
    options.login = LoaderOptions::Login::Needed;
    loader_.setUp(options);
    loader_.load();
}

void ExpressListController::getData()
{
    listService_.getExpressList(loader_.expect(this, &ExpressListController::dataDidLoad));
}

void ExpressListController::dataDidLoad(const ExpressList &reply)
{
    expressList_ = reply.orderList;
    table_->setHidden(false);
    table_->reload();
}

double ExpressListController::heightForRow(ui::TableView &, ui::IndexPath path)
{
    // The status row has the same number as Summary, hence the second test: it gets 45 and not
    // 100.
    return path.row == Summary && !expressList_.isEmpty() ? SummaryHeight : LinkHeight;
}

Ref<ui::TableCell> ExpressListController::cellForRow(ui::TableView &, ui::IndexPath path)
{
    using namespace OrderStyle;
    // A new cell each time, so the labels added below never pile up on old ones.
    const auto cell = make<ui::TableCell>();
    cell->setHeight(heightForRow(*table_, path));
    const QRectF textFrame(Margin, 0, InnerWidth, cell->height());
    // For the status row the list is empty, and value gives a null pointer instead of failing.
    const Shared<ListRow> order = expressList_.value(path.section);
    if (!order) {
        OlderParcels::fillStatusRow(*cell, !loader_.hasContent());
    } else if (path.row == Summary) {
        QString summary = QString("订单号: %1\n下单时间: %2\n发货时间: %3\n订单状态: %4\n订单价格: %5")
                              .arg(order->orderid, order->orderdate, order->send_date, order->status, order->price);
        // Cleaned after filling in, so a send date of "(null)" leaves just its caption.
        addLabel(cell->content(), textFrame, summary.remove("(null)"), 14).setLines(0);
    } else {
        addLabel(cell->content(), textFrame, "物流状态", 14, QColor(50, 128, 50));
        addArrow(cell->content(), Width - Margin);
    }
    return cell;
}

void ExpressListController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    // The status row has no order and a summary opens nothing. No carrier is passed on, so the
    // detail screen asks for it.
    if (const auto order = expressList_.value(path.section); order && path.row == Link)
        push(make<ExpressDetailViewController>(order->orderid, order->status));
}
