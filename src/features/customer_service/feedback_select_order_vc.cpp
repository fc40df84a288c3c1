/*
 * Lets the customer pick one of their orders and passes its id to the action given by the opener.
 * Orders load in pages into orderList_, where each section of the table is one order: row 0
 * carries the mark and the order id, the other rows show packages. A tap on row 0 sets
 * selectOrderId_, which decides the marks, the backgrounds and whether the finish button is
 * enabled. The button runs the action and then leaves the screen.
 */
#include "features/customer_service/feedback_select_order_vc.h"

#include "core/images/url_image_view.h"
#include "core/support/money.h"
#include "features/customer_service/service_parts.h"
#include "kit/overlays/empty_view.h"
#include "kit/tables/plain_table.h"
#include "kit/view_parts.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/window.h"

namespace {

class OrderChoiceCell : public ui::TableCell {
public:
    static constexpr double Height = 40;

    OrderChoiceCell()
    {
        setSelectionColor(Palette::clear);
        mark_->setFit(ui::ImageView::Center);
        addClosingLine(content(), Height - 1);
    }

    void show(const QString &orderId, bool isChosen)
    {
        mark_->setImage(isChosen ? "select_select" : "select_normal");
        label_->setText("订单编号  " + orderId);
    }

private:
    const Ref<ui::ImageView> mark_ = &content().add(make<ui::ImageView>(QRectF(0, 0, 48, Height)));
    const Ref<ui::Label> label_ = &addLabel(content(), { 48, 0, 250, Height }, {}, 13);
};

// One package of an order.
class VLFeedbackSelectOrderCell : public ui::TableCell {
public:
    static constexpr double Height = 90;

    VLFeedbackSelectOrderCell()
    {
        setSelectionColor(Palette::clear);
        statusLbl_->setSmallestFont(11);
        addLabel(content(), line(57, 17), "下单时间:", 14);
    }

    // Fills every label anew, since the table reuses its cells and an old text would otherwise
    // remain.
    void setViewWith(const VLNormalOrderItem &item)
    {
        // The status is compared as text, so only these exact words appear in the ink colour; any
        // other status is red.
        static const QStringList Closed { "取消", "已送达", "交易成功" };
        productImgView_->startLoading(item.product_img);

        // A package whose own id differs from its parent's is one part of a split order, and its
        // number and id go before the status. With equal ids the status stands alone.
        const bool isSplit = item.parent_id != item.order_id;
        ui::StyledText status(
            isSplit ? QString("包裹%1（%2）").arg(QString::number(item.index), item.order_id) : "", 14, Palette::ink);
        status.append(item.status, 14, Closed.contains(item.status) ? Palette::ink : Palette::red);
        statusLbl_->setText(status);

        ui::StyledText count(QString::number(item.productCount), 14, Palette::red);
        count.append(" 件商品", 14, Palette::ink);
        productcountLbl_->setText(count);

        ui::StyledText price("订单金额  ", 14, Palette::ink);
        price.append(moneyText(item.price, Yuan::Spaced), ui::bold(14), Palette::red);
        priceLbl_->setText(price);
        orderDateLbl_->setText(item.orderdate);
    }

    void setBottomlineClosed(bool isClosed)
    {
        // The inset applies to the left end only: in a window 375 wide the open line starts at 10
        // and is 365 wide, so both kinds end at the right edge.
        const double inset = isClosed ? 0 : 10;
        line_->setImage(isClosed ? "close_line" : "non_close_line");
        line_->setFrame({ inset, Height - 1, ui::window().width() - inset, 1 });
    }

private:
    // Text starts 10 to the right of the picture, which ends at 85, and stops 15 before the
    // window's edge: a width of 375 gives 265, from 95 to 360. Two labels can share a line because
    // one is aligned right.
    static QRectF line(double y, double height) { return { 95, y, ui::window().width() - 110, height }; }

    const Ref<VLURLImageView> productImgView_ = &content().add(VLURLImageView::imageWithFrame({ 15, 10, 70, 70 }));
    const Ref<ui::Label> statusLbl_ = &addLabel(content(), line(10, 22), {}, 14);
    const Ref<ui::Label> productcountLbl_ = &addLabel(content(), line(34, 17), {}, 14);
    const Ref<ui::Label> priceLbl_ = &addLabel(content(), line(34, 17), {}, 14, Palette::ink, Qt::AlignRight);
    const Ref<ui::Label> orderDateLbl_ = &addLabel(content(), line(57, 17), {}, 14, Palette::ink, Qt::AlignRight);
    const Ref<ui::ImageView> line_ = &content().add(make<ui::ImageView>());
};

}

VLFeedbackSelectOrderVC::VLFeedbackSelectOrderVC(Action<const QString &> finishedSelectOrder)
    : finishedSelectOrder_(std::move(finishedSelectOrder))
{
    setTitle("选择订单号");
}

void VLFeedbackSelectOrderVC::viewDidLoad()
{
    fillWithTable(*this, tableView_, this);
    tableView_->setBackground(Palette::page);
    tableView_->setSeparatorColor(Palette::clear);
    // The button must exist before loading starts, since listDidLoad switches it off for the first
    // page.
    okButton_ = ui::barButton("完成", { this, &VLFeedbackSelectOrderVC::okButtonPressed });
    okButton_->setEnabled(false);
    navigationItem().setRight({ okButton_ });

    loader_.loadMoreAtEndOf(*tableView_);
    loader_.load();
}

void VLFeedbackSelectOrderVC::getOrderList(int page)
{
    listService_.listOrderForIPhonePage(page, 10, loader_.expect(this, &VLFeedbackSelectOrderVC::listDidLoad));
}

void VLFeedbackSelectOrderVC::listDidLoad(const VLNormalOrderInfos &reply)
{
    // The choice goes together with the list it was made from; otherwise the button could hand
    // over an order that is no longer shown.
    if (loader_.isFirstPage()) { // Again after a login, which may be somebody else's.
        orderList_.clear();
        selectOrderId_.clear();
        okButton_->setEnabled(false);
    }
    orderList_ += reply.orderList;
    // Compares orders, not packages, with the server's count: with 23 orders in pages of 10,
    // loading ends after the third page. An empty page ends it too, so a count that is too high
    // can't keep it asking. The footer is made afterwards, from this state.
    loader_.setAllLoaded(reply.orderList.isEmpty() || orderList_.size() >= integerOf(reply.record_count));
    tableView_->setFooterView(loader_.moreFooter(50));
    tableView_->reload();
    if (orderList_.isEmpty())
        VLEmptyView::showFromView(view(), "search_emptyResult_flag", "您还没有订单");
}

void VLFeedbackSelectOrderVC::okButtonPressed()
{
    // The action is taken out of the member before it runs, so the screen keeps nothing of it
    // afterwards. It runs before leave(), while this screen still exists.
    std::exchange(finishedSelectOrder_, {})(selectOrderId_);
    leave();
}

double VLFeedbackSelectOrderVC::heightForRow(ui::TableView &, ui::IndexPath path)
{
    return path.row == 0 ? OrderChoiceCell::Height : VLFeedbackSelectOrderCell::Height;
}

Ref<ui::TableCell> VLFeedbackSelectOrderVC::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto group = elementAt(orderList_, path.section);
    const QString orderId = elementAt(group, 0)->order_id;
    // selectOrderId_ is empty while nothing is chosen, so without the first test an order with an
    // empty id would look chosen.
    const bool isChosen = !orderId.isEmpty() && orderId == selectOrderId_;
    Ref<ui::TableCell> cell;
    if (path.row == 0) {
        const auto header = table.reuse<OrderChoiceCell>("order");
        header->show(orderId, isChosen);
        cell = header;
    } else {
        const auto package = table.reuse<VLFeedbackSelectOrderCell>("package");
        package->setViewWith(*elementAt(group, path.row));
        package->setBottomlineClosed(path.row + 1 == group.size());
        cell = package;
    }
    // Set for both kinds of row, so the whole chosen order turns white and a reused cell loses its
    // former colour.
    cell->setBackground(isChosen ? Palette::white : Palette::page);
    return cell;
}

// Only the row with the mark reacts. Another tap on the chosen order keeps it chosen, and a tap on
// a different one replaces it; the reload moves the mark.
void VLFeedbackSelectOrderVC::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    if (path.row != 0)
        return;
    selectOrderId_ = elementAt(elementAt(orderList_, path.section), 0)->order_id;
    okButton_->setEnabled(!selectOrderId_.isEmpty());
    table.reload();
}
