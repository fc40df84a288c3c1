/*
 * Builds the rows of one pending order from its data. optionsOf decides which option rows there
 * are and in what order; an OrderOptionCell then turns one such option into words. The header is
 * built once for its order, while both cells have a constructor for the fixed parts and a show
 * method that fills in the rest and can be called again. Nothing is changed in the order itself.
 */
#include "features/settlement/pending_order_rows.h"

#include "features/settlement/settlement_rules.h"
#include "features/settlement/settlement_style.h"

// Delivery, payment and invoice are there for every order; the others depend on the data. The list
// is in display order, so an option has to be added at its place: an order with all of them gives
// Delivery, Packing, Payment, OwnMoney, Invoice, Note.
QList<OrderOption> optionsOf(const OrderFlowN &flow, const OrderFlowDetailN &order)
{
    using enum OrderOption;
    QList<OrderOption> options { Delivery };
    if (order.is_surpport_share_package == "1")
        options += Packing;
    options += Payment;
    // Either source is enough: cash of the customer's own, or the flow's has_velora_money flag.
    if (!SettlementRules::isZero(flow.cust_cash) || integerOf(flow.has_velora_money) != 0)
        options += OwnMoney;
    options += Invoice;
    if (integerOf(order.shop_id) != 0)
        options += Note;
    return options;
}

PendingOrderHeader::PendingOrderHeader(const OrderFlowDetailN &order, int number, bool isFolded)
    : Control({ 0, 0, SettlementStyle::ScreenWidth, Height })
{
    using namespace SettlementStyle;
    // The send time comes from the first package and is shown only for orders whose shop_id is 0.
    // Those are the same orders that optionsOf gives no Note.
    const QString sendTime = integerOf(order.shop_id) == 0 ? order.package_list.value(0)->send_time : QString();
    setBackground(Palette::white);
    addLabel(*this, { 10, 7, 55, 20 }, QString("订单 %1").arg(number), 15, Palette::dark);
    addLabel(*this, { 65, 7, 220, 20 }, order.sender_description, 15, Palette::dark);
    addLabel(*this, { 10, 28, 55, 20 }, QString("共%1件").arg(order.cart_items.size()), 12, Palette::mid);
    addStyledLabel(*this, { 65, 28, 100, 20 },
        markedWithin("小计 ", moneyText(order.order_bargin_total, Yuan::Wide), {}, Vermilion), 12, Palette::dark);
    addLabel(*this, { 160, 28, 125, 20 }, sendTime, 12, Palette::mid, Qt::AlignRight);
    add(make<ui::ImageView>(QRectF(295, 24, 13, 7), isFolded ? "jiantou1" : "jiantou2"));
    UIFactory::addLine(*this, Height);
}

SettledItemCell::SettledItemCell()
{
    setBackground(Palette::page);
    setSelectionColor(Palette::clear);
    content().add(picture_);
    content().add(name_).setLines(2);
    content().add(price_).setTextColor(SettlementStyle::Vermilion);
    content().add(count_).setAlignment(Qt::AlignRight);
    UIFactory::addLine(*this, Height);
}

// Sets every part that depends on the item, so nothing of an item shown before remains.
void SettledItemCell::show(const CartItem &item)
{
    picture_->setImageURL(item.image_url);
    name_->setText(item.product_name);
    price_->setText(moneyText(Money::fromYuan(item.vip_price), Yuan::Wide));
    // Set in both directions: a gift's price is struck through, and the next ordinary item shown
    // in this cell must lose that line again.
    price_->setStrikeThroughEnabled(integerOf(item.is_gift_product) != 0);
    count_->setText(QString("X%1").arg(integerOf(item.product_count)));
}

OrderOptionCell::OrderOptionCell()
{
    setHeight(Height);
    setBackground(Palette::page);
    setSelectionColor(Palette::white);
    // The words take no touches themselves, leaving them to the cell.
    content().add(words_).setInteractive(false);
    SettlementStyle::addArrow(content(), 297);
    addBox(*this, { 10, Height - 0.5, 300, 0.5 }, Palette::grey(230));
}

// Empties words_ first, since the helpers below only add labels and would otherwise write over the
// former option. The arrow and the bottom line lie outside words_ and stay.
void OrderOptionCell::show(OrderOption option, const OrderFlowDetailN &order)
{
    using namespace SettlementRules;
    words_->removeSubviews();
    switch (option) {
    case OrderOption::Delivery:
        return addChoice("送货方式", order.ship_type_name, stepOf(order) == Step::Delivery);
    case OrderOption::Packing:
        return addLine("分合包裹", order.packing_type_name);
    case OrderOption::Payment:
        return addChoice("支付方式", order.pay_type_name, stepOf(order) == Step::Payment);
    case OrderOption::OwnMoney:
        return addOwnMoney(order);
    case OrderOption::Invoice:
        return addInvoice(order);
    case OrderOption::Note:
        // Line breaks and runs of blanks become single blanks, so that a message of several lines
        // fits into the one line of the row.
        return order.ship_message.isEmpty() ? addLine("商家留言", QString("告知商家您对商品的要求"), Palette::mid)
                                            : addLine("商家留言", order.ship_message.simplified());
    }
}

void OrderOptionCell::addLine(const QString &title, const ui::StyledText &value, QColor color, double top)
{
    addLabel(*words_, { 20, top, 55, 20 }, title, 12, Palette::mid);
    SettlementStyle::addStyledLabel(*words_, { 75, top, 210, 20 }, value, 12, color, Qt::AlignRight);
}

// The prompt replaces the name in two cases: there is no name, or stepOf says that this very step
// is still to be done, even if the order already carries a name.
void OrderOptionCell::addChoice(const QString &title, const QString &name, bool isMissing)
{
    isMissing || name.isEmpty() ? addLine(title, QString("请选择"), SettlementStyle::Vermilion) : addLine(title, name);
}

// Shows gift card and balance, each as used and left or only as left. A source counts as present
// when used plus left isn't zero. With 20 yuan of gift card and no balance, only the gift card
// line appears, at 10. With both present they share the row at 2 and 18.
void OrderOptionCell::addOwnMoney(const OrderFlowDetailN &order)
{
    using namespace SettlementRules;
    const auto usedText = [](Money used, Money left) {
        return SettlementStyle::markedWithin(
            "已使用", used.yuan(), "元，还有" + left.yuan() + "元可用", SettlementStyle::Vermilion);
    };
    const Money giftUsed = giftMoneyUsedBy(order), giftLeft = Money::fromYuan(order.remain_gift_card);
    const Money cashUsed = Money::fromYuan(order.cust_cash_used), cashLeft = Money::fromYuan(order.remain_cash);
    const bool hasGift = giftUsed + giftLeft != Money(), hasCash = cashUsed + cashLeft != Money();
    // Also true when neither is present: then both lines appear with their zero amounts, and the
    // row isn't left blank.
    const bool showsBoth = hasGift == hasCash;

    if (hasGift || showsBoth) {
        addLine("礼品卡", isGiftCard(order.coupon_number) ? usedText(giftUsed, giftLeft) : giftLeft.yuan() + "元可用",
            Palette::dark, showsBoth ? 2 : 10);
    }
    if (hasCash || showsBoth) {
        addLine("余额", cashUsed != Money() ? usedText(cashUsed, cashLeft) : "余额" + cashLeft.yuan() + "元可用",
            Palette::dark, showsBoth ? 18 : 10);
    }
}

void OrderOptionCell::addInvoice(const OrderFlowDetailN &order)
{
    using SettlementRules::realText;
    // A missing title can arrive as the text "(null)", which must not be shown or taken for a
    // title.
    const QString title = QString(order.invoice_title).remove("(null)");
    // Only an order that needs an invoice asks for a new choice; otherwise an empty title just
    // leaves the label blank.
    const bool isMissing = title.isEmpty() && integerOf(order.invoice_need) == 1;
    addLabel(*words_, { 20, 10, 55, 20 }, "开具发票", 12, Palette::mid);
    addLabel(*words_, { 75, 10, 155, 20 }, isMissing ? "请重新选择发票" : title, 12,
        isMissing ? SettlementStyle::Vermilion : Palette::dark, Qt::AlignRight);
    addLabel(*words_, { 235, 10, 50, 20 }, realText(order.invoice_content), 12, Palette::dark, Qt::AlignRight);
}
