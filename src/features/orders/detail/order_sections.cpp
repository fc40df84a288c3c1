/*
 * Turns order data into the strips of the order detail. A function makes a view of full width that
 * starts at y 0, fills it with labels, pictures and buttons at fixed offsets, and returns it with
 * its height set. A strip is plain, or itself a button when a tap on it opens something. Nothing
 * is kept between calls, so changed data needs a new strip.
 */
#include "features/orders/detail/order_sections.h"

#include "core/images/url_image_view.h"
#include "core/support/money.h"
#include "features/orders/detail/order_route_view.h"
#include "features/orders/order_style.h"
#include "kit/controls/color_button.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/views/image_view.h"

using namespace OrderStyle;

namespace OrderSections {
namespace {

constexpr double BodyLeft = 85;
constexpr double BodyLine = 19;
constexpr double ChangeableWidth = 180; // Of a text that leaves room for "修改".

Section plainSection(double height, QColor ground = Palette::page)
{
    const auto section = make<ui::View>(QRectF(0, 0, Width, height));
    section->setBackground(ground);
    return section;
}

Section tappableSection(double height, Action<> open)
{
    const auto section = buttonWithColor(Palette::white, Palette::pressed);
    section->setSize({ Width, height });
    section->on(ui::Tapped, { section.get(), [open] { open(); } });
    return section;
}

// When nothing may be changed, this gives a plain strip without arrow or tap and drops `change`.
// Callers add the same labels to either kind.
Section changeableSection(double height, bool isChangeable, Action<> change)
{
    if (!isChangeable)
        return plainSection(height);
    const Section section = tappableSection(height, change);
    const ui::View &arrow = addArrow(*section, Width - Margin);
    addLabel(*section, { arrow.x() - 30, 0, 30, height }, "修改", 12, Palette::dark);
    return section;
}

// Comes last in a section: the line goes to the bottom edge, so the height has to be final by
// then.
Section underlined(const Section &section)
{
    UIFactory::addLine(*section, UIFactory::AtBottom);
    return section;
}

void addTitle(ui::View &section, const QString &title, double y, double height = BodyLine)
{
    addLabel(section, { Margin, y, 75, height }, title, 14);
}

ui::Label &addBody(ui::View &section, QRectF frame, const QString &text, Qt::Alignment alignment = Qt::AlignLeft)
{
    return addLabel(section, frame, text, 12, Palette::dark, alignment);
}

// One line, or two if it needs them.
double heightOfParagraph(const QString &text, double width)
{
    return graphics::textSize(text, 12).width() > width ? 34 : BodyLine;
}

// A text that fits gets a height of 19, a wider one 34 for two lines. A still longer text gets no
// more room, so two lines are the most to plan for.
void addParagraph(ui::View &section, QPointF corner, double width, const QString &text)
{
    addBody(section, { corner, QSizeF(width, heightOfParagraph(text, width)) }, text).setLines(2);
}

void addPicture(ui::View &section, QRectF frame, const QString &url)
{
    ui::View &picture = section.add(VLURLImageView::imageWithFrame(frame, url));
    picture.setRadius(3);
    picture.setClips(true);
}

// Kinds without a case of their own, such as Pay, get the red button.
Ref<ui::Button> buttonFor(OrderButton kind)
{
    switch (kind) {
    case OrderButton::Confirm:
        return framedButton(titleOf(kind), Palette::red, Palette::red);
    case OrderButton::Track:
        return framedButton(titleOf(kind), Palette::slate, Palette::slate);
    case OrderButton::Cancel:
        return framedButton(titleOf(kind), Palette::ink, Palette::line);
    default:
        return redButton(titleOf(kind));
    }
}

// n buttons have n - 1 gaps, so one Gap is added before dividing and taken off each share: for an
// InnerWidth of 300 and two buttons, 310 / 2 - 10 = 145, and 145 + 10 + 145 = 300. The list must
// not be empty, as its size is the divisor.
Ref<ui::View> buttonBar(const QList<OrderButton> &buttons, Action<OrderButton> tapped)
{
    constexpr double Gap = 10;
    const auto bar = make<ui::View>(QRectF(0, 0, Width, 40));
    QRectF frame(Margin, 10, (InnerWidth + Gap) / buttons.size() - Gap, 30);
    for (const OrderButton kind : buttons) {
        ui::Button &button = bar->add(buttonFor(kind));
        button.setFrame(frame);
        // Copies `kind` and `tapped`, since both are gone when the tap comes.
        button.on(ui::Tapped, { &button, [=] { tapped(kind); } });
        if (kind == OrderButton::Confirm || kind == OrderButton::BuyAgain)
            button.awaitReading(); // They ask nothing, and may come where another button was.
        frame.translate(frame.width() + Gap, 0);
    }
    return bar;
}

}

Section state(const OrderDetailInfo &order)
{
    const Section section = plainSection(40, Notice);
    section->add(make<ui::ImageView>(QRectF(120, 10, 20, 20), stateIconOf(order)));
    addLabel(*section, { 146, 0, 160, 40 }, order.OrderStatus, 14, Palette::red);
    return section;
}

// Starts with no height and lets `y` run down the strip as parts are added, then sets the height
// from it. Three lines end at 7 + 3 * 22 = 73, buttons take it to 113, the route runs from 140 to
// 201, and the strip is 214 high.
Section info(const OrderDetailInfo &order, const QString &parentId, const QString &orderId, Action<OrderButton> tapped)
{
    const Section section = plainSection(0);
    double y = 7;
    // std::exchange gives the old `y` to the frame and leaves the new one for the next line.
    const auto addLine = [&](const QString &text) -> ui::Label & {
        return addLabel(*section, { Margin, std::exchange(y, y + 22), InnerWidth, 22 }, text, 14);
    };
    addLine("订单编号  " + parentId);
    if (orderId != parentId)
        addLine("包裹编号  " + orderId);
    addLine("下单时间  " + order.OrderCreationDate);
    addLine({}).setText(captioned("合计", order.payable, 14));

    if (const auto buttons = buttonsOf(order); !buttons.isEmpty()) {
        ui::View &bar = section->add(buttonBar(buttons, tapped));
        bar.setY(y);
        y += bar.height();
    }
    if (!order.route_info.isEmpty()) {
        const QRectF frame(0, y + 27, Width, VLOrderRouteView::Height);
        section->add(make<VLOrderRouteView>(frame, order.route_info));
        y = frame.bottom();
    }
    section->setHeight(y + 13);
    return underlined(section);
}

Section shop(const OrderDetailInfo &order, Action<> open)
{
    const Section section = tappableSection(45, open);
    addBody(*section, { Margin, 0, 270, section->height() }, order.ShopName);
    addArrow(*section, Width - Margin);
    return underlined(section);
}

// The name may take two lines, from 17 to 51, and still clears the price line at 55.
Section product(const CommonProduct &product, Action<> open)
{
    const Section section = tappableSection(90, open);
    addPicture(*section, { Margin, 10, 70, 70 }, product.img_url);
    addParagraph(*section, { 95, 17 }, 210, product.name);
    addBody(
        *section, { 95, 55, 210, BodyLine }, moneyText(product.bargin_price, Yuan::Spaced) + " X " + product.Quantity);
    return underlined(section);
}

// The height is known beforehand: two gifts give 30 + 2 * 76 = 182. The loop moves down by the
// same GiftHeight, so the last gift ends at the bottom edge.
Section gifts(const QList<Value> &gifts)
{
    constexpr double TitleHeight = 30;
    constexpr double GiftHeight = 76;
    const Section section = plainSection(TitleHeight + gifts.size() * GiftHeight, Palette::white);
    section->add(make<ui::ImageView>(QRectF(Margin, 8, 55, 18), "Promo_3"));
    addBody(*section, { 78, 8, 220, 18 }, "购买本商品赠送以下商品");
    double y = TitleHeight;
    for (const Value &gift : gifts) {
        addPicture(*section, { 50, y + 10, 55, 55 }, gift["gift_img_path"].text());
        addParagraph(*section, { 115, y + 20 }, 190, gift["gift_product_name"].text());
        y += GiftHeight;
    }
    return underlined(section);
}

// Title and amount share one frame, aligned left and right, and the frame moves down 19 per row.
// After three rows it stands at 7 + 57 = 64, so the total runs from 74 to 114, which is the
// height.
Section prices(const OrderDetailInfo &order)
{
    const Section section = plainSection(0);
    QRectF line(Margin, 7, InnerWidth, BodyLine);
    for (const auto &[title, amount] : priceRowsOf(order)) {
        addBody(*section, line, title);
        addBody(*section, line, amount, Qt::AlignRight);
        line.translate(0, BodyLine);
    }
    const QRectF total(Margin, line.top() + 10, InnerWidth, 40);
    addLabel(*section, total, {}, 14, Palette::ink, Qt::AlignRight).setText(captioned("合计", order.payable, 14));
    section->setHeight(total.bottom());
    return underlined(section);
}

// The address is measured before the strip is made: 26 + 19 + 7 = 52 with one line of address, 67
// with two. Measuring and drawing have to use the same text and TextWidth, or the height would not
// fit.
Section receiver(const OrderDetailInfo &order, Action<> change)
{
    constexpr double Left = BodyLeft + 7; // This title is longer than the others.
    constexpr double TextWidth = ChangeableWidth - 12;
    constexpr double AddressTop = 7 + BodyLine;
    const QString phone = order.ReceiverMobilePhone.isEmpty() ? order.ReceiverTel : order.ReceiverMobilePhone;
    const QString address = QString(order.ReceiverAddress).replace("，", "  ");

    const double height = AddressTop + heightOfParagraph(address, TextWidth) + 7;
    const Section section = changeableSection(height, isChangeable(order), change);
    addTitle(*section, "收货人信息", 7);
    addBody(*section, { Left, 7, TextWidth, BodyLine }, order.ReceiverName + ' ' + phone);
    addParagraph(*section, { Left, AddressTop }, TextWidth, address);
    return underlined(section);
}

Section fact(const QString &title, const QString &text)
{
    const Section section = plainSection(40);
    addTitle(*section, title, 0, section->height());
    addBody(*section, { BodyLeft, 0, Width - Margin - BodyLeft, section->height() }, text);
    return underlined(section);
}

// Title or content alone is enough to count as an invoice. When both are empty the captions still
// show, but on a plain strip, even if the order could be changed.
Section invoice(const OrderDetailInfo &order, Action<> change)
{
    const bool hasInvoice = !order.InvoiceTitle.isEmpty() || !order.InvoiceContent.isEmpty();
    const Section section = changeableSection(50, hasInvoice && isChangeable(order), change);
    addTitle(*section, "发票信息", 6);
    addBody(*section, { BodyLeft, 6, ChangeableWidth, BodyLine }, "抬头  " + order.InvoiceTitle);
    addBody(*section, { BodyLeft, 6 + BodyLine, ChangeableWidth, BodyLine }, "内容  " + order.InvoiceContent);
    return underlined(section);
}

}
