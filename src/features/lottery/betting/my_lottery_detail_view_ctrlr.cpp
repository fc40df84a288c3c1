/*
 * Shows one ticket as a column of blocks that is thrown away and built again whenever the state of
 * its order changes. Each appearance of the screen asks for the order anew. The order member then
 * calls updateDetailView() when the asking starts and again when it ends, and the blocks read what
 * they show from that member at that moment. No text is kept here between two rebuilds, so a block
 * added here needs no code to update it.
 */
#include "features/lottery/betting/my_lottery_detail_view_ctrlr.h"

#include "features/lottery/betting/lottertichket_view_controller.h"
#include "kit/controls/color_button.h"
#include "kit/view_parts.h"

// Twelve fixed stars stand between the first three and the last three characters:
// "123456789012345678" becomes "123************678". A number of fewer than three characters gets
// no end part. The arg() with several arguments fills all places in one pass, so a "%2" inside a
// name is not replaced in its turn.
QString claimantLine(const VLLotteryOrderItem &ticket)
{
    constexpr int Shown = 3;
    const QString end = ticket.id_card.size() < Shown ? QString() : ticket.id_card.right(Shown);
    return QString("%1,%2************%3,%4").arg(ticket.cust_name, ticket.id_card.left(Shown), end, ticket.win_mobile);
}

MyLotteryDetailViewCtrlr::MyLotteryDetailViewCtrlr(const QString &orderId)
    : order_(*this, orderId, { this, &MyLotteryDetailViewCtrlr::updateDetailView })
{
    setTitle("彩票订单详情");
}

void MyLotteryDetailViewCtrlr::viewDidLoad()
{
    fillWith(view(), page_);
    page_->setBackground(Palette::page);
    page_->setAlwaysBounces(Qt::Vertical);
}

void MyLotteryDetailViewCtrlr::updateDetailView()
{
    // The old blocks must go first, since addBlock() puts a new one below the last that it finds.
    // The order of the calls is the order on the screen.
    page_->removeSubviews();
    addOrder();
    addPrize();
    addBet();
    addClaimant();
    // last() needs at least one block, and addClaimant() has just added one in any state of the
    // order.
    page_->setContentSize({ page_->width(), page_->subviews().last()->frame().bottom() });
}

ui::View &MyLotteryDetailViewCtrlr::addBlock(double height, const QString &caption)
{
    const auto above = page_->subviews();
    // With a button in the first block the heights are 197 and 57, so the third block starts at
    // 254.
    auto &block = page_->add(
        make<ui::View>(QRectF(0, above.isEmpty() ? 0 : above.last()->frame().bottom(), page_->width(), height)));
    if (!caption.isNull())
        addLabel(block, { 15, 12, 150, 15 }, caption, 14, Palette::mid);
    return block;
}

void MyLotteryDetailViewCtrlr::addOrder()
{
    const VLLotteryOrderItem &ticket = order_.detail();
    // The seven facts start at 7 and take 18 each, so they end at 133. The 44 more make room for
    // the button, which reaches from 148 to 182.
    ui::View &block = addBlock(order_.hasButton() ? 197 : 153);
    block.setBackground(Palette::white);
    // Until there is a winning number, the status of the draw takes its line, so the count of
    // lines and the height stay the same.
    const TicketFact draw = ticket.win_lottery_num.isEmpty()
        ? TicketFact { "开奖状态", ticket.lottery_open_status, true }
        : TicketFact { "开奖号码", ticket.win_lottery_num, true };
    addTicketFacts(block, { 80, 7 }, 14,
        { { "下单时间", ticket.order_creation_date }, { "订单编号", ticket.order_id },
            { "彩      种", ticket.lottery_class_name }, { "彩      期", order_.periodText() },
            { "金      额", order_.totalText(), true }, { "订单状态", ticket.order_status_name }, draw });
    if (order_.hasButton())
        block.add(order_.button({ 15, 148, 290, 34 }, 14));
    addBottomLine(block);
}

void MyLotteryDetailViewCtrlr::addPrize()
{
    const VLLotteryOrderItem &ticket = order_.detail();
    ui::View &block = addBlock(57, "中奖状态");
    addLabel(block, { 15, 32, 150, 15 }, ticket.lottery_open_status, 12, Palette::red);
    addBottomLine(block);
    if (integerOf(ticket.win_amount) == 0)
        return;
    const QString amount = "¥" + ticket.win_amount;
    const double width = graphics::textSize(amount, 14).width();
    // The amount is measured so that its text ends 30 from the right edge. In a block 320 wide, a
    // text of 40 starts at 250 and its caption at 215.
    const double x = block.width() - 30 - width;
    addLabel(block, { x, 22, width + 5, 30 }, amount, 14, Palette::red);
    addLabel(block, { x - 35, 22, 30, 30 }, "金额", 14);
}

void MyLotteryDetailViewCtrlr::addBet()
{
    const QStringList &lines = order_.betLines();
    // Room for one line is kept even when there is none: three lines give a height of 87, one or
    // none gives 57.
    ui::View &block = addBlock(15 * std::max<qsizetype>(lines.size(), 1) + 42, "投注信息");
    for (int index = 0; index < lines.size(); ++index)
        addLabel(block, { 15, 32.0 + 15 * index, block.width() - 30, 15 }, lines[index], 12, Palette::dark);
    addBottomLine(block);
}

void MyLotteryDetailViewCtrlr::addClaimant()
{
    ui::View &block = addBlock(95, "投注者信息");
    // Before the first answer the order has no number, and the line would be nothing but commas
    // and stars.
    if (!order_.detail().order_id.isNull())
        addLabel(block, { 15, 35, block.width() - 30, 15 }, claimantLine(order_.detail()), 12);

    ui::Button &button = block.add(buttonWithColor(Palette::white, Palette::pressed));
    button.setFrame({ 15, 60, 290, 34 });
    button.setTitle("去选号");
    button.setFont(14);
    button.setTitleColor(Palette::ink);
    button.setBorder(1, Palette::line);
    button.on(ui::Tapped, { this, [this] { push(make<LottertichketViewController>()); } });
}
