/*
 * Stacks the parts that concern all pending orders, from top to bottom, into a view that starts
 * with no height. Each part takes its room at the lower edge through takeRoom, so the order of the
 * calls in the constructor is the order on the screen, and the final height is known once it
 * returns. Receiver and address are read from the first order and stand for all of them. Taps are
 * handed on to the actions given at construction.
 */
#include "features/settlement/settlement_header.h"

#include "features/settlement/settlement_rules.h"
#include "features/settlement/settlement_style.h"
#include "ui/views/image_view.h"

SettlementHeader::SettlementHeader(const OrderFlowN &flow, const Actions &actions)
    : View({ 0, 0, SettlementStyle::ScreenWidth, 0 })
{
    using namespace SettlementRules;
    const Shared<OrderFlowDetailN> first = flow.order_list.value(0);
    const bool isSplit = flow.order_list.size() > 1;
    // A single order that still waits for its address is enough to make the receiver and the
    // address count as not filled in.
    const bool isAccepted
        = std::ranges::none_of(flow.order_list, [](const auto &order) { return stepOf(*order) == Step::Address; });
    const bool hasAddress = integerOf(first->addr_id) != 0 || integerOf(flow.has_address_list) != 0;

    if (isSplit)
        addSplitBanner(flow.order_list.size(), actions.explainSplit);
    addReceiver(*first, isAccepted);
    addAddress(*first, hasAddress && isAccepted, actions.chooseAddress);
    if (!flow.coupons.isEmpty())
        addCoupon(flow, actions.chooseCoupon);
    if (isSplit)
        addFoldAll(actions.foldAll);
}

// Returns the next free frame and grows the view by it. After a banner of 40, a request for 45
// gives a frame from 40 to 85 and a height of 85. Calling it without placing something there
// leaves a gap.
QRectF SettlementHeader::takeRoom(double room)
{
    const QRectF frame(0, height(), width(), room);
    setHeight(frame.bottom());
    return frame;
}

ui::View &SettlementHeader::addBlock(double height, QColor ground)
{
    View &block = add(make<View>(takeRoom(height)));
    block.setBackground(ground);
    return block;
}

void SettlementHeader::addSplitBanner(qsizetype orderCount, const Action<> &explain)
{
    using namespace SettlementStyle;
    View &banner = addBlock(40, NoticeGround);
    addStyledLabel(banner, { 15, 10, 270, 20 },
        markedWithin("商品被分为", QString::number(orderCount), "个订单,请分别对每个订单进行设置", Vermilion), 12,
        Palette::ink);
    auto &button = banner.add(make<ui::Button>(QRectF(278, 0, 38, 40)));
    button.setImage("dshuoming");
    // The lambda keeps its own copy of the action, because the tap comes long after the
    // constructor's argument may have gone.
    button.on(ui::Tapped, { this, [explain] { explain(); } });
}

void SettlementHeader::addReceiver(const OrderFlowDetailN &order, bool isAccepted)
{
    using SettlementRules::realText;
    View &block = addBlock(45, Palette::white);
    block.add(make<ui::ImageView>(QRectF(0, 0, width(), 4), "jie-bg"));
    UIFactory::addLine(block, UIFactory::AtBottom);

    // The country's name serves as the sign that an address is really there; the receiver's name
    // alone isn't enough.
    const bool isKnown = isAccepted && !realText(order.country_name).isEmpty();
    addLabel(block, { 15, 13, 175, 20 }, "收货人：" + (isKnown ? order.ship_name : "未填写"), 14,
        isKnown ? Palette::ink : SettlementStyle::Vermilion);
    // The mobile number goes first, and the landline is used only if the mobile has no real text.
    // Neither is shown while an order waits for its address.
    const QString phone = realText(realText(order.ship_mb).isEmpty() ? order.ship_tel : order.ship_mb);
    addLabel(block, { 190, 13, 115, 20 }, isAccepted ? phone : "", 14, Palette::ink, Qt::AlignRight);
}

// Without a known address the strip is lower, 49 instead of 69, and holds only a prompt. It can be
// tapped in both cases.
void SettlementHeader::addAddress(const OrderFlowDetailN &order, bool isKnown, const Action<> &choose)
{
    using namespace SettlementStyle;
    using SettlementRules::realText;
    View &strip = addLinkStrip(*this, takeRoom(isKnown ? 69 : 49), choose, Palette::page);
    if (!isKnown) {
        addLabel(strip, { 15, 14, 280, 20 }, "请填写收货地址", 12, Vermilion);
        return;
    }
    QStringList regions;
    for (const QString &name : { order.country_name, order.province_name, order.city_name, order.town_name }) {
        // Empty regions are skipped before joining, so that no double blanks appear between the
        // others. The street follows on a line of its own.
        if (!realText(name).isEmpty())
            regions += name;
    }
    ui::StyledText address(regions.join(' ') + '\n' + realText(order.ship_address));
    address.setLineSpacing(4);
    addStyledLabel(strip, { 15, 4, 280, 61 }, address, 12, Palette::ink).setLines(0);
}

void SettlementHeader::addCoupon(const OrderFlowN &flow, const Action<> &choose)
{
    using namespace SettlementRules;
    const Money amount = Money::fromYuan(flow.coupon_amount);
    // A gift card in the flow's coupon_number doesn't count as a coupon, nor does an amount of
    // zero. The strip then offers the number of coupons available instead of a number and an
    // amount.
    const bool isUsed = !isGiftCard(flow.coupon_number) && amount > Money();
    View &strip = SettlementStyle::addLinkStrip(*this, takeRoom(45), choose);
    addLabel(strip, { 15, 12, 35, 20 }, "礼券", 12);
    addLabel(strip, { 50, 12, 170, 20 },
        isUsed ? "礼券" + realText(flow.coupon_number) : QString("%1张可用").arg(flow.coupons.size()), 12);
    if (isUsed) {
        addLabel(strip, { 220, 12, 65, 20 }, moneyText(amount, Yuan::WideSpaced), 12, SettlementStyle::Vermilion,
            Qt::AlignRight);
    }
}

void SettlementHeader::addFoldAll(const Action<bool> &foldAll)
{
    View &block = addBlock(33, Palette::page);
    addLabel(block, { 15, 7, 100, 20 }, "订单详情", 12, Palette::mid);
    UIFactory::addLine(block, UIFactory::AtBottom);

    auto &button = block.add(make<ui::Button>(QRectF(240, 0, 80, 33), "全部收起", 12));
    button.setTitleColor(Palette::mid);
    // The title names what the next tap will do, so it is the opposite of the state: the first tap
    // passes true to foldAll and leaves the button offering to unfold. The button is captured by
    // reference, which holds because it is the button that runs this.
    const auto toggle = [this, &button, foldAll] {
        isAllFolded_ = !isAllFolded_;
        button.setTitle(isAllFolded_ ? "全部展开" : "全部收起");
        foldAll(isAllFolded_);
    };
    button.on(ui::Tapped, { this, toggle });
}
