/*
 * Shows the events of one parcel with the facts of its order, in a table that is rebuilt whenever
 * something arrives. The loader runs update, which asks for the events and, if no carrier was
 * given, asks the order for that. The two replies may come in either order: each stores its part
 * and calls showRows, which draws from what is there. The helpers at the top also serve the older
 * list of parcels.
 */
#include "features/orders/older/express_detail_view_controller.h"

#include "features/orders/order_style.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "ui/controls/spinner.h"

#include <cmath>

LoaderOptions OlderParcels::loading(ui::ViewController &screen, ui::View &table)
{
    screen.view().setBackground(Palette::page);
    // No separate sign of waiting, as the status row tells of it. The failure handler keeps a
    // reference to the table, so the table must live as long as these options are in use. Whoever
    // receives the data has to unhide the table again.
    return { .waiting = Waiting::none(),
        .failure = FailureCover::panel({ 0, 50, OrderStyle::Width, UIFactory::screenHeight() - 128 }),
        .toast = LoaderOptions::Toast::Always,
        .didFail = { &table, [&table] { table.setHidden(true); } } };
}

void OlderParcels::fillStatusRow(ui::View &row, bool isLoading)
{
    // The label takes the bounds that the row has now, so the row needs its height before this
    // call.
    addLabel(row, row.bounds(), isLoading ? "正在加载...." : "您的商品暂无物流信息，请稍后查询。", 14, Palette::mid,
        Qt::AlignHCenter);
    if (!isLoading)
        return;
    auto &spinner = row.add(make<ui::Spinner>());
    spinner.setPosition({ 105, row.height() / 2 });
    spinner.start();
}

ExpressDetailViewController::ExpressDetailViewController(
    const QString &orderID, const QString &orderStatus, const Carrier &carrier)
    : orderID_(orderID)
    , orderStatus_(orderStatus)
    , carrier_(carrier)
{
    setTitle("物流查询");
    setHidesTabBarWhenViewWillAppear(*this);
}

void ExpressDetailViewController::viewDidLoad()
{
    fillWith(view(), table_);
    // Drawn once before loading starts, so that the row with the spinner is there during the first
    // request.
    showRows();
    loader_.setUp(OlderParcels::loading(*this, *table_));
    loader_.load();
}

void ExpressDetailViewController::update()
{
    detailService_.getExpress(orderID_, loader_.expect(this, &ExpressDetailViewController::dataDidLoad));
    // Only the name decides: a carrier with a name but no phone number isn't asked for again.
    if (carrier_.sendName.isEmpty()) {
        orderService_.cancelService();
        orderService_.getTypeOrder(orderID_, { this, &ExpressDetailViewController::orderDetailInfoLoad });
    }
}

void ExpressDetailViewController::dataDidLoad(const VLExpressOrder &reply)
{
    events_ = reply.list;
    // An earlier failure may have hidden it.
    table_->setHidden(false);
    showRows();
}

void ExpressDetailViewController::orderDetailInfoLoad(const OrderDetailInfo &reply)
{
    // Without the carrier the events are still worth showing, so a failure here gives a message
    // and leaves the rows alone.
    if (reply.hasError)
        return UIFactory::showErrorMsg(reply.getErrorMsg());
    carrier_ = { reply.SendCompany, reply.SendCompanyTel };
    // If the events aren't there yet, this draws the status row again, and the carrier appears
    // with them later.
    showRows();
}

void ExpressDetailViewController::showRows()
{
    // This runs several times in the life of the screen, and each run adds all rows anew.
    table_->removeRows();
    UIFactory::addLine(table_->addRow(10), UIFactory::AtBottom);
    if (events_.isEmpty()) {
        // An empty list means either still loading or nothing known about the parcel; hasContent
        // tells the two apart.
        OlderParcels::fillStatusRow(addCard(50), !loader_.hasContent());
    } else {
        const QStringList facts { "订单号：" + orderID_, "配送公司：" + carrier_.sendName, "电话：" + carrier_.telNum,
            "订单状态：" + orderStatus_ };
        // Four lines of 22 from 8 downwards end at 96, within the 105 of the card.
        ui::View &card = addCard(105);
        for (int line = 0; line < facts.size(); ++line)
            addLabel(card, { OrderStyle::Margin, 8.0 + 22 * line, OrderStyle::InnerWidth, 22 }, facts[line], 14);
        addEvents();
    }
    table_->reload();
}

ui::View &ExpressDetailViewController::addCard(double height)
{
    ui::TableCell &card = table_->addRow(height);
    card.setBackground(Palette::white);
    UIFactory::addLine(card, UIFactory::AtBottom);
    return card;
}

// The newest first, with its time in red.
void ExpressDetailViewController::addEvents()
{
    using namespace OrderStyle;
    ui::StyledText text;
    // Walks backwards, so the last record is taken for the newest. The times themselves aren't
    // compared.
    for (auto event = events_.crbegin(); event != events_.crend(); ++event) {
        const bool isNewest = event == events_.crbegin();
        // Trimmed after the nulls are gone: "(null) 已发货" first becomes " 已发货", and then loses the
        // space.
        const QString what = withoutNulls((*event)->warehouse + ' ' + (*event)->desc).trimmed();
        text.append(
            (isNewest ? "" : "\n\n") + withoutNulls((*event)->time), 14, isNewest ? Palette::red : Palette::mid);
        text.append('\n' + what, 14, isNewest ? Palette::ink : Palette::dark);
    }
    // Measured at the width of the label below and rounded up, so that a fraction of a point
    // doesn't cut the last line. The 26 added to the card are 13 above and 13 below.
    const double height = std::ceil(graphics::textSize(text, { InnerWidth, 0 }).height());
    ui::Label &label = addLabel(addCard(height + 26), { Margin, 13, InnerWidth, height }, {}, 14);
    label.setLines(0);
    label.setText(text);
}
