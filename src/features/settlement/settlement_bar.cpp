/*
 * Turns the amounts of an order flow into lines of text and shows them in a panel that slides up
 * from behind the bar with the sum to pay. totalsLinesOf works out the lines without touching any
 * view; addTotals lays them out once, at construction. After that only showsTotals_ changes: the
 * toggle button and a tap on the dimmed ground both go through toggleTotals, which moves the panel
 * and fades the ground.
 */
#include "features/settlement/settlement_bar.h"

#include "features/settlement/settlement_rules.h"
#include "features/settlement/settlement_style.h"
#include "kit/controls/rounded_button.h"
#include "ui/touch/keys.h"

// The values below spell this word out themselves, and addTotals looks for it there to colour it,
// so both have to be changed together.
static constexpr auto OffsetWord = "(冲抵)";

// The flow's line, then one for each order that has a share. Below one yuan there are none.
static QList<TotalsLine> linesOfShares(const OrderFlowN &flow, const TotalsLine &sum, const TotalsLine &form,
    QString OrderFlowDetailN::*share, bool (*isNothing)(const QString &))
{
    if (integerOf(sum.value) == 0)
        return {};
    // The sum brings a bare amount and the form brings two templates. A promotion of 12.00 becomes
    // "(冲抵) -￥12.00", and the same template serves the orders' shares. Orders are numbered by
    // their place in the flow, so a skipped one leaves a gap in the numbers.
    QList<TotalsLine> lines { { sum.title, form.value.arg(sum.value) } };
    for (qsizetype index = 0; index < flow.order_list.size(); ++index) {
        if (const QString &amount = (*flow.order_list[index]).*share; !isNothing(amount))
            lines.append({ form.title.arg(index + 1), form.value.arg(amount) });
    }
    return lines;
}

// A coupon counts for the whole flow. Only gift cards are listed order by order, and not after a coupon.
static QList<TotalsLine> linesOfCoupons(const OrderFlowN &flow)
{
    using namespace SettlementRules;
    // A gift card's amount on the flow is left out here, because the loop adds gift money from the
    // orders and it would count twice.
    const Money coupon = isGiftCard(flow.coupon_number) ? Money() : Money::fromYuan(flow.coupon_amount);
    const bool listsOrders = coupon == Money() || isGiftCard(flow.order_list.value(0)->coupon_number);
    Money sum = coupon;
    QList<TotalsLine> lines;
    for (qsizetype index = 0; index < flow.order_list.size(); ++index) {
        const OrderFlowDetailN &order = *flow.order_list[index];
        // Added even when the orders aren't listed: a coupon of 30 and gift money of 20 give a
        // first line of 50.
        sum += giftMoneyUsedBy(order);
        if (listsOrders && giftMoneyUsedBy(order) != Money())
            lines.append({ QString("订单%1使用礼品卡").arg(index + 1), "(冲抵) -￥" + order.coupon_amount });
    }
    // The heading goes in front only now, as its sum isn't known before the loop has ended.
    lines.prepend({ "礼券/礼品卡", "(冲抵) -" + moneyText(sum, Yuan::Wide) });
    return sum == Money() ? QList<TotalsLine>() : lines;
}

// The lines stand in the order in which they are shown. The goods' total is always there; the rest
// appear only when they amount to something. The orders' shares are measured differently: a
// shipping share of 0.30 is dropped, while a promotion or balance share of 0.30 is listed.
QList<TotalsLine> totalsLinesOf(const OrderFlowN &flow)
{
    using SettlementRules::isZero;
    using Order = OrderFlowDetailN;
    const auto isBelowOneYuan = [](const QString &amount) { return integerOf(amount) == 0; };

    QList<TotalsLine> lines { { "商品总金额:", moneyText(Money::fromYuan(flow.bargin_total), Yuan::Wide) } };
    lines += linesOfShares(
        flow, { "运费:", flow.shipping_fee }, { "订单%1运费", "￥%1" }, &Order::order_shipping_fee, isBelowOneYuan);
    lines += linesOfShares(flow, { "促销:", flow.promo_discount_amount }, { "订单%1促销", "(冲抵) -￥%1" },
        &Order::order_promo_discount_amount, isZero);
    lines += linesOfCoupons(flow);
    lines += linesOfShares(
        flow, { "余额:", flow.cust_cash_used }, { "订单%1使用余额", "-￥%1" }, &Order::cust_cash_used, isZero);
    if (!isZero(flow.gift_card_charge))
        lines.append({ "礼品卡手续费", "+￥" + flow.gift_card_charge });
    return lines;
}

// The order of adding is the order of layers: the dimmed ground lowest, then the totals, and the
// bar on top, so that the totals can come up from behind it. Clipping hides the totals while they
// wait below the lower edge.
SettlementBar::SettlementBar(QRectF frame, const OrderFlowN &flow, Action<> submit)
    : View(frame)
{
    setClips(true);
    add(dimming_).setBackground(Palette::dark);
    dimming_->setAlpha(0);
    dimming_->setInteractive(false);
    dimming_->on(ui::Tapped, { this, &SettlementBar::toggleTotals });
    ui::Keys::setRole(*dimming_, ui::Keys::Role::Cancel);
    addTotals(flow);
    addBar(flow, submit);
}

// The view itself never counts as hit, only its children do. Otherwise it would take the touches
// meant for the screen beneath it.
ui::View *SettlementBar::hitTest(QPointF point)
{
    View *const hit = View::hitTest(point);
    return hit == this ? nullptr : hit;
}

void SettlementBar::addTotals(const OrderFlowN &flow)
{
    using namespace SettlementStyle;
    constexpr double Pitch = 30;
    double y = Pitch;
    for (const auto &[title, value] : totalsLinesOf(flow)) {
        addLabel(*totals_, { 10, y, 120, 20 }, title, 12, Palette::dark, Qt::AlignRight);
        addStyledLabel(
            *totals_, { 140, y, 140, 20 }, marked(value, OffsetWord, Vermilion), 12, Palette::dark, Qt::AlignRight);
        y += Pitch;
    }
    // Four lines end at y = 150 and give a content height of 170. The frame is capped at 80% of
    // the screen's height, beyond which the lines scroll.
    const double contentHeight = y + 20;
    add(totals_).setFrame({ 0, height(), width(), std::min(contentHeight, 0.8 * UIFactory::screenHeight()) });
    totals_->setContentSize({ width(), contentHeight });
    totals_->setBackground(Palette::white);
}

void SettlementBar::addBar(const OrderFlowN &flow, const Action<> &submit)
{
    View &bar = add(make<View>(QRectF(0, height() - Height, width(), Height)));
    bar.setBackground(Palette::white);
    UIFactory::addLine(bar, 0);
    addLabel(bar, { 48, 15, 60, 20 }, "应付总额", 14);
    addLabel(bar, { 108, 15, 88, 20 }, moneyText(Money::fromYuan(flow.payable_amount), Yuan::Wide), ui::bold(13),
        SettlementStyle::Vermilion);
    ui::Button &submitButton
        = bar.add(roundedButton({ 200, 8, 115, 34 }, "提交订单", { Palette::orange, Palette::orange.darker(125) }));
    // The action is captured by copy, since the reference passed in needn't outlive the
    // constructor.
    submitButton.on(ui::Tapped, { this, [submit] { submit(); } });
    submitButton.awaitReading();

    auto &toggle = bar.add(make<ui::Button>(QRectF(0, 0, 49, 49)));
    toggle.setImage("jies");
    toggle.setImage("jies2", ui::Highlighted);
    toggle.on(ui::Tapped, { this, &SettlementBar::toggleTotals });
}

void SettlementBar::toggleTotals()
{
    showsTotals_ = !showsTotals_;
    // Touches are switched at once, not with the animation: an invisible ground that still took
    // them would block the screen.
    dimming_->setInteractive(showsTotals_);
    ui::animate(0.5, [this] {
        dimming_->setAlpha(showsTotals_ ? 0.5 : 0);
        // In a view 480 high with totals of 170, the open panel stands at 480 - 50 - 170 = 260,
        // just above the bar, and the closed one at 480.
        totals_->setY(showsTotals_ ? height() - Height - totals_->height() : height());
    });
}
