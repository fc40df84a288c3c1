/*
 * Draws the orders in the lists: a cell for one order, and header cells that show an order number
 * alone, with a pay button or with a tick box. The parts are made once in the constructor, and
 * setViewWith fills them again for each order, since cells are reused. What an earlier order has
 * shown or hidden therefore has to be set anew there. Tap handlers look up the order when tapped,
 * so they pass on the one now shown.
 */
#include "features/orders/lists/order_cells.h"

#include "core/support/money.h"
#include "features/orders/order_style.h"

using namespace OrderStyle;

namespace {

constexpr double TextLeft = 95;
constexpr double ButtonsTop = 100.5;
constexpr double ButtonsRight = Width - 10;
constexpr double ButtonGap = 6;
constexpr QSizeF ButtonSize { 80, 34 };

// One of the three lines beside the picture.
Ref<ui::Label> textLine(int line, QColor color, Qt::Alignment alignment = Qt::AlignLeft)
{
    const auto label = make<ui::Label>(QRectF(TextLeft, 10 + 22 * line, Width - Margin - TextLeft, 22), "", 14, color);
    label->setAlignment(alignment);
    return label;
}

// Measures the text, not the frame, so the next part can follow right behind the words. An empty
// text gives the label's own x.
double endOfText(const ui::Label &label)
{
    return label.x() + graphics::textSize(label.text(), label.font()).width();
}

Ref<ui::Button> rowButton(OrderButton kind, QColor titleColor, QColor frameColor)
{
    return framedButton(titleOf(kind), titleColor, frameColor, { QPointF(0, ButtonsTop), ButtonSize });
}

}

// A cancelled order gets no button row, which would run from 100.5 to 134.5. showButtons has to
// apply the same test.
double VLMyOrderNormalCell::heightFor(const VLNormalOrderItem &order)
{
    return isCancelled(order) ? 100 : 140;
}

VLMyOrderNormalCell::VLMyOrderNormalCell()
    : ebookThumbFlag_(make<ui::ImageView>(QRectF(0, 0, 45, 45), "MyOrderCellEbookThumbFlag"))
    , orderIdLabel_(textLine(0, Palette::ink))
    , statusLbl_(textLine(0, Palette::red))
    , unreadSign_(make<ui::ImageView>(QRectF(0, 17, 8, 8), "kefu_tishi"))
    , productcountLbl_(textLine(1, Palette::ink))
    , productPrice_(textLine(1, Palette::ink, Qt::AlignRight))
    , orderDateLbl_(textLine(2, Palette::mid, Qt::AlignRight))
    , lineView_(make<ui::ImageView>(QRectF(10, 95, Width - 20, 1), "close_line"))
    , priceLbl_(make<ui::Label>(QRectF(Margin, 106, 200, 22)))
{
    const auto dateCaption = textLine(2, Palette::mid);
    dateCaption->setText("下单时间");
    for (const auto &part : QList<Ref<ui::View>> { productImgView_, ebookThumbFlag_, orderIdLabel_, statusLbl_,
             unreadSign_, productcountLbl_, productPrice_, dateCaption, orderDateLbl_, lineView_, priceLbl_, line_ })
        content().add(part);
    productImgView_->setRadius(3);
    productImgView_->setClips(true);

    using enum OrderButton;
    addButton(Confirm, rowButton(Confirm, Palette::orange, Palette::orange));
    addButton(Track, rowButton(Track, Palette::dark, Palette::line));
    addButton(Cancel, rowButton(Cancel, Palette::soft, Palette::soft));
    buttons_[Cancel]->setTitleColor(Palette::page, ui::Highlighted);
    addButton(Reader, rowButton(Reader, Palette::ink, Palette::line));
    buttons_[Reader]->setWidth(100);
    buttons_[Reader]->setImage("icon_veloraread");
    buttons_[Reader]->setImageInset({ 0, 0, 6, 0 });
}

// Keeps the button by kind for showButtons, and reads order_ at the tap, not now, when there is
// none yet.
void VLMyOrderNormalCell::addButton(OrderButton kind, const Ref<ui::Button> &button)
{
    buttons_.insert(kind, button);
    content().add(button).on(ui::Tapped, { this, [=, this] { tapped_(kind, *order_); } });
}

void VLMyOrderNormalCell::setViewWith(const Shared<VLNormalOrderItem> &order)
{
    order_ = order;
    productImgView_->startLoading(order->product_img);
    ebookThumbFlag_->setHidden(!isEbook(*order));
    showStatus();
    productcountLbl_->setText(QString("%1 件商品").arg(order->productCount));
    productPrice_->setText("共计: " + moneyText(order->price, Yuan::Spaced));
    orderDateLbl_->setText(order->orderdate);

    ui::StyledText payable;
    payable.append("您需支付:", 12, Palette::mid);
    payable.append(" " + moneyText(order->payableprice, Yuan::Spaced), ui::bold(12), Palette::red);
    priceLbl_->setText(payable);
    priceLbl_->setHidden(!showsPayable(*order));
    lineView_->setHidden(isCancelled(*order));
    showButtons();
}

// Works from left to right: the status starts where the parcel text ends, and the unread sign 2
// after the status. So each text has to be set before it is measured. An order that was not split
// has no parcel text, and its status starts at 95.
void VLMyOrderNormalCell::showStatus()
{
    const bool isSplit = order_->parent_id != order_->order_id;
    orderIdLabel_->setText(isSplit ? QString("包裹%1（%2）").arg(order_->index).arg(order_->order_id) : "");
    statusLbl_->setText(order_->status);
    statusLbl_->setTextColor(isClosed(*order_) ? Palette::ink : Palette::red);
    statusLbl_->setX(endOfText(*orderIdLabel_));
    statusLbl_->setWidth(Width - statusLbl_->x());
    unreadSign_->setX(endOfText(*statusLbl_) + 2);
    unreadSign_->setHidden(integerOf(order_->is_unread) != 1);
}

// Hides what is not offered and lines the rest up from the right, last one first. If Width is 320,
// the last button of 80 stands at 230 and one of 80 before it at 230 - 6 - 80 = 144. Reader is
// wider, so each step uses the button's own width. An offered kind must have gone through
// addButton, as it is looked up here.
void VLMyOrderNormalCell::showButtons()
{
    const QList<OrderButton> offered = isCancelled(*order_) ? QList<OrderButton>() : buttonsOf(*order_);
    for (const auto &[kind, button] : buttons_.asKeyValueRange())
        button->setHidden(!offered.contains(kind));
    double right = ButtonsRight;
    for (auto kind = offered.rbegin(); kind != offered.rend(); ++kind) {
        ui::Button &button = *buttons_[*kind];
        button.setX(right - button.width());
        right = button.x() - ButtonGap;
    }
}

// Call it after setViewWith, because the height comes from order_. A closed line runs the full
// width, an open one starts at 10.
void VLMyOrderNormalCell::setBottomlineClosed(bool closed)
{
    const double left = closed ? 0 : 10;
    line_->setImage(closed ? "close_line" : "non_close_line");
    line_->setFrame({ left, heightFor(*order_) - 0.5, Width - left, 1 });
}

// The lower line follows the bottom of labelFrame, so that frame has to be as high as the cell.
OrderHeaderCell::OrderHeaderCell(QRectF labelFrame, const ui::Font &font)
    : numberLabel_(make<ui::Label>(labelFrame, "", font, Palette::ink))
{
    setSelectionColor(Palette::clear);
    content().add(numberLabel_);
    addBox(content(), { 0, 0, Width, 0.5 }, Palette::grey(210));
    addBox(content(), { 0, labelFrame.bottom() - 0.5, Width, 0.5 }, Palette::line);
}

void OrderHeaderCell::setViewWith(const VLNormalOrderItem &header)
{
    header_ = header;
    numberLabel_->setText("订单编号  " + header.order_id);
}

PayableHeaderCell::PayableHeaderCell()
    : OrderHeaderCell({ Margin, 0, 200, Height }, 14)
    , payButton_(redButton(titleOf(OrderButton::Pay), { QPointF(ButtonsRight - ButtonSize.width(), 8), ButtonSize }))
{
    content().add(payButton_);
}

void PayableHeaderCell::onPay(Action<const VLNormalOrderItem &> pay)
{
    payButton_->on(ui::Tapped, { this, [=, this] { pay(header()); } });
}

void PayableHeaderCell::setViewWith(const VLNormalOrderItem &header)
{
    OrderHeaderCell::setViewWith(header);
    payButton_->setHidden(header.status != awaitingPaymentStatus);
}

SelectableHeaderCell::SelectableHeaderCell()
    : OrderHeaderCell({ 48, 0, 200, Height })
{
    content().add(selectButton_).setImage("select_normal");
    selectButton_->setImage("select_select", ui::Selected);
    selectButton_->setImage("select_select", ui::SelectedHighlighted);
}

// Flips the box first and reports the new state: a tap on an unticked one passes true.
void SelectableHeaderCell::onTick(Action<const VLNormalOrderItem &, bool> ticked)
{
    const auto toggle = [=, this] {
        selectButton_->setSelected(!selectButton_->isSelected());
        ticked(header(), selectButton_->isSelected());
    };
    selectButton_->on(ui::Tapped, { this, toggle });
}

// Sets the tick without a call of `ticked`, which comes from taps alone.
void SelectableHeaderCell::setViewWith(const VLNormalOrderItem &header, bool isTicked)
{
    OrderHeaderCell::setViewWith(header);
    selectButton_->setSelected(isTicked);
}
